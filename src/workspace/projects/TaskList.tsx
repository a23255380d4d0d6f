import { memo } from "react";
import { PageList } from "@/kit/PageList";
import { Select } from "@/kit/Select";
import { useBiz } from "@/store/useBiz";
import type { TasksProps } from "./TaskBoard";
import { Person, TaskTitle, TaskToggle } from "./taskParts";
import { keyOfTask, statusOf, TASK_STATUSES } from "./tasks";

/** A line for each task, with its status at hand. */
export const TaskList = memo(function TaskList({ tasks, people, onOpen }: TasksProps) {
  return (
    <PageList label="Tasks" items={tasks} keyOf={keyOfTask} rowHeights={[109, 53]}>
      {({ project, task }) => (
        <div className="grid grid-cols-[auto_minmax(0,1fr)_9rem] items-center gap-x-2 gap-y-1 py-2 ps-1 pe-3 sm:grid-cols-[auto_minmax(0,1fr)_11rem_9rem]">
          <TaskToggle project={project} task={task} />
          <button type="button" className="text-start max-sm:col-span-2" onClick={() => onOpen({ project, task })}>
            <TaskTitle task={task} />
            <span className="small cut block">{project.name}</span>
          </button>
          <Person className="max-sm:col-start-2" member={people.memberInfo(task.assigneeId, task.assignee)} />
          <Select<string>
            aria-label={`Status: ${task.title}`}
            options={TASK_STATUSES}
            value={statusOf(task)}
            onChange={(status) => useBiz.getState().updateTask(project.id, task.id, { status })}
          />
        </div>
      )}
    </PageList>
  );
});
