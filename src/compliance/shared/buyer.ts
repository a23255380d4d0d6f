import { cleanGstin } from "@/base/gstin";
import { gstinState, showGstOnDocs } from "@/store/gst/gst";
import type { JewellerySale } from "@/store/records/jewellery";
import type { CreditNote, Invoice } from "@/store/records/sales";
import type { DoubledInvoice } from "@/store/sales/crossedInvoices";

/** Whether an invoice belongs in GSTR-1, unlike those from before its seller charged GST. */
export const isFiled = ({ gstStatus }: Invoice) => showGstOnDocs({ gstStatus });

/** What tells which invoices are taxed. */
interface Supplies {
  jewellerySales?: readonly JewellerySale[];
  creditNotes: readonly CreditNote[];
  doubled: readonly DoubledInvoice[];
}

/**
 * The invoices by which nothing was supplied, so that nobody is taxed for them: those of cancelled jewellery bills, and
 * the second ones of a sale. One that a credit note cancels is not among the former: its month may have been filed, and
 * the note takes the tax back.
 */
export function untaxedInvoices({ jewellerySales = [], creditNotes, doubled }: Supplies): ReadonlySet<string> {
  const cancelled = new Set(
    jewellerySales.flatMap(({ status, invoiceId }) => (status === "cancelled" && invoiceId ? invoiceId : [])),
  );
  if (cancelled.size > 0) for (const { invoiceId } of creditNotes) cancelled.delete(invoiceId ?? "");
  for (const { invoice } of doubled) cancelled.add(invoice.id);
  return cancelled;
}

/** The buyer's GSTIN as the portals want it; empty for a consumer. */
export const invoiceGstin = (invoice?: Invoice) => cleanGstin(invoice?.billGstin ?? "");

/** The GSTIN of the party that returned goods: the note's own, else that of its invoice. */
export const noteGstin = (note: CreditNote, invoice?: Invoice) =>
  cleanGstin(note.custGstin ?? "") || invoiceGstin(invoice);

/** The state to which the goods went, by which the bill split its tax; empty when nobody said. */
export const supplyState = (invoice: Invoice) =>
  invoice.placeOfSupply ? stateCode(invoice.placeOfSupply) : gstinState(invoice.billGstin);

/** A state in two digits; "00" when it is not known. */
export const stateCode = (state: string) => state.padStart(2, "0");
