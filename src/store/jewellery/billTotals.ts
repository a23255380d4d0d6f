import { oncePer } from "@/base/remembered";
import type { JewellerySale } from "../records/jewellery";
import { deriveSaleTotals } from "./totals";

/** What a bill comes to, worked out once: a bill that changes is another record. */
export const billTotals = oncePer((bill: JewellerySale) => {
  const { invoiceTotal, netWt, due } = deriveSaleTotals(bill);
  return { invoiceTotal, netWt, due };
});
