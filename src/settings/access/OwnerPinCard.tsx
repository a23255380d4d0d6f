import { KeyRound } from "lucide-react";
import { useState } from "react";
import { Link } from "react-router";
import { digitsUpTo } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { FormGrid } from "@/kit/Form";
import { TextField, TextInput } from "@/kit/TextField";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { platform, useBiz } from "@/store/useBiz";
import { cleanPin, PIN_RULE, usesPass } from "@/vault/shared/ownerSecret";
import { SettingCard } from "../shared/SettingCard";
import { OutcomeNote, type Said } from "../shared/OutcomeNote";

const BLANK = { current: "", next: "", again: "" };
const NEW_PIN = {
  secret: "hidden",
  inputMode: "numeric",
  clean: digitsUpTo(12),
} as const;

/** Changes the PIN that opens every business on this device. */
export function OwnerPinCard() {
  const t = useT();
  const { draft, change, field } = useDraft(BLANK);
  const [said, setSaid] = useState<Said | null>(null);
  const [busy, setBusy] = useState(false);
  const isPassphrase = usesPass(platform.storage);
  const { current, next, again } = draft;

  async function changePin() {
    if (!PIN_RULE.test(next) || next !== again)
      return setSaid({ tone: "bad", text: "Enter the same 6–12 digit PIN twice." });
    setSaid(null);
    setBusy(true);
    const { changeOwnerPinWithCurrent } = useBiz.getState();
    const done = await changeOwnerPinWithCurrent(current, next).catch(() => ({ ok: false, error: "" }));
    setBusy(false);
    if (!done.ok) return setSaid({ tone: "bad", text: done.error || t("ac_pin_failed") });
    change(BLANK);
    setSaid({ tone: "ok", text: t("ac_pin_changed_sub") });
  }

  return (
    <SettingCard
      icon={<KeyRound />}
      title={t("pr_owner_pin")}
      sub="Master key for every business on this device. Validating your current PIN is required."
      action={
        <Link className="more" to="/settings/security">
          Security settings →
        </Link>
      }
    >
      <form
        className="grid gap-3"
        onSubmit={(event) => {
          event.preventDefault();
          void changePin();
        }}
      >
        <TextField
          {...field("current")}
          label="Current PIN"
          aria-label="Current owner PIN"
          secret="hidden"
          inputMode={isPassphrase ? "text" : "numeric"}
          clean={(text) => cleanPin(text, isPassphrase)}
        />
        <FormGrid>
          <TextInput {...NEW_PIN} {...field("next")} placeholder={t("ac_new_pin")} aria-label={t("ac_new_owner_pin")} />
          <TextInput
            {...NEW_PIN}
            {...field("again")}
            placeholder={t("ac_confirm")}
            aria-label={t("ac_confirm_new_pin")}
          />
        </FormGrid>
        {said && <OutcomeNote {...said} />}
        <Btn type="submit" className="sm:justify-self-start" busy={busy} disabled={busy || !current || !next || !again}>
          {busy ? "Re-encrypting…" : t("ac_change_pin")}
        </Btn>
      </form>
    </SettingCard>
  );
}
