import { roundPaise } from "@/base/money";
import { type Fields, type JournalOp, isFields } from "./journalOps";

/** Ids of the sales that staff entered. Staff do not see costs, so these sales have none. */
export function staffMadeSaleIds(entries: { ops: JournalOp[]; by?: string }[]): Set<string> {
  const ids = new Set<string>();
  for (const { ops, by } of entries)
    if (by && by !== "owner")
      for (const op of ops) if (op.k === "sales" && op.id && op.v !== undefined && !op.d && !op.f) ids.add(op.id);
  return ids;
}

/** On the owner's device, gives sales that staff entered the cost of the products sold, so that profit comes out right. */
export function backfillSaleCosts<T extends object>(document: T, ids: Set<string>): T {
  const { sales, products } = document as Fields;
  if (ids.size === 0 || !Array.isArray(sales)) return document;
  const costs = new Map<unknown, number>();
  if (Array.isArray(products))
    for (const product of products)
      if (isFields(product) && typeof product.cost === "number") costs.set(product.id, product.cost);

  let changed = false;
  const filled = sales.map((sale: unknown) => {
    if (!isFields(sale) || !ids.has(String(sale.id)) || sale.cost === undefined || Number(sale.cost) !== 0) return sale;
    const costed = withCost(sale, costs);
    changed ||= costed !== sale;
    return costed;
  });
  return changed ? { ...document, sales: filled } : document;
}

function withCost(sale: Fields, costs: Map<unknown, number>): Fields {
  if (!Array.isArray(sale.lines) || sale.lines.length === 0) {
    const cost = costs.get(sale.productId);
    return cost ? { ...sale, cost: roundPaise(cost * Number(sale.qty ?? 1)) } : sale;
  }
  const lines = sale.lines as Fields[];
  if (lines.some((line) => Number(line.cost) !== 0)) return sale;
  const costed = lines.map((line) => {
    const cost = typeof line.productId === "string" ? costs.get(line.productId) : 0;
    return cost ? { ...line, cost } : line;
  });
  const total = costed.reduce(
    (sum, line) => sum + Number(line.qty ?? 0) * Number(line.cost ?? 0) * Number(line.packSize ?? 1),
    0,
  );
  return total === 0 ? sale : { ...sale, lines: costed, cost: roundPaise(total) };
}
