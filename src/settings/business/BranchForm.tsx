import { useId, useState } from "react";
import { uid } from "@/base/ids";
import { phoneDigits } from "@/base/phones";
import { digitsUpTo } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { Form, FormGrid } from "@/kit/Form";
import { PhoneField } from "@/kit/PhoneInput";
import { StateNames } from "@/kit/StateNames";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useT } from "@/language/useT";
import { lookupPin } from "@/store/profile/lookupPin";
import type { Branch } from "@/store/records/business";

const BLANK = { name: "", phone: "", city: "", addrLine: "", state: "", pin: "" };

/** The fields of a new branch. What was typed stays while it is closed. */
export function BranchForm({ open, onAdd }: { open: boolean; onAdd: (branch: Branch) => void }) {
  const t = useT();
  const states = useId();
  const [draft, setDraft] = useState(BLANK);
  const field = (name: keyof typeof BLANK) => ({
    value: draft[name],
    onChange: (text: string) => setDraft((now) => ({ ...now, [name]: text })),
  });

  async function typePin(pin: string) {
    field("pin").onChange(pin);
    const place = pin.length === 6 && (await lookupPin(pin));
    if (!place) return;
    // The answer may be late: what counts is what the fields hold now.
    const fill = (typed: string, found: string) => (typed.trim() ? typed : found);
    setDraft((now) =>
      now.pin === pin ? { ...now, city: fill(now.city, place.city), state: fill(now.state, place.state) } : now,
    );
  }

  function add() {
    const { name, addrLine, city, state, pin, phone } = draft;
    const place = { addrLine: addrLine.trim(), city: city.trim(), state: state.trim(), pin, landmark: "" };
    onAdd({ id: uid("br", 4), name: name.trim(), ...place, phone });
    setDraft(BLANK);
  }

  if (!open) return null;
  return (
    <Form onSave={add}>
      <Unsaved draft={draft} question="Discard this branch?" />
      <FormGrid columns={3}>
        <TextField
          {...field("name")}
          label={t("on_branch_name")}
          className="span-long"
          placeholder="e.g. MG Road branch"
        />
        <PhoneField {...field("phone")} label={t("phone")} reads={phoneDigits} placeholder={t("optional")} />
        <TextField {...field("city")} label={t("ob_city")} placeholder={t("ob_city")} />
        <TextField {...field("addrLine")} label="Shop no, street" className="span-long" placeholder={t("optional")} />
        <TextField {...field("state")} label={t("ob_state")} placeholder={t("ob_state")} list={states} />
        <TextField
          value={draft.pin}
          onChange={(pin) => void typePin(pin)}
          label="Pincode"
          inputMode="numeric"
          clean={digitsUpTo(6)}
          placeholder="Optional — auto-fill"
        />
      </FormGrid>
      <StateNames id={states} />
      <Btn type="submit" disabled={!draft.name.trim()}>
        Add branch
      </Btn>
    </Form>
  );
}
