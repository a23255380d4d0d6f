import { roundPaise } from "@/base/money";
import type { InvoiceItem } from "../records/sales";
import { lineFactor, roundQty } from "../stock/units";

/** What one unit of an item cost on a purchase bill; free goods make it cheaper. 0 when the bill does not tell. */
export function billUnitCost(items: readonly InvoiceItem[], productId: string): number {
  let units = 0;
  let value = 0;
  for (const item of items) {
    if (item.productId !== productId || !(item.qty > 0)) continue;
    units += item.qty * lineFactor(item);
    if (!item.free && item.rate > 0) value += item.qty * item.rate - (item.discount || 0);
  }
  if (!(units > 0 && value > 0)) return 0;
  const cost = value / units;
  // In whole paise, a box of 1,000 screws at ₹125 would be worth ₹130.
  return cost < 1 ? roundQty(cost, 4) : roundPaise(cost);
}
