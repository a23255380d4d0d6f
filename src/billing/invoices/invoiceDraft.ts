import { todayISO } from "@/base/dates";
import { faultIn, numberOf, TOO_LARGE, type Typed } from "@/base/figures";
import { roundPaise } from "@/base/money";
import { billDays, dateFault } from "@/base/typed";
import { fyLabel, fyOf } from "@/store/assets/depreciation";
import type { BillCharges, Cheque, Invoice, InvoiceItem, SalesOrder, TaxType } from "@/store/records/sales";
import type { NewInvoice } from "@/store/sales/invoiceActions";
import type { InvoiceSaleOptions } from "@/store/sales/invoiceSale";
import { blankCheque, type ChequeForm, chequeOf } from "../shared/cheque";
import { linesToSave } from "../shared/lines/draftLine";
import { buyerOf, NOBODY, type PayChoice, type SoldBill } from "../shared/whoBuys";
import { asPaid } from "./convertedSale";

export const INVOICE_PAY_OPTIONS: readonly { value: PayChoice; label: string }[] = [
  { value: "cash", label: "Paid · Cash" },
  { value: "upi", label: "Paid · UPI" },
  { value: "credit", label: "Credit (udhar)" },
  { value: "part", label: "Part paid" },
];

/** Everything typed into the open invoice form. */
export interface InvoiceDraft extends SoldBill {
  date: string;
  note: string;
  bankAccountId: string;
  partAmount: Typed;
  partMode: string;
  partCheque: ChequeForm;
  /** What was paid at the counter for the sale that becomes this invoice. */
  salePaid?: number;
  /** The freight and other charges in that. */
  saleCharges?: BillCharges;
  /** The form before that sale filled it in. */
  beforeSale?: InvoiceDraft;
}

/** A form in which nothing is typed yet. */
export const emptyDraft = (firstLine: InvoiceItem, bankAccountId = ""): InvoiceDraft => ({
  ...NOBODY,
  date: todayISO(),
  items: [firstLine],
  note: "",
  bankAccountId,
  partAmount: undefined,
  partMode: "cash",
  partCheque: blankCheque(),
});

/** The note on the invoice of an order. */
export const orderNote = ({ no }: Pick<SalesOrder, "no">) => `Against order ${no}`;

/** The draft without its order, which a sale from the counter does not supply. */
export function withoutOrder(draft: InvoiceDraft): InvoiceDraft {
  const { order, note } = draft;
  return order ? { ...draft, order: undefined, note: note === orderNote(order) ? "" : note } : draft;
}

/** The draft without the sale of this date: the lines from before are back, with their order and whom they are for. */
export function withoutSale(draft: InvoiceDraft, saleDate: string | undefined): InvoiceDraft {
  const { beforeSale: before } = draft;
  if (!before) return draft;
  const { items, order } = before;
  const date = draft.date === saleDate ? before.date : draft.date;
  const noSale = { saleId: undefined, salePaid: undefined, saleCharges: undefined, beforeSale: undefined };
  const open = { ...draft, ...noSale, date, items };
  if (!items.some(({ name }) => name.trim())) return open;
  const note = order && !draft.note ? before.note : draft.note;
  return { ...open, ...buyerOf(before), order, note };
}

/** What keeps a bill from being saved; empty when nothing does. */
export function whatIsMissing(draft: InvoiceDraft, lines: readonly InvoiceItem[], total: number): string {
  const fault = faultIn([draft.items, draft.pay === "part" && !draft.saleId && draft.partAmount]);
  if (fault) return fault;
  if (!draft.billTo.trim()) return "Add a customer name to continue.";
  if (lines.length === 0) return "Add at least one item with a name.";
  if (!(total > 0)) return "The total is still zero — add a quantity and rate.";
  if (total >= TOO_LARGE) return "The total is too large — check the quantities and rates.";
  return dateFault(draft.date, billDays()) || (!draft.saleId && chequeWith(draft).error) || "";
}

/** The financial year of a date, such as "2026-27"; empty without a sound one. */
export const financialYear = (date: string) => (dateFault(date) ? "" : fyLabel(fyOf(date)));

const paidNow = (partAmount: Typed) => roundPaise(numberOf(partAmount));

/** The cheque that comes with the bill, or why it cannot be stored; neither when nothing is paid by cheque. */
function chequeWith({ pay, partMode, partAmount, partCheque }: InvoiceDraft): { cheque?: Cheque; error?: string } {
  return pay === "part" && partMode === "cheque" && paidNow(partAmount) > 0 ? chequeOf(partCheque) : {};
}

/** What a bill of this total leaves to be collected. */
export function toUdhar({ pay, partAmount }: InvoiceDraft, total: number): number {
  if (pay === "credit") return total;
  return pay === "part" ? Math.max(0, total - paidNow(partAmount)) : 0;
}

/** What a part payment brings above a bill of this total. It pays nothing, so it is recorded nowhere. */
export function aboveTotal({ pay, partAmount }: InvoiceDraft, total: number): number {
  return pay === "part" && total > 0 ? Math.max(0, roundPaise(paidNow(partAmount) - total)) : 0;
}

/** How the sale behind the bill was paid, and where its goods leave from. */
export function saleOptionsOf(draft: InvoiceDraft, godownId: string): InvoiceSaleOptions {
  const { pay, partAmount, partMode } = draft;
  if (pay === "cash" || pay === "upi") return { mode: pay, godownId };
  const { cheque } = chequeWith(draft);
  const paid = { paidNow: pay === "part" ? paidNow(partAmount) : 0, paidMode: partMode, ...(cheque && { cheque }) };
  return { mode: "credit", ...paid, godownId };
}

/** The invoice that a draft becomes. */
export function invoiceOf(draft: InvoiceDraft, tax: { taxType: TaxType; supply: string }): NewInvoice {
  const { date, note, bankAccountId, saleId } = draft;
  const shipTo = draft.shipTo.trim();
  const invoice: NewInvoice = {
    date,
    billTo: draft.billTo.trim(),
    billPhone: draft.phone.trim(),
    billAddress: draft.address.trim(),
    billGstin: draft.gstin.trim().toUpperCase(),
    billEmail: draft.email.trim(),
    items: linesToSave(draft.items),
    taxType: tax.taxType,
    note,
    fy: financialYear(date),
    ...(shipTo && { shipTo }),
    ...(tax.supply && { placeOfSupply: tax.supply }),
    ...(bankAccountId && { bankAccountId }),
    ...(saleId && { saleId }),
    ...draft.saleCharges,
  };
  return asPaid(invoice, draft.salePaid);
}

/** The invoice that the preview shows of a draft: it has a line as soon as that has a name. */
export function previewOf(draft: InvoiceDraft, tax: { taxType: TaxType; supply: string }, no: string): Invoice {
  const invoice = invoiceOf(draft, tax);
  const items = draft.items.filter(({ name }) => name.trim());
  const shown = { id: "preview", no, billTo: invoice.billTo || "Customer", note: draft.note.trim() };
  return { ...invoice, items, ...shown };
}
