import { todayISO } from "@/base/dates";
import { faultIn, numberOf, type Typed } from "@/base/figures";
import { round2 } from "@/base/money";
import { billDays, dateFault } from "@/base/typed";
import { typedOver } from "@/billing/shared/lines/draftLine";
import { blankInvoiceLine } from "@/billing/shared/lines/lineEdits";
import type { PayMode } from "@/billing/shared/payModes";
import { invoiceTotals } from "@/store/gst/gst";
import { nameKey } from "@/store/parties/matching";
import type { PurchaseBill, Supplier } from "@/store/records/parties";
import type { InvoiceItem } from "@/store/records/sales";
import type { PurchaseDraft } from "../shared/purchaseDraft";

/** Stands in place of a supplier's id for one who is added with the bill. */
export const NEW_SUPPLIER = "+new";

/** A supplier's bill while it is typed. */
export interface BillForm {
  /** Empty while none is chosen. */
  supplierId: string;
  newSupplier: { name: string; phone: string; gstin: string };
  billNo: string;
  date: string;
  items: InvoiceItem[];
  /** Absent: as usual. */
  roundOff?: boolean;
  paidNow: Typed;
  note: string;
}

/** What the form keeps from one bill to the next, as long as the page is open. */
export interface BillHabits {
  paidMode: PayMode;
  /** Empty for the main godown. */
  godownId: string;
}

/** Purchase lines have their GST also where the business shows none: the supplier charges it. */
const blankPurchaseLine = (): InvoiceItem => blankInvoiceLine();

/** A bill of today on which nothing stands yet. */
export const blankBill = (): BillForm => ({
  supplierId: "",
  newSupplier: { name: "", phone: "", gstin: "" },
  billNo: "",
  date: todayISO(),
  items: [blankPurchaseLine()],
  paidNow: undefined,
  note: "",
});

/** The form as the assistant prepared it; none without goods. */
export function billFromDraft(
  draft: Partial<PurchaseDraft> | undefined,
  suppliers: readonly Supplier[],
): BillForm | undefined {
  if (!draft?.items?.length) return undefined;
  // Its rates were said, or paid last.
  const form = { ...blankBill(), items: draft.items.map((line) => typedOver(line, { rate: line.rate })) };
  const known = suppliers.find(({ id }) => id === draft.supplierId);
  if (known) return { ...form, supplierId: known.id };
  if (!draft.newSupplier || !draft.supplier) return form;
  return { ...form, supplierId: NEW_SUPPLIER, newSupplier: { ...form.newSupplier, name: draft.supplier } };
}

/** Whether a supplier's total is rounded off: as on his last bill, or on anybody's when this is his first. */
export const usualRoundOff = (supplier: string, bills: readonly PurchaseBill[]): boolean =>
  (bills.find(({ supplierId }) => supplierId === supplier) ?? bills.at(0))?.roundOff ?? false;

/** The lines that are saved, with no more than a purchase needs, and what they come to. */
export function billedGoods(
  lines: readonly InvoiceItem[],
  roundOff = false,
): Pick<PurchaseBill, "items" | "total" | "roundOff"> {
  const items = lines.filter(({ name, qty }) => name.trim() && qty > 0).map(savedLine);
  const total = invoiceTotals({ items, taxType: "cgst-sgst", roundOff }).grandTotal;
  return { items, total, ...(roundOff && { roundOff }) };
}

function savedLine(line: InvoiceItem): InvoiceItem {
  const { name, qty, rate, gstRate, productId, hsn, unit, packSize, free, batch, exp, mrp, discount } = line;
  const extras = { productId, hsn, unit, packSize, free, batch: batch?.trim(), exp, mrp, discount };
  return { name: name.trim(), qty, rate, gstRate, ...filledOf(extras) };
}

/** Leaves out the fields that are empty, 0 or off. */
const filledOf = <Fields extends object>(fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value)) as Partial<Fields>;

/** Why the bill cannot be saved yet; empty when it can. */
export function whatIsMissing(form: BillForm, total: number, suppliers: readonly Supplier[]): string {
  const fault = faultIn(form);
  if (fault) return fault;
  const isNew = form.supplierId === NEW_SUPPLIER;
  const name = nameKey(form.newSupplier.name);
  // Another device may have removed the chosen one.
  if (isNew ? name.length < 2 : !suppliers.some(({ id }) => id === form.supplierId)) return "Pick or add a supplier.";
  // Two khatas of one supplier could never be joined again.
  if (isNew && suppliers.some((known) => nameKey(known.name) === name))
    return "This supplier is in the list already: pick it there.";
  return total > 0 ? dateFault(form.date, billDays()) : "Add at least one item with a rate.";
}

/** What is paid with the bill: never more than its total. */
export const paidWith = (form: BillForm, total: number) => Math.min(total, round2(numberOf(form.paidNow)));

/** The supplier who is added with the bill. */
export const supplierOf = ({ newSupplier: { name, phone, gstin } }: BillForm) => ({
  name: name.trim(),
  phone: phone.trim(),
  ...filledOf({ gstin }),
});

/** The bill to be stored, but for its supplier. */
export function billOf(form: BillForm, { paidMode, godownId }: BillHabits): Omit<PurchaseBill, "id"> {
  const goods = billedGoods(form.items, form.roundOff);
  const paidNow = paidWith(form, goods.total);
  return {
    billNo: form.billNo.trim(),
    date: form.date,
    ...goods,
    ...(paidNow > 0 && { paidNow, paidMode }),
    ...filledOf({ note: form.note.trim(), godownId }),
  };
}
