/*
 * Describes one active item of the catalogue: its stock by place, its rates and margin, and its
 * sales over two spans of days. Sales pass from whole bills to the lines of this item, are
 * converted to the unit it is counted in today and are then summed. The sum for the last 30 days
 * also yields how long the stock will last. Facts that don't apply to the item stay undefined.
 */
import { addDays } from "@/base/dates";
import { sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import type { Godown, Product } from "@/store/records/stock";
import { batchesOnShelf } from "@/store/stock/inventory";
import { holdsStock } from "@/store/stock/stockMoves";
import { soldToday } from "@/store/stock/units";
import { findByName } from "../findByName";
import { daysOfStock } from "../plans/reorderPlan";
import { activeItems, earningLines, soldOn } from "../trade";
import { notFound } from "./notFound";

/** One item of the catalogue: its stock, its rates and how it sells. */
export function itemFacts(state: BusinessDocument, name: string, today: string) {
  const { hit: item, similar } = findByName(activeItems(state.products), name);
  if (!item) return notFound("item", name, similar);
  const { price, cost, pack, scheme } = item;
  const isGoods = holdsStock(item);
  // Bills without the item are dropped before their earnings are worked out; the second filter
  // then removes the other items of the bills that remain.
  const soldSince = (from: string) => {
    const sales = state.sales.filter((sale) => sale.date >= from && hasSold(sale, item));
    const lines = earningLines(sales, state).filter((line) => line.productId === item.id);
    return soldOn(lines.map((line) => soldToday(line, item)));
  };
  // Today counts as well, so going back 29 days covers 30.
  const lastMonth = soldSince(addDays(today, -29));

  // The margin is a share of the price, not of the cost: 12 less 9, over 12, is 25 %. A price of
  // zero has no margin, as it would be the divisor.
  return {
    found: true,
    item: item.name,
    category: item.category,
    unit: item.unit,
    pack: pack && `1 ${pack.unit} = ${pack.size}`,
    stock: isGoods ? round2(item.stock) : undefined,
    stockByGodown: byGodown(item, state.godowns),
    lowStockAt: item.lowAt || undefined,
    rates: { retail: price, wholesale: item.prices?.wholesale, distributor: item.prices?.distributor, mrp: item.mrp },
    cost,
    marginPctAtRetail: price > 0 ? round2(((price - (cost || 0)) / price) * 100) : undefined,
    gstPct: item.gstRate,
    scheme: scheme && `buy ${scheme.buy} get ${scheme.free} free`,
    slabs: item.slabs?.length ? item.slabs : undefined,
    soldLast30Days: lastMonth,
    soldLast90Days: soldSince(addDays(today, -89)),
    daysOfStockLeft: isGoods ? daysOfStock(item.stock, lastMonth.qty) : undefined,
    batches: item.batchTrack
      ? batchesOnShelf(item, today)
          .filter(({ qty }) => qty > 0)
          .map(({ no, exp, qty }) => ({ no, exp, qty }))
      : undefined,
    costHistory: item.costHistory?.slice(-6),
    stockMovesLast10: item.stockLog
      ?.slice(-10)
      .map(({ date, delta, reason, after }) => ({ date, change: delta, why: reason, after })),
  };
}

/**
 * A bill with lines is judged by them alone; its own `productId` counts only when there are none.
 */
const hasSold = ({ lines, productId }: Sale, { id }: Product) =>
  lines?.length ? lines.some((line) => line.productId === id) : productId === id;

/**
 * What the places don't hold is in "Main": 30 in stock with 10 and 5 elsewhere leaves 15. A place
 * whose godown no longer exists is shown by its id.
 */
function byGodown({ stock, stockAt }: Product, godowns: readonly Godown[]): Record<string, number> | undefined {
  const places = Object.entries(stockAt ?? {}).filter(([, qty]) => qty);
  if (places.length === 0) return undefined;
  const nameOf = (id: string) => godowns.find((godown) => godown.id === id)?.name ?? id;
  return {
    Main: round2(stock - sumOf(places, ([, qty]) => qty)),
    ...Object.fromEntries(places.map(([id, qty]) => [nameOf(id), round2(qty)])),
  };
}
