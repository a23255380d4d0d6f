import { asTaxed, inclusiveTax, type TaxIndex } from "../gst/profit";
import type { Sale } from "../records/sales";

/** What each line of a sale brought in: without its GST, and less the discount of its invoice. */
export function lineNets(sale: Sale, index: TaxIndex): number[] {
  const { lines = [], madeWith = "" } = asTaxed(sale, index);
  // An invoice that came later changes nothing of what was paid at the counter.
  const { items = [] } = index.get(madeWith) ?? {};
  return lines.map(({ qty, price, gst = 0, billed }, at) => {
    const value = qty * price || 0;
    const { discount = 0 } = billed ?? items[at] ?? {};
    return value - inclusiveTax(value, gst) - Math.min(discount, value);
  });
}
