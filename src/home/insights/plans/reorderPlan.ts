import { addDays, todayISO } from "@/base/dates";
import { groupBy, indexById, sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import { inOneGo } from "@/base/steps";
import { buyingRate } from "@/store/purchases/unitCost";
import type { BusinessDocument } from "@/store/records/document";
import type { Product } from "@/store/records/stock";
import { countsToday, packOf } from "@/store/stock/units";
import { whole } from "../figures";
import { safeName } from "../noPhones";
import { activeGoods, findingPurchases, linesOf, pieceRate } from "../trade";

/** The pace is that of so many days, and an order is to last as long. */
const MONTH = 30;
const LISTED = 25;
/** Keeps sums such as 0.1 + 0.2 from costing a whole day or a whole pack. */
const DUST = 1e-9;

/** The whole days that a stock lasts when so much of it sold in the last 30. */
export const daysOfStock = (stock: number, sold: number): number | undefined =>
  sold > 0 ? Math.floor((stock * MONTH) / sold + DUST) : undefined;

/** The goods that are low or run out within some days, with how much to order and from whom. */
export const reorderPlan = (state: BusinessDocument, now = new Date(), days = 14) =>
  inOneGo(planningOrders(state, now, days));

/** From whom an item comes, at what rate, and what the order will cost. */
interface Purchase {
  supplier?: string;
  lastRate?: number;
  estCost?: number;
}

export type ReorderPlan = ReturnType<typeof reorderPlan>;

/** The same in steps. */
export function* planningOrders(state: BusinessDocument, now: Date, days: number) {
  const sold = yield* soldSince(state, addDays(todayISO(now), 1 - MONTH));
  const bought = yield* findingPurchases(state.purchaseBills);
  const suppliers = indexById(state.suppliers);

  const rows: (NonNullable<ReturnType<typeof shortage>> & Purchase)[] = [];
  for (const product of activeGoods(state.products)) {
    yield;
    const need = shortage(product, sold.get(product.id) ?? 0, days);
    if (!need) continue;
    const last = bought.get(product.id);
    const lastRate = last ? pieceRate(last.line, product) : buyingRate(product) || undefined;
    const supplier = suppliers.get(last?.bill.supplierId ?? "")?.name || product.supplier || undefined;
    rows.push({ ...need, supplier, lastRate, estCost: whole(need.suggestOrder * (lastRate ?? 0)) || undefined });
  }
  yield;
  rows.sort((a, b) => (a.daysLeft ?? 0) - (b.daysLeft ?? 0));

  const suppliersRows = groupBy(rows, (row) => row.supplier ?? "Supplier not known");
  // Without the phones in them, two names may be one.
  const byName = groupBy([...suppliersRows], ([name]) => safeName(name));
  const bySupplier = [...byName].map(([name, groups]) => {
    const own = groups.flatMap(([, each]) => each);
    return [name, { items: own.length, estCost: sumOf(own, (row) => row.estCost) }] as const;
  });
  return {
    withinDays: days,
    count: rows.length,
    items: rows.slice(0, LISTED),
    bySupplier: Object.fromEntries(bySupplier),
  };
}

function* soldSince(
  { sales, products }: Pick<BusinessDocument, "sales" | "products">,
  from: string,
): Generator<void, Map<string, number>> {
  const items = indexById(products);
  const sold = new Map<string, number>();
  for (const sale of sales) {
    if (!(sale.date >= from)) continue;
    for (const line of linesOf(sale)) {
      const { productId, qty } = line;
      if (!productId) continue;
      sold.set(productId, (sold.get(productId) ?? 0) + (qty || 0) * countsToday(items.get(productId), line));
    }
    yield;
  }
  return sold;
}

function shortage(product: Product, sold: number, days: number) {
  const stock = Math.max(0, product.stock || 0);
  const lowAt = product.lowAt || 0;
  const daysLeft = daysOfStock(stock, sold);
  const isLow = lowAt > 0 && stock <= lowAt;
  if (!isLow && (daysLeft === undefined || daysLeft >= days)) return undefined;

  const pack = packOf(product);
  const step = pack?.size ?? 1;
  const need = Math.max(sold - stock, isLow ? 2 * lowAt - stock : 0);
  return {
    item: product.name,
    stock: round2(stock),
    unit: product.unit,
    soldPerDay: round2(sold / MONTH),
    daysLeft,
    lowStockAt: lowAt || undefined,
    suggestOrder: Math.max(0, Math.ceil(need / step - DUST)) * step,
    packOf: pack && `${pack.unit} of ${pack.size}`,
  };
}
