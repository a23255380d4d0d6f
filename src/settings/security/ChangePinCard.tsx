import { KeyRound, RefreshCw } from "lucide-react";
import { type FormEvent, useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { FormGrid } from "@/kit/Form";
import { platform, useBiz } from "@/store/useBiz";
import { setUsesPass, usesPass } from "@/vault/shared/ownerSecret";
import { CardHead } from "../shared/CardHead";
import { OutcomeNote } from "../shared/OutcomeNote";
import { SecretField } from "../shared/SecretField";
import { type NewSecret, refusalOf } from "./newSecret";

const untyped = (): NewSecret => ({ current: "", next: "", repeated: "", isPassphrase: usesPass(platform.storage) });

/** Where the owner gives every business of the device a new PIN or password. */
export function ChangePinCard({ onChanged }: { onChanged: () => void }) {
  const [typed, setTyped] = useState(untyped);
  const [isSaving, setSaving] = useState(false);
  const [outcome, setOutcome] = useState<{ ok: boolean; error?: string } | null>(null);
  const { current, next, repeated, isPassphrase } = typed;
  const change = (fields: Partial<NewSecret>) => setTyped((now) => ({ ...now, ...fields }));

  async function save(event: FormEvent) {
    event.preventDefault();
    const error = refusalOf(typed);
    setOutcome(error ? { ok: false, error } : null);
    if (error) return;
    setSaving(true);
    const { changeOwnerPinWithCurrent } = useBiz.getState();
    const done = await changeOwnerPinWithCurrent(current, next).catch(() => ({ ok: false }));
    setSaving(false);
    setOutcome(done);
    if (!done.ok) return;
    setUsesPass(platform.storage, isPassphrase);
    setTyped(untyped());
    onChanged();
  }

  return (
    <Card as="form" className="grid max-w-2xl gap-4" aria-label="Change App PIN" noValidate onSubmit={save}>
      <CardHead
        icon={<KeyRound />}
        title="Change App PIN"
        sub="Master PIN used to encrypt and unlock the vault on this device."
      />
      <FormGrid onPhone={1}>
        <SecretField
          className="span-all"
          label="Current PIN"
          placeholder="Enter current PIN"
          value={current}
          onChange={(text) => change({ current: text })}
        />
        <SecretField
          label={isPassphrase ? "New password (8+ characters)" : "New PIN (6–12 digits)"}
          placeholder="New PIN"
          isPassphrase={isPassphrase}
          value={next}
          onChange={(text) => change({ next: text })}
        />
        <SecretField
          label="Confirm New PIN"
          placeholder="Repeat new PIN"
          isPassphrase={isPassphrase}
          value={repeated}
          onChange={(text) => change({ repeated: text })}
        />
      </FormGrid>
      {outcome && (
        <OutcomeNote ok={outcome.ok}>
          {outcome.ok ? "Owner PIN updated and re-encrypted successfully." : outcome.error || "Failed to change PIN."}
        </OutcomeNote>
      )}
      <div className="grid gap-2 sm:flex sm:flex-row-reverse sm:justify-between">
        <Btn tone="quiet" onClick={() => change({ isPassphrase: !isPassphrase, next: "", repeated: "" })}>
          {isPassphrase ? "Use a number PIN instead" : "Use a password instead"}
        </Btn>
        <Btn type="submit" disabled={isSaving || !current || !next || !repeated}>
          {isSaving && <RefreshCw className="spin" />}
          {isSaving ? "Re-encrypting..." : "Change App PIN"}
        </Btn>
      </div>
    </Card>
  );
}
