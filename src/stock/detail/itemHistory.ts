import { sumOf } from "@/base/lists";
import type { Sale } from "@/store/records/sales";
import type { Product, StockMove } from "@/store/records/stock";
import { countsToday } from "@/store/stock/units";

const SHOWN = 5;

interface RecentSale {
  saleId: string;
  date: string;
  qty: number;
  amount: number;
  customer: string;
}

/** The last few sales of an item; the list of sales has the newest first. */
export function recentSales(sales: readonly Sale[], item: Product): RecentSale[] {
  const found: RecentSale[] = [];
  for (const sale of sales) {
    const sold = soldOf(sale, item);
    if (sold) found.push({ saleId: sale.id, date: sale.date, customer: sale.customer || "Walk-in", ...sold });
    if (found.length === SHOWN) break;
  }
  return found;
}

function soldOf(sale: Sale, item: Product): { qty: number; amount: number } | undefined {
  if (!sale.lines?.length) {
    const { productId, qty = 0, amount } = sale;
    return productId === item.id ? { qty: qty * countsToday(item, {}), amount } : undefined;
  }
  // A bill may have it twice, by the box and by the piece.
  const lines = sale.lines.filter((line) => line.productId === item.id);
  if (lines.length === 0) return undefined;
  return {
    qty: sumOf(lines, (line) => line.qty * countsToday(item, line)),
    amount: sumOf(lines, ({ qty, price }) => qty * price),
  };
}

const REASONS: Readonly<Partial<Record<string, string>>> = {
  sale: "dt_sold",
  purchase: "dt_stock_in",
  adjust: "dt_correction",
  return: "dt_returned",
  opening: "dt_opening",
  wastage: "dt_wastage",
};

/** The dictionary's key for why stock moved; a move without a quantity went from one godown to another. */
export const moveLabel = ({ delta, reason }: StockMove): string =>
  delta === 0 ? "Godown transfer" : (REASONS[reason] ?? reason);
