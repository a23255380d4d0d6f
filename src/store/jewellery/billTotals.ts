import type { JewellerySale } from "../records/jewellery";
import { deriveSaleTotals } from "./totals";

const known = new WeakMap<JewellerySale, { invoiceTotal: number; netWt: number; due: number }>();

/** What a bill comes to, worked out once: a bill that changes is another record. */
export function billTotals(bill: JewellerySale) {
  if (!known.has(bill)) {
    const { invoiceTotal, netWt, due } = deriveSaleTotals(bill);
    known.set(bill, { invoiceTotal, netWt, due });
  }
  return known.get(bill)!;
}
