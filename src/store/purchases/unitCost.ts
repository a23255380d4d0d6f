import { lineTotals, showGstOnDocs } from "../gst/gst";
import type { PurchaseBill } from "../records/parties";
import type { InvoiceItem } from "../records/sales";
import type { Product } from "../records/stock";
import { countsToday, lineFactor, roundRate } from "../stock/units";

/**
 * What one unit of an item cost on a purchase bill, without its GST or with it; free goods make it cheaper. 0 when the
 * bill does not tell.
 */
export function billUnitCost(
  items: readonly InvoiceItem[],
  productId: string,
  gst: "without GST" | "with GST" = "without GST",
): number {
  let units = 0;
  let value = 0;
  for (const item of items) {
    if (item.productId !== productId || !(item.qty > 0)) continue;
    units += item.qty * lineFactor(item);
    if (!item.free) value += lineTotals(item)[gst === "with GST" ? "total" : "taxable"];
  }
  if (!(units > 0 && value > 0)) return 0;
  return roundRate(value / units);
}

/**
 * What one unit of an item cost by a purchase bill. A dealer who charges no GST cannot claim what he pays either: it is a
 * part of the cost.
 */
export const costOnBill = ({ items, gstStatus }: PurchaseBill, productId: string): number =>
  billUnitCost(items, productId, showGstOnDocs({ gstStatus }) ? "without GST" : "with GST");

/** The same for one unit of the item as it is counted today. */
export const costToday = (bill: PurchaseBill, item: Product): number =>
  costOnBill(bill, item.id) / countsToday(item, bill.items.find(({ productId }) => productId === item.id) ?? {});

/** The rate at which an item was last bought, as a supplier's bill has it: its GST comes on top. */
export const buyingRate = ({ cost = 0, costHistory = [] }: Product): number =>
  costHistory.findLast((change) => change.cost === cost)?.rate ?? cost;
