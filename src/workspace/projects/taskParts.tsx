import { Circle, CircleCheck } from "lucide-react";
import { cn } from "@/base/classNames";
import { Btn } from "@/kit/Btn";
import { onFirstClick } from "@/kit/onFirstClick";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import type { Task } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import type { Member } from "../team/people";
import { isDone, type ProjectTask } from "./tasks";

/** The circle that ticks a task off, or opens it again. */
export function TaskToggle({ project, task }: ProjectTask) {
  return (
    <Btn
      tone="icon"
      className="flex-none bg-transparent"
      aria-label={`Done: ${task.title}`}
      aria-pressed={isDone(task)}
      onClick={onFirstClick(() => useBiz.getState().toggleTask(project.id, task.id))}
    >
      {isDone(task) ? <CircleCheck className="pos" /> : <Circle />}
    </Btn>
  );
}

/** The title of a task in a list, struck through once it is done. */
export function TaskTitle({ task }: { task: Task }) {
  return (
    <span className={cn("line-clamp-4 font-semibold wrap-anywhere", isDone(task) && "muted line-through")}>
      {task.title}
    </span>
  );
}

/** Somebody's picture and name; where it is tight, the first name. */
export function Person({ member, short, className }: { member: Member; short?: boolean; className?: string }) {
  return (
    <span className={cn("small flex min-w-0 items-center gap-1.5", className)} title={member.name}>
      <span className="flex-none" aria-hidden>
        <StaffAvatar {...member} size={20} />
      </span>
      <span className="cut">{short ? member.name.trim().split(/\s/)[0] : member.name}</span>
    </span>
  );
}
