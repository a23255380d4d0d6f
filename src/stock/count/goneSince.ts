import { clockTime, todayISO } from "@/base/dates";
import { sumOf } from "@/base/lists";
import type { Product } from "@/store/records/stock";
import { onlyIn } from "@/store/stock/crossedUnits";
import { precisionOf, roundQty } from "@/store/stock/units";

/** An item as it was when it was counted, and when that was. */
export type Seen = Product & { at: string };

/** An item as it is now, to note with its count. */
export const seenNow = (item: Product): Seen => ({ ...item, at: `${todayISO()} ${clockTime()}` });

/** How much of an item has gone out since it was counted, less what came in. */
export function goneSince(seen: Seen | undefined, item: Product): number {
  // A count in another unit tells nothing any more.
  if (!seen || item.recounts?.length !== seen.recounts?.length) return 0;
  // Another device may tell only now what it had moved before.
  const late = onlyIn(item.stockLog, seen.stockLog).filter(({ date, time }) => `${date} ${time}` < seen.at);
  return roundQty(seen.stock + sumOf(late, ({ delta }) => delta) - item.stock, precisionOf(item));
}
