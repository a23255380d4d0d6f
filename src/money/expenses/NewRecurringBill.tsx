import { useState } from "react";
import { faultIn } from "@/base/figures";
import { digitsUpTo } from "@/base/typed";
import { ChoiceField } from "@/kit/Choice";
import { Field } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { FIRST_DRAFT, recurringOf } from "./recurringDraft";
import { CATEGORY_OPTIONS } from "./spending";

const REPEATS = [
  { value: "daily", label: "Daily" },
  { value: "weekly", label: "rep_weekly" },
  { value: "monthly", label: "rep_monthly" },
] as const;

const WEEKDAYS = ["st_sun", "st_mon", "st_tue", "st_wed", "st_thu", "st_fri", "st_sat"] as const;

const LEAD_DAYS = [0, 1, 3, 7].map((days) => ({ value: String(days), label: days ? `${days}d` : "Same day" }));

/** The link for a new recurring bill, with its form. All but name and amount stays for the next one. */
export function NewRecurringBill() {
  const t = useT();
  const [open, setOpen] = useState(false);
  const { draft, change, field } = useDraft(FIRST_DRAFT);
  const { book, busy } = useBooking();
  const bill = recurringOf(draft);

  function save() {
    if (!bill) return;
    book({
      write: () => {
        useBiz.getState().addRecurring(bill);
        return true;
      },
      reset: () => {
        change({ label: "", amount: undefined });
        setOpen(false);
      },
    });
  }
  useShortcut("form.save", save, open);
  const days = WEEKDAYS.map((key, weekday) => ({
    value: String(weekday),
    label: (
      <>
        <span aria-hidden>{t(key)[0]}</span>
        <span className="sr-only">{t(key)}</span>
      </>
    ),
  }));

  return (
    <>
      <button type="button" className="more whitespace-nowrap" onClick={() => setOpen(true)}>
        + Add
      </button>
      <Unsaved draft={draft} busy={busy} question="Discard this recurring bill?" />
      <Modal open={open} title="Recurring bill" onClose={() => setOpen(false)}>
        <Form onSave={save}>
          <FormGrid>
            <TextField label="Label" placeholder="e.g. Shop Rent" className="span-all" {...field("label")} />
            <NumberField label={t("amount")} placeholder="0" {...field("amount")} />
            <Field label={t("category")}>
              <Select options={named(CATEGORY_OPTIONS, t)} {...field("category")} />
            </Field>
          </FormGrid>
          <ChoiceField label="Repeats" columns={3} options={named(REPEATS, t)} {...field("freq")} />
          {draft.freq === "monthly" && (
            <TextField
              label="Day of month"
              hint="1 to 28"
              inputMode="numeric"
              clean={digitsUpTo(2)}
              {...field("dayOfMonth")}
            />
          )}
          {draft.freq === "weekly" && (
            <ChoiceField label="Day of week" columns={7} options={days} {...field("weekday")} />
          )}
          <ChoiceField label="Remind me (days before)" columns={4} options={LEAD_DAYS} {...field("leadDays")} />
          <FormFoot label={t("save_recurring")} reason={faultIn(draft)} disabled={!bill} busy={busy} />
        </Form>
      </Modal>
    </>
  );
}
