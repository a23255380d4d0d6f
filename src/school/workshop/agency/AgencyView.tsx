import { useState } from "react";
import type { BusinessTemplate } from "@/store/profile/templates";
import { Tabs } from "../parts/Tabs";
import { Pipeline } from "./Pipeline";
import { ProjectDialog } from "./ProjectDialog";
import { ProjectList } from "./ProjectList";
import { MemberDialog, TeamList } from "./Team";

const TABS = ["Team", "Projects", "Analytics"] as const;
type Tab = (typeof TABS)[number];

const ADD: Partial<Record<Tab, string>> = { Team: "Add team member", Projects: "New project" };

/** The workspace of an agency: its editors, and who edits what until when. */
export function AgencyView({ template }: { template: BusinessTemplate }) {
  const [tab, setTab] = useState<Tab>("Team");
  const [adding, setAdding] = useState<Tab>();
  const close = () => setAdding(undefined);

  return (
    <>
      <Tabs tabs={TABS} value={tab} onChange={setTab} add={ADD[tab]} onAdd={() => setAdding(tab)} />
      {tab === "Team" && <TeamList />}
      {tab === "Projects" && <ProjectList />}
      {tab === "Analytics" && <Pipeline />}
      <MemberDialog open={adding === "Team"} onClose={close} template={template} />
      <ProjectDialog open={adding === "Projects"} onClose={close} />
    </>
  );
}
