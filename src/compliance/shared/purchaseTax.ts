import { gstinState, invoiceTotals, type InvoiceTotals, showGstOnDocs } from "@/store/gst/gst";
import { standingReturns } from "@/store/parties/ledger";
import type { BusinessDocument } from "@/store/records/document";
import type { DebitNote, PurchaseBill } from "@/store/records/parties";
import type { InvoiceItem, TaxType } from "@/store/records/sales";

export type PurchaseTaxTotals = Pick<InvoiceTotals, "taxable" | "cgst" | "sgst" | "igst" | "cess">;

type Registered = { gstin?: string };

/** A supplier charges IGST when the two GSTINs show different states. */
export function purchaseTaxType(supplier: Registered | undefined, business: Registered): TaxType {
  const [theirs, ours] = [gstinState(supplier?.gstin), gstinState(business.gstin)];
  return theirs && ours && theirs !== ours ? "igst" : "cgst-sgst";
}

/** The taxable value and the taxes of a purchase. Free goods count for nothing, whatever rate their line names. */
export function purchaseTax(items: readonly InvoiceItem[], taxType: TaxType): PurchaseTaxTotals {
  const { taxable, cgst, sgst, igst, cess } = invoiceTotals({ items: items.filter((item) => !item.free), taxType });
  return { taxable, cgst, sgst, igst, cess };
}

type Bought = Pick<BusinessDocument, "purchaseBills" | "debitNotes" | "assets">;

/** The bills whose tax is not claimed back: those of a car, and of the time when the dealer charged no GST. */
export const unclaimedBills = ({ purchaseBills, assets }: Omit<Bought, "debitNotes">) =>
  new Set<string | undefined>([
    ...assets.flatMap((asset) => (asset.itcClaimed === false && asset.purchaseBillId) || []),
    ...purchaseBills.flatMap(({ id, gstStatus }) => (showGstOnDocs({ gstStatus }) ? [] : id)),
  ]);

/**
 * What was bought and sent back, with the tax that is claimed back. Where none is, it is a part of the price, also on what
 * goes back of that bill.
 */
export function claimedPurchases(books: Bought): Omit<Bought, "assets"> {
  const { purchaseBills, debitNotes } = books;
  const unclaimed = unclaimedBills(books);
  const counted = <Paper extends PurchaseBill | DebitNote>(paper: Paper, billId?: string): Paper =>
    unclaimed.has(billId) ? { ...paper, items: [{ name: "", qty: 1, rate: paper.total, gstRate: 0 }] } : paper;
  return {
    purchaseBills: purchaseBills.map((bill) => counted(bill, bill.id)),
    debitNotes: standingReturns(debitNotes, purchaseBills).map((note) => counted(note, note.billId)),
  };
}
