import { Clapperboard } from "lucide-react";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { mailto } from "@/base/links";
import { idOf } from "@/base/lists";
import { Chip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { PageList } from "@/kit/PageList";
import { RecordRow } from "@/kit/RecordRow";
import { type Option, Select } from "@/kit/Select";
import { useT } from "@/language/useT";
import type { AgencyProject, TeamMember } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { ChatLink, DeleteButton } from "../parts/buttons";
import { byName } from "../parts/wording";
import { editorNotice, isActive, projectNotice, STATUSES } from "./agency";

/** The projects, each with its status, its editor and the notices to send. */
export function ProjectList() {
  const t = useT();
  const projects = useBiz((state) => state.agencyProjects);
  return (
    <PageList
      label={t("projects")}
      items={projects}
      keyOf={idOf}
      rowHeights={[200, 110]}
      empty={<Empty icon={<Clapperboard />} title={t("pj_none")} sub="Assign work, track editing → delivered." />}
    >
      {(project) => <ProjectRow project={project} />}
    </PageList>
  );
}

function ProjectRow({ project }: { project: AgencyProject }) {
  const { id, title, client, deadline, status, notes } = project;
  const { updateAgencyProject, deleteAgencyProject } = useBiz.getState();
  const team = useBiz((state) => state.team);
  const editor = team.find((member) => member.id === project.assigneeId);
  const editors: Option[] = byName("Assign…", team.filter(isActive));
  if (editor && !isActive(editor)) editors.push({ value: editor.id, label: editor.name, disabled: true });

  return (
    <RecordRow
      title={title}
      facts={inOneLine(client, deadline && `due ${fmtDate(deadline)}`, editor?.name ?? "unassigned", notes)}
      end={<DeleteButton label="Delete project" onClick={() => deleteAgencyProject(id)} />}
    >
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div className="flex flex-wrap gap-1">
          {STATUSES.map(({ value, label }) => (
            <Chip
              key={value}
              active={value === status}
              className={value === "delivered" ? "aria-pressed:bg-pos-soft aria-pressed:text-pos" : undefined}
              onClick={() => updateAgencyProject(id, { status: value })}
            >
              {label}
            </Chip>
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-1">
          <Notices project={project} editor={editor} />
          <Select
            aria-label="Assign editor"
            className="w-36"
            options={editors}
            value={editor?.id ?? ""}
            onChange={(assigneeId) => updateAgencyProject(id, { assigneeId })}
          />
        </div>
      </div>
    </RecordRow>
  );
}

function Notices({ project, editor }: { project: AgencyProject; editor?: TeamMember }) {
  const t = useT();
  return (
    <div className="row-acts m-0">
      {editor?.phone && (
        <ChatLink phone={editor.phone} text={editorNotice(project, editor)}>
          Editor
        </ChatLink>
      )}
      {project.clientPhone && (
        <ChatLink phone={project.clientPhone} text={projectNotice(project)}>
          {t("pj_client")}
        </ChatLink>
      )}
      {editor?.email && (
        <a className="btn btn-quiet" href={mailto(editor.email, `Project: ${project.title}`, projectNotice(project))}>
          {t("email")}
        </a>
      )}
      {!editor && <span className="small self-center pe-1">Assign an editor to notify →</span>}
    </div>
  );
}
