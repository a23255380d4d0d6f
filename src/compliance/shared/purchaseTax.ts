import { gstinState, invoiceTotals, type InvoiceTotals } from "@/store/gst/gst";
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
