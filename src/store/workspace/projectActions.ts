import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { changeById, dropById } from "@/base/lists";
import { recordList, type New } from "../recordList";
import type { Project, Task } from "../records/workspace";
import type { Slice } from "../slice";

/** Projects with their tasks. */
export interface ProjectActions {
  addProject(project: New<Project, "tasks" | "status" | "createdDate">): void;
  updateProject(id: string, patch: Partial<Project>): void;
  deleteProject(id: string): void;
  addTask(projectId: string, title: string, assignee?: string, extra?: Partial<New<Task, "title">>): void;
  /** Changes a task; its status and whether it is done go together. */
  updateTask(projectId: string, taskId: string, patch: Partial<Task>): void;
  toggleTask(projectId: string, taskId: string): void;
  deleteTask(projectId: string, taskId: string): void;
  /** Adds a comment, by whoever is working unless an author is named. */
  addTaskComment(projectId: string, taskId: string, text: string, authorId?: string, authorName?: string): void;
}

export const projectActions = (slice: Slice): ProjectActions => {
  const { get, set, scheduleSave } = slice;
  const projects = recordList(slice, "projects", "prj");
  const changeTasks = (projectId: string, next: (tasks: Task[]) => Task[]) => {
    set((state) => ({
      projects: changeById(state.projects, projectId, (project) => ({ ...project, tasks: next(project.tasks) })),
    }));
    scheduleSave();
  };
  const changeTask = (projectId: string, taskId: string, change: (task: Task) => Task) =>
    changeTasks(projectId, (tasks) => changeById(tasks, taskId, change));

  return {
    addProject: (project) => void projects.add({ ...project, tasks: [], status: "active", createdDate: todayISO() }),
    updateProject: projects.update,
    deleteProject: projects.remove,

    addTask(projectId, title, assignee, extra = {}) {
      const done = extra.done ?? false;
      const task: Task = {
        id: uid("task"),
        title,
        done,
        assignee: assignee || extra.assignee || "",
        assigneeId: extra.assigneeId,
        status: extra.status || (done ? "done" : "todo"),
        priority: extra.priority || "medium",
        deadline: extra.deadline,
        description: extra.description,
        comments: extra.comments ?? [],
        createdAt: extra.createdAt || todayISO(),
        completedAt: extra.completedAt,
      };
      changeTasks(projectId, (tasks) => [...tasks, task]);
    },

    updateTask: (projectId, taskId, patch) =>
      changeTask(projectId, taskId, (task) => ({ ...task, ...patch, ...doneInStep(task, patch) })),

    toggleTask: (projectId, taskId) =>
      changeTask(projectId, taskId, (task) => ({
        ...task,
        done: !task.done,
        status: task.done ? "todo" : "done",
        completedAt: task.done ? undefined : todayISO(),
      })),

    deleteTask: (projectId, taskId) => changeTasks(projectId, (tasks) => dropById(tasks, taskId)),

    addTaskComment(projectId, taskId, text, authorId, authorName) {
      const { session, business } = get();
      const staff = session?.kind === "staff" ? session : undefined;
      const comment = {
        id: uid("tc"),
        taskId,
        authorId: authorId || staff?.staffId || "owner",
        authorName: authorName || staff?.name || business.owner || "Owner",
        text: text.trim(),
        createdAt: new Date().toISOString(),
      };
      changeTask(projectId, taskId, (task) => ({ ...task, comments: [...(task.comments ?? []), comment] }));
    },
  };
};

/** Keeps a task's status, its tick and its date of completion in step when one of them is changed. */
function doneInStep(task: Task, patch: Partial<Task>): Partial<Task> {
  const completedAt = patch.completedAt || task.completedAt || todayISO();
  if (patch.status !== undefined)
    return patch.status === "done" ? { done: true, completedAt } : { done: false, completedAt: undefined };
  if (patch.done === undefined) return {};
  if (patch.done) return { status: "done", completedAt };
  return { status: !task.status || task.status === "done" ? "todo" : task.status, completedAt: undefined };
}
