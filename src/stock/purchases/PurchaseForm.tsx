import { Check as Tick } from "lucide-react";
import { useCallback, useMemo, useState } from "react";
import { numberOf } from "@/base/figures";
import { inr, round2 } from "@/base/money";
import { GodownSelect } from "@/billing/shared/GodownSelect";
import { LineItemsEditor } from "@/billing/shared/LineItemsEditor";
import { PAY_MODE_OPTIONS, paidHow } from "@/billing/shared/payModes";
import { BillSheet, BillTotal } from "@/kit/BillSheet";
import { FormFoot } from "@/kit/Form";
import { Modal } from "@/kit/Modal";
import { NumberField } from "@/kit/NumberInput";
import { Select } from "@/kit/Select";
import { Check } from "@/kit/Switch";
import { TextField } from "@/kit/TextField";
import { useBooking, useHeld } from "@/kit/useBooking";
import { Unsaved } from "@/kit/Unsaved";
import { useNewDay } from "@/kit/useNewDay";
import { useT } from "@/language/useT";
import { useShortcut } from "@/navigation/useShortcut";
import { invoiceTotals } from "@/store/gst/gst";
import { buyingRate } from "@/store/purchases/unitCost";
import type { InvoiceItem } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import {
  billedGoods,
  type BillForm,
  type BillHabits,
  billOf,
  NEW_SUPPLIER,
  paidWith,
  supplierOf,
  usualRoundOff,
  whatIsMissing,
} from "./billForm";
import { BillHead } from "./BillHead";

interface PurchaseFormProps {
  start: BillForm;
  habits: BillHabits;
  onHabits: (habits: BillHabits) => void;
  /** Closes the form and forgets what was typed. */
  onClose: () => void;
}

/** The dialog in which a supplier's bill is entered. */
export function PurchaseForm({ start, habits, onHabits, onClose }: PurchaseFormProps) {
  const t = useT();
  const { book, busy } = useBooking();
  const products = useHeld(
    useBiz((state) => state.products),
    busy,
  );
  const suppliers = useHeld(
    useBiz((state) => state.suppliers),
    busy,
  );
  // The godown of the last bill may have been removed since.
  const godownId = useBiz((state) => state.godowns.find(({ id }) => id === habits.godownId)?.id ?? "");
  const [form, setForm] = useState(start);
  const patch = useCallback((fields: Partial<BillForm>) => setForm((typed) => ({ ...typed, ...fields })), []);
  const setItems = useCallback((items: InvoiceItem[]) => patch({ items }), [patch]);
  const { supplierId: chosen, items } = form;
  // A bill that arrives from another device meanwhile changes no total here.
  const usual = useMemo(() => usualRoundOff(chosen, useBiz.getState().purchaseBills), [chosen]);
  const { roundOff = usual } = form;
  const { grandTotal: total, roundOff: rounded } = useMemo(
    () => invoiceTotals(billedGoods(items, roundOff)),
    [items, roundOff],
  );
  const paid = paidWith(form, total);
  const missing = whatIsMissing(form, total, suppliers);
  const isBegun = form.items.some(({ name }) => name.trim());
  useNewDay({ date: form.date, isBegun }, (date) => patch({ date }));

  function write() {
    const { addSupplier, addPurchaseBill } = useBiz.getState();
    const supplierId = form.supplierId === NEW_SUPPLIER ? addSupplier(supplierOf(form)) : form.supplierId;
    return addPurchaseBill({ supplierId, ...billOf({ ...form, roundOff }, { ...habits, godownId }) });
  }
  const save = () => missing || book({ write, close: onClose });
  useShortcut("form.save", save);

  const payment = (
    <>
      <GodownSelect label="Goods into" value={godownId} onChange={(id) => onHabits({ ...habits, godownId: id })} />
      <NumberField
        className="bill-pay"
        label="Paid now (₹)"
        placeholder="0 = all on credit"
        hint={
          total > 0 &&
          round2(numberOf(form.paidNow)) > total &&
          `More than the bill: ${inr(total)} is recorded. Enter the rest in the supplier's khata.`
        }
        value={form.paidNow}
        onChange={(paidNow) => patch({ paidNow })}
        action={
          <Select
            aria-label="Paid by"
            className="flex-none"
            disabled={numberOf(form.paidNow) <= 0}
            options={PAY_MODE_OPTIONS}
            value={habits.paidMode}
            onChange={(paidMode) => onHabits({ ...habits, paidMode })}
          />
        }
      />
      <TextField
        label={t("note")}
        placeholder={t("optional")}
        data-codes="other"
        value={form.note}
        onChange={(note) => patch({ note })}
      />
      <Check on={roundOff} onChange={(on) => patch({ roundOff: on })}>
        Round off {rounded !== 0 && <span className="money">{inr(rounded)}</span>}
      </Check>
      <p className="sums">
        <span className="border-t pt-2">
          {t("ca_bill_total")} <b className="money text-lg">{inr(total)}</b>
          {total > 0 && ` · to pay ${inr(total - paid)}`}
        </span>
      </p>
    </>
  );
  const foot = (
    <FormFoot
      label={
        <>
          <Tick />
          Save bill
        </>
      }
      title="Save (Ctrl+S)"
      reason={missing}
      busy={busy}
      onSave={save}
    >
      <BillTotal
        label={t("ca_bill_total")}
        value={total}
        pay={paidHow(t, total - paid, paid > 0 ? [habits.paidMode.toUpperCase()] : [])}
      />
    </FormFoot>
  );
  return (
    <Modal open size="lg" title="New purchase bill" onClose={onClose}>
      <Unsaved draft={form} busy={busy} question="Discard this bill?" />
      <BillSheet sums={payment} foot={foot}>
        <BillHead form={form} patch={patch} />
        <section className="grid grid-cols-1 gap-2">
          <h3>Items (at cost)</h3>
          <LineItemsEditor
            items={form.items}
            products={products}
            taxType="cgst-sgst"
            rateOf={buyingRate}
            onChange={setItems}
          />
          <p className="small">Lines picked from the catalogue add to stock and update the item's cost price.</p>
        </section>
      </BillSheet>
    </Modal>
  );
}
