import { gstinState, invoiceTotals, type InvoiceTotals } from "@/store/gst/gst";
import type { Asset } from "@/store/records/money";
import type { PurchaseBill } from "@/store/records/parties";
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

/** The purchase bills with the tax that is claimed back. On an asset for which none is, say a car, it is a part of the price. */
export function claimedBills(bills: readonly PurchaseBill[], assets: readonly Asset[]): PurchaseBill[] {
  const unclaimed = new Set(assets.flatMap((asset) => (asset.itcClaimed === false && asset.purchaseBillId) || []));
  const untaxed = ({ total, items: [item] }: PurchaseBill) => [{ ...item, rate: total, gstRate: 0 }];
  return bills.map((bill) => (unclaimed.has(bill.id) ? { ...bill, items: untaxed(bill) } : bill));
}
