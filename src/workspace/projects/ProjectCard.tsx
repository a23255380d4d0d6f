import { MessageSquare } from "lucide-react";
import type { ReactNode } from "react";
import { inr } from "@/base/money";
import { Badge } from "@/kit/Badge";
import { Btn } from "@/kit/Btn";
import { Meter } from "@/kit/Ledger";
import { StaffAvatar } from "@/staff/shared/StaffAvatar";
import type { Project } from "@/store/records/workspace";
import type { People } from "../team/people";
import { projectCountdown } from "./deadlines";
import { budgetOf, progressOf } from "./projects";

interface ProjectCardProps {
  project: Project;
  people: People;
  today: string;
  onToggle: () => void;
  onChat: () => void;
  /** The details, while it is unfolded. */
  children: ReactNode;
}

const MOST_FACES = 5;

/** A project at one glance: how far it is, what it has cost, when it is due and who works on it. */
export function ProjectCard({ project, people, today, onToggle, onChat, children }: ProjectCardProps) {
  const { done, total, percent } = progressOf(project);
  const { budget, spent } = budgetOf(project);
  const due = projectCountdown(project.deadline, today);
  const isExpanded = Boolean(children);

  return (
    <article className="grid grid-cols-1 gap-3 p-(--card-pad)" aria-label={project.name}>
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h2 className="title">
            <button
              type="button"
              className="line-clamp-6 text-start wrap-anywhere"
              aria-expanded={isExpanded}
              onClick={onToggle}
            >
              {project.name} {project.client && <span className="muted font-medium">· {project.client} </span>}
              {project.category && <Badge className="align-middle whitespace-normal">{project.category}</Badge>}
            </button>
          </h2>
          <p className="small mt-1 flex flex-wrap gap-x-3">
            <span>{`${percent}% tasks complete (${done}/${total})`}</span>
            {budget > 0 && <span>{`${inr(spent)} / ${inr(budget)}`}</span>}
            <span className={due.tone}>{due.text}</span>
          </p>
        </div>
        <div className="flex items-center gap-x-2 max-sm:flex-col max-sm:items-end">
          <StatusBadge status={project.status} />
          <Btn tone="quiet" title="Open Project Discussion" icon={<MessageSquare />} onClick={onChat}>
            Chat
          </Btn>
        </div>
      </div>
      <Meter share={percent / 100} label="Tasks complete" />
      <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-2">
        <Members project={project} people={people} />
        <button type="button" className="more" aria-expanded={isExpanded} onClick={onToggle}>
          {isExpanded ? "Hide details" : "Manage tasks & budget →"}
        </button>
      </div>
      {children}
    </article>
  );
}

function StatusBadge({ status }: { status: string }) {
  if (status === "done") return <Badge tone="green">Done</Badge>;
  return status === "paused" ? <Badge>Paused</Badge> : <Badge tone="amber">Active</Badge>;
}

function Members({ project, people }: { project: Project; people: People }) {
  const { memberStaffIds: ids = [], leadStaffId } = project;
  return (
    <p className="small flex flex-wrap items-center gap-1">
      {ids.slice(0, MOST_FACES).map((id) => {
        const member = people.memberInfo(id);
        return (
          <span key={id} title={`${member.name} (${member.post})`}>
            <StaffAvatar {...member} size={24} />
          </span>
        );
      })}
      {ids.length > MOST_FACES && <span>+{ids.length - MOST_FACES}</span>}
      {ids.length === 0 && "No members assigned"}
      {leadStaffId && (
        <span className="ms-2 line-clamp-2 wrap-anywhere">Lead: {people.memberInfo(leadStaffId).name}</span>
      )}
    </p>
  );
}
