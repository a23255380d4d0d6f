import { FolderKanban } from "lucide-react";
import { useMemo } from "react";
import { idOf } from "@/base/lists";
import { Btn } from "@/kit/Btn";
import { Chip } from "@/kit/Chip";
import { Empty } from "@/kit/Empty";
import { ListTools, PageList } from "@/kit/PageList";
import { SearchInput } from "@/kit/SearchInput";
import type { Drafting } from "@/kit/useDraft";
import { useToday } from "@/kit/useToday";
import type { Project } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { usePeople } from "../team/usePeople";
import { ProjectCard } from "./ProjectCard";
import { ProjectDetails } from "./ProjectDetails";
import { findProjects, PROJECT_STATUSES, type ProjectsView } from "./projects";
import { ALL, type ProjectTask } from "./tasks";

interface ProjectsTabProps {
  /** Kept by the page, so that it outlasts a look at another tab. */
  view: Drafting<ProjectsView>;
  onNew: () => void;
  onChat: (project: Project) => void;
  onOpenTask: (task: ProjectTask) => void;
}

const FILTERS = [{ value: ALL, label: "All" }, ...PROJECT_STATUSES];

/** The projects with their progress; one of them may be unfolded. */
export function ProjectsTab({ view, onNew, onChat, onOpenTask }: ProjectsTabProps) {
  const projects = useBiz((state) => state.projects);
  const people = usePeople();
  const today = useToday();
  const { search, status, expandedId, quickTasks } = view.draft;
  const found = useMemo(() => findProjects(projects, status, search), [projects, status, search]);

  return (
    <>
      <ListTools>
        <SearchInput
          className="basis-full sm:basis-64"
          placeholder="Search projects or clients..."
          {...view.field("search")}
        />
        {FILTERS.map(({ value, label }) => (
          <Chip key={value} active={value === status} onClick={() => view.change({ status: value })}>
            {label}
          </Chip>
        ))}
      </ListTools>
      {projects.length === 0 ? (
        <Empty
          icon={<FolderKanban />}
          title="No projects yet"
          sub="Create your first team project to assign tasks, monitor progress, and coordinate with staff."
          action={
            <Btn tone="ghost" onClick={onNew}>
              Create Project
            </Btn>
          }
        />
      ) : (
        <PageList label="Projects" items={found} keyOf={idOf} rowHeights={[170, 130]}>
          {(project) => (
            <ProjectCard
              project={project}
              people={people}
              today={today}
              onToggle={() => view.change({ expandedId: project.id === expandedId ? null : project.id })}
              onChat={() => onChat(project)}
            >
              {project.id === expandedId && (
                <ProjectDetails
                  project={project}
                  people={people}
                  quickTask={quickTasks[project.id] ?? ""}
                  onQuickTask={(text) => view.change({ quickTasks: { ...quickTasks, [project.id]: text } })}
                  onOpenTask={onOpenTask}
                />
              )}
            </ProjectCard>
          )}
        </PageList>
      )}
    </>
  );
}
