import { KeyRound, RefreshCw } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { FormGrid } from "@/kit/Form";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { usesPass } from "@/vault/shared/ownerSecret";
import { OutcomeNote, type Said } from "../shared/OutcomeNote";
import { SecretField } from "../shared/SecretField";
import { SettingCard } from "../shared/SettingCard";
import { type NewSecret, refusalOf } from "./newSecret";

const untyped = (): NewSecret => ({ current: "", next: "", repeated: "", isPassphrase: usesPass(platform.storage) });

/** Where the owner gives every business of the device a new PIN or password. */
export function ChangePinCard({ onChanged }: { onChanged: () => void }) {
  const t = useT();
  const [typed, setTyped] = useState(untyped);
  const [isSaving, setSaving] = useState(false);
  const [said, setSaid] = useState<Said | null>(null);
  const { current, next, repeated, isPassphrase } = typed;
  const change = (fields: Partial<NewSecret>) => setTyped((now) => ({ ...now, ...fields }));

  async function save() {
    const error = refusalOf(typed);
    setSaid(error ? { tone: "bad", text: error } : null);
    if (error) return;
    setSaving(true);
    const { changeOwnerPinWithCurrent } = useBiz.getState();
    const done = await changeOwnerPinWithCurrent(current, next).catch(() => ({ ok: false, error: "" }));
    setSaving(false);
    if (!done.ok) return setSaid({ tone: "bad", text: done.error || "Failed to change PIN." });
    setSaid({ tone: "ok", text: "Owner PIN updated and re-encrypted successfully." });
    setTyped(untyped());
    onChanged();
  }

  return (
    <SettingCard
      icon={<KeyRound />}
      title="Change App PIN"
      sub="Master PIN used to encrypt and unlock the vault on this device."
      onSubmit={() => void save()}
    >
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
          placeholder={t("recover_new_pin")}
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
      {said && <OutcomeNote {...said} />}
      <div className="grid gap-2 sm:flex sm:flex-row-reverse sm:justify-between">
        <Btn tone="quiet" onClick={() => change({ isPassphrase: !isPassphrase, next: "", repeated: "" })}>
          {isPassphrase ? "Use a number PIN instead" : "Use a password instead"}
        </Btn>
        <Btn type="submit" disabled={isSaving || !current || !next || !repeated}>
          {isSaving && <RefreshCw className="spin" />}
          {isSaving ? "Re-encrypting..." : "Change App PIN"}
        </Btn>
      </div>
    </SettingCard>
  );
}
