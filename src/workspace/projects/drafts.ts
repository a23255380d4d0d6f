import { numberOf, type Typed } from "@/base/figures";
import { roundPaise } from "@/base/money";
import type { Priority } from "./tasks";

interface ProjectDraft {
  name: string;
  client: string;
  category: string;
  deadline: string;
  priority: Priority;
  budget: Typed;
  spent: Typed;
  memberStaffIds: string[];
  note: string;
}

/** The empty form of a project. */
export const newProjectDraft = (today: string): ProjectDraft => ({
  name: "",
  client: "",
  category: "",
  deadline: today,
  priority: "medium",
  budget: undefined,
  spent: undefined,
  memberStaffIds: [],
  note: "",
});

/** The project that a form describes. It always has a deadline. */
export const projectOf = (draft: ProjectDraft, today: string) => ({
  name: draft.name.trim(),
  client: draft.client.trim(),
  ...(draft.category.trim() && { category: draft.category.trim() }),
  deadline: draft.deadline || today,
  priority: draft.priority,
  budget: roundPaise(numberOf(draft.budget)),
  spent: roundPaise(numberOf(draft.spent)),
  memberStaffIds: draft.memberStaffIds,
  note: draft.note.trim(),
});

interface TaskDraft {
  /** Until one is chosen, the first project is meant. */
  projectId: string | undefined;
  title: string;
  assigneeId: string;
  priority: Priority;
  deadline: string;
  description: string;
}

/** The empty form of a task. */
export const newTaskDraft = (today: string): TaskDraft => ({
  projectId: undefined,
  title: "",
  assigneeId: "",
  priority: "medium",
  deadline: today,
  description: "",
});

/** What a form says of a task beside its title. */
export const taskDetailsOf = (draft: TaskDraft) => ({
  assigneeId: draft.assigneeId || undefined,
  description: draft.description.trim() || undefined,
  deadline: draft.deadline || undefined,
  priority: draft.priority,
  status: "todo",
  done: false,
});
