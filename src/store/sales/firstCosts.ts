import { differences, indexById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Product } from "../records/stock";
import type { Slice } from "../slice";
import { isStaffSession } from "../staff/staffLog";
import { backfillSaleCosts } from "./saleCosts";

/** What an item cost when that first became known; 0 while it is not. */
function firstCost({ cost = 0, costHistory = [] }: Product): number {
  const unknown = costHistory.findLastIndex((change) => !(change.cost > 0));
  return cost > 0 ? (costHistory[unknown + 1]?.cost ?? cost) : 0;
}

/**
 * Goods that were sold before anybody knew what they cost take their first cost, once that or their sale has come into the
 * books `before`. Later costs leave them alone. Staff see no costs, so an owner's device does this for them.
 */
export function costSoldGoods(
  { get, set }: Pick<Slice, "get" | "set">,
  before: Pick<BusinessDocument, "products" | "sales">,
): void {
  const { session, products, sales, creditNotes } = get();
  if (isStaffSession({ session })) return;
  const were = indexById(before.products);
  const isFirst = ({ id, cost = 0 }: Product) => cost > 0 && !(Number(were.get(id)?.cost) > 0);
  const isNews = differences(before.products, products).come.some(isFirst);
  const costs = new Map(products.map((product) => [product.id, firstCost(product)]));

  const isUncosted = ({ productId = "", cost }: { productId?: string; cost?: number }) =>
    cost === 0 && Boolean(costs.get(productId));
  const uncosted = (isNews ? sales : differences(before.sales, sales).come).filter((sale) =>
    sale.lines?.length ? sale.lines.some(isUncosted) : isUncosted(sale),
  );
  if (uncosted.length === 0) return;
  const ids = new Set(uncosted.map(({ id }) => id));
  const notes = creditNotes.filter(({ saleId = "" }) => ids.has(saleId));
  const made = new Set([...ids, ...notes.map(({ id }) => id)]);
  set(backfillSaleCosts({ products, sales, creditNotes }, made, (_, productId) => costs.get(productId)));
}
