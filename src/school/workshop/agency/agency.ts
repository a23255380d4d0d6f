import { fmtDate } from "@/base/dates";
import { groupBy } from "@/base/lists";
import type { BusinessTemplate } from "@/store/profile/templates";
import type { AgencyProject, TeamMember } from "@/store/records/workspace";

/** The way of a project. Any step may follow any other. */
export const STATUSES = [
  { value: "new", label: "New" },
  { value: "editing", label: "Editing" },
  { value: "review", label: "Review" },
  { value: "delivered", label: "Delivered" },
];

/** With so many live projects an editor has too much to do. */
export const OVERLOADED = 3;

/** What the form for a member offers: the template's lists, or else these. */
export const choicesOf = ({
  softwares = ["Premiere Pro", "After Effects", "DaVinci Resolve", "CapCut"],
  skillLevels = ["Beginner", "Intermediate", "Advanced", "Expert"],
  editorTypes = ["Reels/Shorts", "YouTube long-form", "Ads"],
}: BusinessTemplate) => ({ softwares, skillLevels, editorTypes });

/** Only an active member is given new work. */
export const isActive = ({ status }: TeamMember) => status === "active";

const isLive = ({ status }: AgencyProject) => status !== "delivered";

/** Tells how many live projects a member has. */
export function workloadOf(projects: readonly AgencyProject[]): (member: TeamMember) => number {
  const live = groupBy(projects.filter(isLive), ({ assigneeId }) => assigneeId);
  return ({ id }) => live.get(id)?.length ?? 0;
}

/** How many projects are under way, delivered, and past their deadline. */
export function pipelineOf(projects: readonly AgencyProject[], today: string) {
  const live = projects.filter(isLive);
  return {
    live: live.length,
    delivered: projects.length - live.length,
    overdue: live.filter(({ deadline }) => deadline && deadline < today).length,
  };
}

/** What the client is told by WhatsApp, and the editor by mail. */
export const projectNotice = ({ title, client = "", deadline }: AgencyProject) =>
  `Hi! Update on "${title}" for ${client}${deadline ? ` (deadline ${fmtDate(deadline)})` : ""} — from Ravelkit workshop.`;

/** What the editor is told by WhatsApp. */
export const editorNotice = ({ title, client = "", status = "new" }: AgencyProject, { name }: TeamMember) =>
  `Hi ${name}! "${title}" (${client}) — status: ${status}.`;
