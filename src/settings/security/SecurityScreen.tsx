import { useState } from "react";
import { RecoveryCard } from "../recovery/RecoveryCard";
import { SectionShell } from "../shared/SectionShell";
import { ChangePinCard } from "./ChangePinCard";
import { FingerprintCard } from "./FingerprintCard";

/** The page /settings/security: how the vault is opened. */
export function SecurityScreen() {
  // A new PIN turns the fingerprint off, and may be of the other kind: every card looks again.
  const [changes, setChanges] = useState(0);
  return (
    <SectionShell title="Security" sub="Manage your vault PIN, recovery methods, and emergency access preferences.">
      <FingerprintCard key={changes} />
      <ChangePinCard onChanged={() => setChanges(changes + 1)} />
      <RecoveryCard />
    </SectionShell>
  );
}
