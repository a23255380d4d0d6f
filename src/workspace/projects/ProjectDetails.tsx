import { MessageSquare, Trash2 } from "lucide-react";
import { useState } from "react";
import { cn } from "@/base/classNames";
import { isUnreadable, numberOf, type Typed, type Unreadable } from "@/base/figures";
import { idOf } from "@/base/lists";
import { inr } from "@/base/money";
import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { NumberField } from "@/kit/NumberInput";
import { RemoveButton } from "@/kit/RemoveButton";
import { Figures, Stat } from "@/kit/Stat";
import { VirtualList } from "@/kit/VirtualList";
import type { Project } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import type { People } from "../team/people";
import { LineForm } from "./LineForm";
import { budgetOf, progressOf, PROJECT_STATUSES } from "./projects";
import { Person, TaskTitle, TaskToggle } from "./taskParts";
import type { ProjectTask } from "./tasks";

interface ProjectDetailsProps {
  project: Project;
  people: People;
  quickTask: string;
  onQuickTask: (text: string) => void;
  onOpenTask: (task: ProjectTask) => void;
}

/** The unfolded part of a project's card: its budget, its tasks and its status. */
export function ProjectDetails({ project, people, quickTask, onQuickTask, onOpenTask }: ProjectDetailsProps) {
  const { addTask, updateProject, deleteProject } = useBiz.getState();
  const { budget, spent, left, isExceeded } = budgetOf(project);
  const { done, total } = progressOf(project);

  return (
    <>
      <Figures className="shadow-none max-sm:*:px-3">
        <Stat label="Budget" value={inr(budget)} />
        <Stat label="Spent" value={inr(spent)} />
        <Stat
          label="Left"
          value={inr(left)}
          tone={isExceeded ? "neg" : "pos"}
          className={cn("max-sm:col-span-2", isExceeded && "bg-neg-soft")}
        />
      </Figures>
      {project.note && <p className="text-sm whitespace-pre-line text-ink-2 wrap-anywhere">{project.note}</p>}
      <div>
        <h3 className="cap">{`Tasks (${done}/${total})`}</h3>
        <VirtualList label="Tasks" items={project.tasks} keyOf={idOf} rowHeight={45} className="-mx-2">
          {(task) => (
            <TaskLine project={project} task={task} people={people} onOpen={() => onOpenTask({ project, task })} />
          )}
        </VirtualList>
      </div>
      <LineForm
        placeholder="+ Quick task (Enter to add)"
        label="Add"
        value={quickTask}
        onChange={onQuickTask}
        onSend={(title) => addTask(project.id, title, "")}
      />
      <footer className="flex flex-wrap items-end gap-2 border-t pt-3">
        <SpentField spent={spent} onChange={(typed) => updateProject(project.id, { spent: typed })} />
        {PROJECT_STATUSES.map(({ value, label }) => (
          <Chip
            key={value}
            active={value === project.status}
            onClick={() => updateProject(project.id, { status: value })}
          >
            {label}
          </Chip>
        ))}
        {people.isOwner && (
          <RemoveButton
            label="Delete"
            className="neg ms-auto"
            question={total > 0 || spent > 0 ? `Delete ${project.name} with its tasks and what was spent?` : undefined}
            onRemove={() => deleteProject(project.id)}
          >
            Delete
          </RemoveButton>
        )}
      </footer>
    </>
  );
}

function TaskLine({ project, task, people, onOpen }: ProjectTask & { people: People; onOpen: () => void }) {
  return (
    <div className="flex items-center py-1">
      <TaskToggle project={project} task={task} />
      <div className="flex min-w-0 flex-1 justify-between gap-x-3 max-sm:flex-col sm:pe-2">
        <button type="button" className="min-h-6 min-w-0 text-start" onClick={onOpen}>
          <TaskTitle task={task} />
        </button>
        {task.assigneeId && (
          <Person short className="flex-none" member={people.memberInfo(task.assigneeId, task.assignee)} />
        )}
      </div>
      <Btn
        tone="quiet"
        className="min-w-11 justify-start"
        title="Task discussion"
        aria-label="Task discussion"
        onClick={onOpen}
      >
        <MessageSquare />
        {task.comments?.length || ""}
      </Btn>
      <Btn
        tone="quiet"
        title="Delete Task"
        aria-label="Delete Task"
        onClick={() => useBiz.getState().deleteTask(project.id, task.id)}
      >
        <Trash2 />
      </Btn>
    </div>
  );
}

/** Every figure typed is stored at once. A text that is none stays in the field, and the project keeps what it had. */
function SpentField({ spent, onChange }: { spent: number; onChange: (spent: number) => void }) {
  const [refused, setRefused] = useState<Unreadable>();
  function change(typed: Typed) {
    setRefused(isUnreadable(typed) ? typed : undefined);
    if (!isUnreadable(typed)) onChange(numberOf(typed));
  }
  return (
    <div className="w-full sm:me-2 sm:w-44">
      <NumberField label="Spent" caption="Spent:" value={refused ?? (spent || undefined)} onChange={change} />
    </div>
  );
}
