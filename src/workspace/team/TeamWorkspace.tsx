import { Plus } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { PageHead } from "@/kit/PageHead";
import { ListTools } from "@/kit/PageList";
import { Segmented } from "@/kit/Segmented";
import { useDraft } from "@/kit/useDraft";
import type { Project } from "@/store/records/workspace";
import { useBiz } from "@/store/useBiz";
import { ChatTab, PollMark } from "../chat/ChatTab";
import { GroupDialog } from "../chat/GroupDialog";
import { useTeamChat } from "../chat/useTeamChat";
import { ProjectForm } from "../projects/ProjectForm";
import { ALL_PROJECTS } from "../projects/projects";
import { ProjectsTab } from "../projects/ProjectsTab";
import { TaskDialog } from "../projects/TaskDialog";
import { TaskForm } from "../projects/TaskForm";
import { ALL_TASKS, type ProjectTask } from "../projects/tasks";
import { TasksTab } from "../projects/TasksTab";

type Tab = "projects" | "tasks" | "chat";

/** The page of the team: its projects, their tasks and its chat. */
export function TeamWorkspace() {
  const projects = useBiz((state) => state.projects);
  const [tab, setTab] = useState<Tab>("projects");
  const [form, setForm] = useState<"project" | "task" | null>(null);
  const [opened, setOpened] = useState<ProjectTask | null>(null);
  const projectsView = useDraft(ALL_PROJECTS);
  const tasksView = useDraft(ALL_TASKS);
  const chat = useTeamChat(tab === "chat");
  const tasks = projects.reduce((count, project) => count + project.tasks.length, 0);
  const newProject = () => setForm("project");
  const newTask = () => setForm("task");

  function discuss(project: Project) {
    chat.openProject(project);
    setTab("chat");
  }

  const actions = {
    projects: (
      <Btn icon={<Plus />} onClick={newProject}>
        New Project
      </Btn>
    ),
    tasks: (
      <Btn icon={<Plus />} disabled={projects.length === 0} onClick={newTask}>
        Add Task
      </Btn>
    ),
    chat: (
      <Btn tone="ghost" icon={<Plus />} onClick={chat.newGroup}>
        New Group
      </Btn>
    ),
  };

  return (
    <>
      <PageHead
        title="Team Workspace"
        sub="Projects, task management and team messaging with zero cloud data footprint."
        action={actions[tab]}
      />
      <ListTools>
        <Segmented
          label="Team Workspace"
          value={tab}
          onChange={setTab}
          options={[
            { value: "projects", label: "Projects", badge: projects.length },
            { value: "tasks", label: "Tasks", badge: tasks },
            { value: "chat", label: "Team Chat", icon: tab === "chat" && <PollMark chat={chat} /> },
          ]}
        />
      </ListTools>
      {tab === "projects" && (
        <ProjectsTab view={projectsView} onNew={newProject} onChat={discuss} onOpenTask={setOpened} />
      )}
      {tab === "tasks" && <TasksTab view={tasksView} onNew={newTask} onOpenTask={setOpened} />}
      {tab === "chat" && <ChatTab chat={chat} />}
      <GroupDialog chat={chat} />
      <ProjectForm open={form === "project"} onClose={() => setForm(null)} />
      <TaskForm open={form === "task"} onClose={() => setForm(null)} />
      {opened && <TaskDialog opened={opened} onClose={() => setOpened(null)} />}
    </>
  );
}
