import { useState } from "react";
import { PageHead } from "@/kit/PageHead";
import { Segmented } from "@/kit/Segmented";
import { useBiz } from "@/store/useBiz";

type Tab = "projects" | "tasks" | "chat";

/** The page of the team: its projects, their tasks and its chat. */
export function TeamWorkspace() {
  const projects = useBiz((state) => state.projects);
  const [tab, setTab] = useState<Tab>("projects");
  const tasks = projects.reduce((count, project) => count + project.tasks.length, 0);

  return (
    <>
      <PageHead
        title="Team Workspace"
        sub="Projects, task management and team messaging with zero cloud data footprint."
      />
      <Segmented
        label="Team Workspace"
        value={tab}
        onChange={setTab}
        options={[
          { value: "projects", label: "Projects", badge: projects.length },
          { value: "tasks", label: "Tasks", badge: tasks },
          { value: "chat", label: "Team Chat" },
        ]}
      />
    </>
  );
}
