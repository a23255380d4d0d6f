import { describe, expect, it } from "vitest";
import type { Project, Task } from "@/store/records/workspace";
import { projectCountdown, taskCountdown } from "./deadlines";
import { newProjectDraft, projectOf } from "./drafts";
import { budgetOf, findProjects, progressOf } from "./projects";
import { ALL_TASKS, boardOf, findTasks, type TaskFilters } from "./tasks";

const TODAY = "2026-03-30";
const aTask = (id: string, fields: Partial<Task>): Task => ({ id, title: id, done: false, ...fields });
const aProject = (fields: Partial<Project>): Project => ({
  id: "p",
  name: "P",
  status: "active",
  createdDate: TODAY,
  tasks: [],
  ...fields,
});

const branch = aProject({
  id: "branch",
  name: "Branch Launch",
  client: "Sri Traders",
  tasks: [
    aTask("lease", { done: true, assigneeId: "owner" }),
    aTask("racks", { status: "in_progress", priority: "high", assigneeId: "ravi", description: "Steel, 12 bays" }),
    aTask("board", { status: "done", priority: "medium" }),
  ],
});
const audit = aProject({
  id: "audit",
  name: "Audit",
  category: "Accounts",
  status: "paused",
  tasks: [aTask("count", { assigneeId: "ravi", priority: "low" })],
});

describe("projects", () => {
  it.each([
    ["all", "  ", ["branch", "audit"]],
    ["paused", "", ["audit"]],
    ["all", "SRI", ["branch"]],
    ["all", "accounts", ["audit"]],
    ["active", "audit", []],
    ["all", "audit ", []],
  ])("finds those that are %s and hold '%s'", (status, search, ids) => {
    expect(findProjects([branch, audit], status, search).map(({ id }) => id)).toEqual(ids);
  });

  it("counts a task as done by its tick or by its status", () => {
    expect(progressOf(branch)).toEqual({ done: 2, total: 3, percent: 67 });
    expect(progressOf(aProject({}))).toEqual({ done: 0, total: 0, percent: 0 });
  });

  it.each([
    [5000, 5000, 0, false],
    [5000, 5200, -200, true],
    [0, 300, -300, false],
  ])("of a budget of %d with %d spent leaves %d", (budget, spent, left, isExceeded) => {
    expect(budgetOf(aProject({ budget, spent }))).toMatchObject({ left, isExceeded });
  });

  it("makes a project of a bare form, due today", () => {
    const draft = { ...newProjectDraft(TODAY), name: " Diwali ", category: " ", deadline: "" };
    expect(projectOf(draft, TODAY)).toStrictEqual({
      name: "Diwali",
      client: "",
      deadline: TODAY,
      priority: "medium",
      budget: 0,
      spent: 0,
      memberStaffIds: [],
      note: "",
    });
  });
});

describe("tasks", () => {
  it.each<[Partial<TaskFilters>, string, string[]]>([
    [{}, "owner", ["lease", "racks", "board", "count"]],
    [{ mineOnly: true }, "owner", ["lease"]],
    [{ mineOnly: true }, "ravi", ["racks", "count"]],
    [{ mineOnly: true, assigneeId: "ravi" }, "owner", []],
    [{ assigneeId: "ravi", projectId: "audit" }, "owner", ["count"]],
    [{ priority: "medium" }, "owner", ["lease", "board"]],
    [{ search: "STEEL" }, "owner", ["racks"]],
    [{ search: "audit" }, "owner", ["count"]],
  ])("filters by %o for %s", (filters, ownId, ids) => {
    expect(findTasks([branch, audit], { ...ALL_TASKS, ...filters }, ownId).map(({ task }) => task.id)).toEqual(ids);
  });

  it("puts a task without a status on the board by its tick", () => {
    const board = boardOf(findTasks([branch, audit], ALL_TASKS, "owner"));
    expect(board.map(({ label, tasks }) => [label, ...tasks.map(({ task }) => task.id)])).toEqual([
      ["To Do", "count"],
      ["In Progress", "racks"],
      ["In Review"],
      ["Done", "lease", "board"],
    ]);
  });
});

it.each([
  ["2026-03-29", "Overdue by 1d", "neg", "1d late", "neg"],
  ["2026-03-30", "Due today", "warn", "0d", "warn"],
  ["some day", "Due today", "warn", "0d", "warn"],
  ["2026-04-01", "2d left (1 Apr 2026)", "warn", "2d", "warn"],
  ["2026-04-02", "3d left (2 Apr 2026)", "warn", "3d", "muted"],
  ["2026-04-03", "4d left (3 Apr 2026)", "muted", "4d", "muted"],
])("counts down to %s", (deadline, ofProject, projectTone, ofTask, taskTone) => {
  expect(projectCountdown(deadline, TODAY)).toEqual({ text: ofProject, tone: projectTone });
  expect(taskCountdown(deadline, TODAY)).toEqual({ text: ofTask, tone: taskTone });
});
