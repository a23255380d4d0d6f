import { SectionShell } from "../shared/SectionShell";
import { CloudCard } from "./CloudCard";
import { FileCard } from "./FileCard";
import { FolderCard } from "./FolderCard";
import { UpdatesCard } from "./UpdatesCard";

const SUB = "Everything is on this device. Take a copy any time — Excel for your accountant, JSON for restoring.";

/** The page /settings/data: every way in which the business leaves this device, and comes back. */
export function DataScreen() {
  return (
    <SectionShell title="Data & backup" sub={SUB}>
      <UpdatesCard />
      <CloudCard />
      <FolderCard />
      <FileCard sub={SUB} />
    </SectionShell>
  );
}
