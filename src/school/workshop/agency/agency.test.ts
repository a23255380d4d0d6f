import { expect, it } from "vitest";
import { editorNotice, pipelineOf, projectNotice, workloadOf } from "./agency";

const film = { id: "p", title: "Diwali film", client: "Glow", assigneeId: "ravi", status: "editing" };
const ravi = { id: "ravi", name: "Ravi", status: "inactive" };

it("calls only live work overdue, from the day after its deadline", () => {
  const projects = [
    { ...film, deadline: "2026-07-16" },
    { ...film, deadline: "2026-07-17" },
    { ...film, deadline: "2026-07-16", status: "delivered" },
    { ...film, deadline: "", assigneeId: "" },
  ];
  expect(pipelineOf(projects, "2026-07-17")).toEqual({ live: 3, delivered: 1, overdue: 1 });
  expect([ravi, { id: "noor", name: "Noor" }].map(workloadOf(projects))).toEqual([2, 0]);
});

it("words the notices to the client and the editor", () => {
  expect([projectNotice(film), projectNotice({ ...film, deadline: "2026-10-20" }), editorNotice(film, ravi)]).toEqual([
    'Hi! Update on "Diwali film" for Glow — from Ravelkit workshop.',
    'Hi! Update on "Diwali film" for Glow (deadline 20 Oct 2026) — from Ravelkit workshop.',
    'Hi Ravi! "Diwali film" (Glow) — status: editing.',
  ]);
});
