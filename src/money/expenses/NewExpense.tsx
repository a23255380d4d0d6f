import { Plus } from "lucide-react";
import { useState } from "react";
import { monthLabel, todayISO } from "@/base/dates";
import type { Typed } from "@/base/figures";
import { PAY_MODE_OPTIONS, type PayMode } from "@/billing/shared/payModes";
import { Btn } from "@/kit/Btn";
import { ChoiceField } from "@/kit/Choice";
import { DateField } from "@/kit/DateField";
import { Field } from "@/kit/Field";
import { Form, FormFoot, FormGrid } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { TextField } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { useDraft } from "@/kit/useDraft";
import { named } from "@/language/named";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { useBiz } from "@/store/useBiz";
import { CATEGORY_OPTIONS, type ExpenseCategory, spendingFault, spentAmount } from "./spending";

interface ExpenseDraft {
  category: ExpenseCategory;
  amount: Typed;
  date: string;
  mode: PayMode;
  assetId: string;
  note: string;
}

const EMPTIED = { amount: undefined, assetId: "", note: "" };

/**
 * The button for a new expense, with its form. Category and way of paying stay for the next one. `month` is the one that
 * the page shows.
 */
export function NewExpense({ month }: { month: string }) {
  const t = useT();
  const inUse = useBiz((state) => state.assets).filter(({ status }) => status === "active");
  const [open, setOpen] = useState(false);
  const { draft, change, field } = useDraft<ExpenseDraft>({ ...EMPTIED, category: "Stock", date: "", mode: "cash" });
  const { book, busy } = useBooking();
  const fault = spendingFault(draft);

  function start() {
    change({ date: todayISO() });
    setOpen(true);
  }

  function save() {
    if (fault) return;
    const { category, amount, date, mode, assetId, note } = draft;
    const expense = { date: date || todayISO(), category, amount: spentAmount(amount), note: note.trim(), mode };
    book({
      write: () => useBiz.getState().addExpense(assetId ? { ...expense, assetId } : expense),
      reset: () => {
        change(EMPTIED);
        setOpen(false);
      },
      // It would else seem not to be saved, and be entered again.
      stored: () => expense.date.startsWith(month) || toast(`Saved in ${monthLabel(expense.date)}.`),
    });
  }
  useShortcut("form.save", save, open);

  const assets = [
    { value: "", label: t("as_not_asset") },
    ...inUse.map(({ id, name, regNo }) => ({ value: id, label: regNo ? `${name} (${regNo})` : name })),
  ];
  return (
    <>
      <Btn onClick={start}>
        <Plus />
        Expense
      </Btn>
      {/* It is dated whenever it opens. */}
      <Unsaved draft={{ ...draft, date: undefined }} busy={busy} question="Discard this expense?" />
      <Modal open={open} title={t("ex_new")} onClose={() => setOpen(false)}>
        <Form onSave={save}>
          <ChoiceField
            label={t("category")}
            columns={4}
            className="max-sm:grid-cols-3"
            options={named(CATEGORY_OPTIONS, t)}
            {...field("category")}
          />
          <FormGrid>
            <NumberField label={t("amount")} placeholder="0" data-autofocus {...field("amount")} />
            <DateField label={t("date")} optional {...field("date")} />
          </FormGrid>
          <ChoiceField label="Paid by" columns={4} options={PAY_MODE_OPTIONS} {...field("mode")} />
          {inUse.length > 0 && (
            <Field label={t("as_for_asset")}>
              <Select options={assets} {...field("assetId")} />
            </Field>
          )}
          <TextField label={t("ex_note_optional")} placeholder={t("ex_example_bill")} {...field("note")} />
          <FormFoot label="Save expense" reason={fault} busy={busy} />
        </Form>
      </Modal>
    </>
  );
}
