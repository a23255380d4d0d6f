import { MessageSquare } from "lucide-react";
import { memo, useMemo } from "react";
import { Count } from "@/kit/Badge";
import { Card } from "@/kit/Card";
import { useToday } from "@/kit/useToday";
import { VirtualList } from "@/kit/VirtualList";
import type { People } from "../team/people";
import { taskCountdown } from "./deadlines";
import { Person } from "./taskParts";
import { boardOf, keyOfTask, type ProjectTask } from "./tasks";

export interface TasksProps {
  tasks: readonly ProjectTask[];
  people: People;
  onOpen: (task: ProjectTask) => void;
}

/** A column for each status. Each scrolls by itself; on a phone they are pushed sideways. */
export const TaskBoard = memo(function TaskBoard({ tasks, people, onOpen }: TasksProps) {
  const today = useToday();
  const columns = useMemo(() => boardOf(tasks), [tasks]);
  return (
    <div className="grid snap-x grid-cols-[repeat(4,minmax(15rem,1fr))] items-start gap-3 overflow-x-auto pb-1">
      {columns.map(({ label, tasks: inColumn }) => (
        <Card as="section" key={label} pad="none" className="snap-start" aria-label={label}>
          <h2 className="flex items-center justify-between border-b bg-soft px-3 py-2">
            <span className="cap">{label}</span> <Count>{inColumn.length}</Count>
          </h2>
          <div data-scrolls className="max-h-[max(20rem,100dvh-22rem)] min-h-20 overflow-y-auto [scrollbar-width:thin]">
            <VirtualList items={inColumn} keyOf={keyOfTask} rowHeight={85}>
              {(found) => <TaskCard {...found} people={people} today={today} onOpen={() => onOpen(found)} />}
            </VirtualList>
          </div>
        </Card>
      ))}
    </div>
  );
});

function TaskCard({
  project,
  task,
  people,
  today,
  onOpen,
}: ProjectTask & { people: People; today: string; onOpen: () => void }) {
  const due = task.deadline && taskCountdown(task.deadline, today);
  const comments = task.comments?.length ?? 0;
  return (
    <button type="button" className="row grid grid-cols-1 gap-0 px-3 py-2.5" onClick={onOpen}>
      <b className="line-clamp-4 wrap-anywhere">{task.title}</b>
      <span className="small cut">{project.name}</span>
      <span className="small mt-2 flex items-center gap-3 whitespace-nowrap">
        <Person short className="flex-1" member={people.memberInfo(task.assigneeId, task.assignee)} />
        {comments > 0 && (
          <span className="flex items-center gap-1">
            <MessageSquare className="i-s" aria-label="Comments" /> {comments}
          </span>
        )}
        {due && <b className={due.tone}>{due.text}</b>}
      </span>
    </button>
  );
}
