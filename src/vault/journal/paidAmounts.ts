import type { Invoice, Sale } from "@/store/records/sales";
import { paidInvoice } from "@/store/sales/invoiceSale";
import type { Renewed } from "./applyOps";
import type { Draft } from "./draft";
import { type Fields, type JournalOp, isFields } from "./journalOps";

/** The fields of a sale that decide what its invoice shows as paid. */
const PAID_BY = ["payments", "collected", "returned", "refunded", "amount", "mode"];

/** A sale that one device deleted can come back with another one's payment. */
export const saleIdOf = (invoice: Fields | undefined) => invoice?.saleId ?? invoice?.deletedSaleId;

/** Changes the invoices of these sales. */
export function changeInvoicesOf(draft: Draft, saleIds: Set<unknown>, change: (invoice: Fields) => Fields) {
  const invoices = draft.get("invoices");
  if (saleIds.size === 0 || !Array.isArray(invoices)) return;
  invoices.forEach((invoice: Fields, at) => {
    const changed = saleIds.has(saleIdOf(invoice)) ? change(invoice) : invoice;
    if (changed !== invoice) draft.replace("invoices", at, changed);
  });
}

function withPaid(draft: Draft, invoice: Fields): Fields {
  const saleId = saleIdOf(invoice);
  const sale = typeof saleId === "string" ? draft.find("sales", saleId).record : undefined;
  const { amount, payments = [] } = sale ?? {};
  if (typeof amount !== "number" || !Array.isArray(payments) || !payments.every(isFields)) return invoice;
  return paidInvoice(invoice as unknown as Invoice, sale as unknown as Sale) as unknown as Fields;
}

/** Writes into the invoices of these credit sales what they have received, on whichever devices. */
export const showPaidOn = (draft: Draft, saleIds: Set<unknown>) =>
  changeInvoicesOf(draft, saleIds, (invoice) => withPaid(draft, invoice));

/** The same wherever these changes touched the money on a sale or an invoice. */
export function* showingPaid(draft: Draft, ops: JournalOp[], renewed: Renewed): Generator<void> {
  const paidOn = new Set<string>();
  for (const { k, id, d, i, f } of ops) {
    if (id === undefined || d) continue;
    const touches = (fields: string[]) => !f || renewed.has(`${k}/${id}`) || f.some((field) => fields.includes(field));
    // A new sale comes with its invoice, which spares the search for it.
    if (k === "sales" && f && touches(PAID_BY)) paidOn.add(id);
    if (k !== "invoices" || !touches(["paidAmount", "saleId"])) continue;
    const { at, record } = draft.find(k, id, i);
    const paid = record && withPaid(draft, record);
    if (paid && paid !== record) draft.replace(k, at, paid);
    yield;
  }
  showPaidOn(draft, paidOn);
}

/**
 * The invoice of a sale that this entry deletes shows as paid what it showed to the entry's author, and nothing when he
 * did not know it. What each device had worked out until then is not the same everywhere.
 */
export function keepAuthorsPaid(draft: Draft, ops: JournalOp[]): void {
  const isGone = ({ k, id, d }: JournalOp) => k === "sales" && d && id !== undefined && !draft.find(k, id).record;
  const deleted = new Set(ops.filter(isGone).map(({ id }) => id));
  if (deleted.size === 0) return;
  const known = new Map(ops.filter(({ k }) => k === "invoices").map(({ id, v }) => [id as unknown, v as Fields]));
  changeInvoicesOf(draft, deleted, (invoice) => {
    const { paidAmount: shown, ...rest } = invoice;
    const paidAmount = known.get(invoice.id)?.paidAmount;
    if (paidAmount === shown) return invoice;
    return paidAmount === undefined ? rest : { ...rest, paidAmount };
  });
}
