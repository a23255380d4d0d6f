import { addDays } from "@/base/dates";
import { groupBy, indexById, sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { batchesOnShelf } from "@/store/stock/inventory";
import { soldToday } from "@/store/stock/units";
import { topBy, whole } from "../figures";
import { activeGoods, earningLines, soldOn } from "../trade";

/** The items of some sales that brought the most, earned the most and left the least. */
export function bestItems(books: BusinessDocument, sales: readonly Sale[]) {
  const known = indexById(books.products);
  const lines = earningLines(sales, books, (id) => known.get(id)?.name);
  const today = lines.map((line) => soldToday(line, known.get(line.productId ?? "")));
  const groups = groupBy(today, ({ name }) => name.trim().toLowerCase());
  const rows = [...groups.values()].map((own) => ({ name: own[0].name, ...soldOn(own) }));
  const paidFor = rows.filter((row) => row.sales > 0);
  return {
    topBySales: topBy(rows, (row) => row.sales, 10),
    topByProfit: topBy(rows, (row) => row.profit, 5),
    lowestMargin: topBy(paidFor, (row) => -row.profit / row.sales, 5),
  };
}

const worth = ({ stock, cost }: Product) => Math.max(0, stock || 0) * (cost || 0);

/** What the stock is worth, and which of it is out, low, lying idle or about to expire. */
export function stockHealth({ products, sales }: BusinessDocument, today: string) {
  const goods = activeGoods(products);
  const inStock = goods.filter(({ stock }) => stock > 0);
  const out = goods.filter(({ stock }) => !(stock > 0));
  const sold = itemsSoldSince(sales, addDays(today, -59));
  const idle = inStock.filter(({ id }) => !sold.has(id));
  return {
    items: goods.length,
    valueAtCost: whole(sumOf(goods, worth)),
    outOfStock: out.slice(0, 15).map(({ name }) => name),
    outOfStockCount: out.length,
    low: inStock
      .filter(({ stock, lowAt }) => stock <= (lowAt ?? 0))
      .slice(0, 15)
      .map(({ name, stock, lowAt }) => ({ name, stock: round2(stock), lowAt })),
    notSoldIn60DaysButInStock: topBy(idle, worth, 10).map((item) => ({
      name: item.name,
      stock: round2(item.stock),
      valueAtCost: whole(worth(item)),
    })),
    expiringIn60Days: expiring(goods, today).slice(0, 10),
  };
}

function itemsSoldSince(sales: readonly Sale[], from: string): Set<string | undefined> {
  const recent = sales.filter(({ date }) => date >= from);
  return new Set(recent.flatMap(({ productId, lines }) => [productId, ...(lines ?? []).map((line) => line.productId)]));
}

function expiring(goods: readonly Product[], today: string) {
  const lastMonth = addDays(today, 60).slice(0, 7);
  return goods
    .filter(({ batchTrack }) => batchTrack)
    .flatMap((item) =>
      batchesOnShelf(item, today)
        .filter(({ qty, exp }) => qty > 0 && exp && exp <= lastMonth)
        .map(({ no, exp, qty }) => ({ name: item.name, batch: no, exp, qty: round2(qty) })),
    );
}
