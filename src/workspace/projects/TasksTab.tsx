import { Columns3, List, ListChecks } from "lucide-react";
import { useDeferredValue, useMemo } from "react";
import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { ListTools } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import { Select } from "@/kit/Select";
import type { Drafting } from "@/kit/useDraft";
import { useBiz } from "@/store/useBiz";
import { usePeople } from "../team/usePeople";
import { assigneeOptions, projectOptions } from "./options";
import { TaskBoard } from "./TaskBoard";
import { TaskList } from "./TaskList";
import { ALL, findTasks, type ProjectTask, TASK_PRIORITIES, type TasksView } from "./tasks";

interface TasksTabProps {
  /** Kept by the page, so that it outlasts a look at another tab. */
  view: Drafting<TasksView>;
  onNew: () => void;
  onOpenTask: (task: ProjectTask) => void;
}

const LAYOUTS = [
  { layout: "board", name: "Board View", Icon: Columns3 },
  { layout: "list", name: "List View", Icon: List },
] as const;

/** The tasks of all projects, as a board or as a list. */
export function TasksTab({ view: { draft, change, field }, onNew, onOpenTask }: TasksTabProps) {
  const projects = useBiz((state) => state.projects);
  const people = usePeople();
  // A project that was deleted meanwhile would hide every task, while its list reads "All Projects".
  const projectId = projects.some(({ id }) => id === draft.projectId) ? draft.projectId : ALL;
  // A letter shows at once, and the cards that it finds a moment later.
  const search = useDeferredValue(draft.search);
  const { mineOnly, assigneeId, priority } = draft;
  const found = useMemo(
    () => findTasks(projects, { search, mineOnly, projectId, assigneeId, priority }, people.own.id),
    [projects, search, mineOnly, projectId, assigneeId, priority, people],
  );
  const Tasks = draft.layout === "board" ? TaskBoard : TaskList;

  return (
    <>
      <ListTools>
        <SearchInput className="basis-full sm:basis-64" placeholder="Search tasks..." {...field("search")} />
        <Chip active={mineOnly} onClick={() => change({ mineOnly: !mineOnly })}>
          My Tasks Only
        </Chip>
        <div className="ms-auto flex">
          {LAYOUTS.map(({ layout, name, Icon }) => (
            <Btn
              key={layout}
              tone="icon"
              className="aria-pressed:bg-accent-soft aria-pressed:text-accent"
              title={name}
              aria-label={name}
              aria-pressed={layout === draft.layout}
              onClick={() => change({ layout })}
            >
              <Icon />
            </Btn>
          ))}
        </div>
      </ListTools>
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
        <Select
          aria-label="Project"
          className="max-sm:col-span-2"
          options={[{ value: ALL, label: "All Projects" }, ...projectOptions(projects)]}
          {...field("projectId")}
          value={projectId}
        />
        <Select
          aria-label="Assignee"
          options={[{ value: ALL, label: "All Assignees" }, ...assigneeOptions(people)]}
          {...field("assigneeId")}
        />
        <Select
          aria-label="Priority"
          options={[{ value: ALL, label: "All Priorities" }, ...TASK_PRIORITIES]}
          {...field("priority")}
        />
      </div>
      {found.length === 0 ? (
        <Empty
          icon={<ListChecks />}
          title="No tasks match the filters"
          sub="Adjust your filters or add a new task to keep work moving forward."
          action={
            <Btn tone="ghost" disabled={projects.length === 0} onClick={onNew}>
              Add Task
            </Btn>
          }
        />
      ) : (
        <Tasks tasks={found} people={people} onOpen={onOpenTask} />
      )}
    </>
  );
}
