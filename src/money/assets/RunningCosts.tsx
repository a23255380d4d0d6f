import { Plus } from "lucide-react";
import { useState } from "react";
import { fmtDate, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import type { Typed } from "@/base/figures";
import { inr } from "@/base/money";
import { PAY_MODE_OPTIONS, type PayMode } from "@/billing/shared/payModes";
import { Btn } from "@/kit/Btn";
import { SectionHead } from "@/kit/Card";
import { Choice } from "@/kit/Choice";
import { DateField } from "@/kit/DateField";
import { DetailLine } from "@/kit/DetailSheet";
import { Form, FormGrid } from "@/kit/Form";
import { NumberField } from "@/kit/NumberInput";
import { TextInput } from "@/kit/TextField";
import { toast } from "@/kit/Toaster";
import { Unsaved } from "@/kit/Unsaved";
import { useBooking } from "@/kit/useBooking";
import { focusForKeys } from "@/kit/useDialog";
import { useDraft } from "@/kit/useDraft";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import type { Asset, Expense } from "@/store/records/money";
import { useBiz } from "@/store/useBiz";
import { latestFirst, spendingFault, spentAmount } from "../expenses/spending";
import { ASSET_COST_KINDS, type CostKind, costKindsOf } from "./register";

const MOST_LISTED = 30;

/** The latest repairs and fillings of an asset, and the form for the next. */
export function RunningCosts({ asset, costs }: { asset: Asset; costs: readonly Expense[] }) {
  const t = useT();
  const [wantsForm, setWantsForm] = useState(false);
  const isInUse = asset.status === "active";
  const isAdding = isInUse && wantsForm;
  const add = (
    <button type="button" className="more whitespace-nowrap" onClick={() => setWantsForm(true)}>
      <Plus className="i-s" />
      {t("as_add_cost")}
    </button>
  );

  return (
    <section>
      <SectionHead title={t("as_costs")} action={isInUse && !isAdding && add} />
      {isAdding && <AssetCostForm asset={asset} onDone={() => setWantsForm(false)} />}
      {costs.length === 0 && !isAdding && <p className="small">{t("as_no_costs")}</p>}
      <ul className="rows">
        {latestFirst(costs)
          .slice(0, MOST_LISTED)
          .map(({ id, date, note, category, amount }) => (
            <DetailLine key={id} title={`${fmtDate(date)} · ${note || category}`}>
              <b>− {inr(amount)}</b>
            </DetailLine>
          ))}
      </ul>
    </section>
  );
}

interface CostDraft {
  kind: CostKind;
  amount: Typed;
  date: string;
  mode: PayMode;
  note: string;
}

/** Books a running cost as an ordinary expense that names the asset. */
function AssetCostForm({ asset, onDone }: { asset: Asset; onDone: () => void }) {
  const t = useT();
  const { draft, field } = useDraft<CostDraft>({
    kind: asset.category === "vehicle" ? "fuel" : "repair",
    amount: undefined,
    date: todayISO(),
    mode: "cash",
    note: "",
  });
  const { book, busy } = useBooking();
  const canSave = !spendingFault(draft);

  function save() {
    if (!canSave) return;
    const expense = {
      date: draft.date || todayISO(),
      category: ASSET_COST_KINDS[draft.kind],
      amount: spentAmount(draft.amount),
      mode: draft.mode,
      assetId: asset.id,
      note: inOneLine(t(`as_k_${draft.kind}`), asset.name, draft.note.trim()),
    };
    book({
      write: () => useBiz.getState().addExpense(expense),
      close: onDone,
      stored: () => toast(t("as_cost_saved")),
    });
  }
  useShortcut("form.save", save);

  const kinds = costKindsOf(asset).map((value) => ({ value, label: t(`as_k_${value}`) }));
  return (
    <Form onSave={save} className="my-2 gap-3" ref={bringIntoView}>
      <Unsaved draft={draft} busy={busy} question="Discard this cost?" />
      <Choice label={t("as_costs")} columns={kinds.length > 4 ? 3 : 2} options={kinds} {...field("kind")} />
      <FormGrid>
        <NumberField label={t("as_amount")} placeholder="0" ref={focusForKeys} {...field("amount")} />
        <DateField label={t("as_date")} optional {...field("date")} />
      </FormGrid>
      <Choice label={t("as_paid")} columns={4} options={PAY_MODE_OPTIONS} {...field("mode")} />
      <TextInput aria-label={t("as_note")} placeholder={t("as_note")} {...field("note")} />
      <div className="actions justify-end">
        <Btn tone="ghost" onClick={onDone}>
          {t("as_cancel")}
        </Btn>
        <Btn type="submit" disabled={!canSave} busy={busy}>
          {t("as_save_cost")}
        </Btn>
      </div>
    </Form>
  );
}

/** On a phone the form opens below the edge of the screen. */
const bringIntoView = (form: HTMLFormElement | null) => form?.scrollIntoView({ block: "center" });
