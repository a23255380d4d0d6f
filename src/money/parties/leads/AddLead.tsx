import { addDays, todayISO } from "@/base/dates";
import { dateFault } from "@/base/typed";
import { Btn } from "@/kit/Btn";
import { DateField } from "@/kit/DateField";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { OptionalPhone } from "../OptionalPhone";
import { BLANK_LEAD, customValue, leadOf } from "./leads";

/** Notes a prospect, with the business's own properties. */
export function AddLead({ onClose }: { onClose: () => void }) {
  const t = useT();
  const properties = useBiz((state) => state.leadCustom);
  const { draft, change, field } = useDraft(BLANK_LEAD);
  const canSave = draft.name.trim() !== "" && !dateFault(draft.followUp, { optional: true });

  function save() {
    if (!canSave) return;
    useBiz.getState().crmAdd("leads", leadOf(draft, properties, todayISO()));
    onClose();
  }
  useShortcut("form.save", save);

  return (
    <Modal open title="Add lead" onClose={onClose}>
      <Unsaved draft={draft} question="Discard this lead?" />
      <Form onSave={save}>
        <FormGrid>
          <TextField label={t("name")} placeholder="Prospect name" className="span-all" {...field("name")} />
          <OptionalPhone {...field("phone")} />
          <TextField label={t("email")} inputMode="email" placeholder={t("optional")} {...field("email")} />
          <TextField label={t("source")} placeholder="e.g. Instagram, Referral" {...field("source")} />
          <TextField label={t("website")} inputMode="url" placeholder={t("optional")} {...field("website")} />
          <TextField label={t("note")} placeholder="What do they want?" className="span-all" {...field("note")} />
          <DateField
            label="Follow-up date"
            optional
            className="span-all"
            {...field("followUp")}
            action={
              <Btn tone="ghost" onClick={() => change({ followUp: addDays(todayISO(), 1) })}>
                +1d
              </Btn>
            }
          />
          {properties.map((property) => (
            <TextField
              key={property.key}
              label={property.label}
              placeholder={t("optional")}
              value={customValue(draft, property)}
              onChange={(text) => change({ custom: { ...draft.custom, [property.key]: text } })}
            />
          ))}
        </FormGrid>
        <FormFoot label={t("save")} disabled={!canSave} />
      </Form>
    </Modal>
  );
}
