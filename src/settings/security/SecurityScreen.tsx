import { RecoveryCard } from "../recovery/RecoveryCard";
import { SectionShell } from "../shared/SectionShell";

/** The page /settings/security: how the vault is opened. */
export function SecurityScreen() {
  return (
    <SectionShell title="Security" sub="Manage your vault PIN, recovery methods, and emergency access preferences.">
      <RecoveryCard />
    </SectionShell>
  );
}
