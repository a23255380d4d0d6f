import { sumOf } from "@/base/lists";
import type { Sale } from "@/store/records/sales";
import type { StockMove } from "@/store/records/stock";

const SHOWN = 5;

interface RecentSale {
  saleId: string;
  date: string;
  qty: number;
  amount: number;
  customer: string;
}

/** The last few sales of an item; the list of sales has the newest first. */
export function recentSales(sales: readonly Sale[], productId: string): RecentSale[] {
  const found: RecentSale[] = [];
  for (const sale of sales) {
    const sold = soldOf(sale, productId);
    if (sold) found.push({ saleId: sale.id, date: sale.date, customer: sale.customer || "Walk-in", ...sold });
    if (found.length === SHOWN) break;
  }
  return found;
}

function soldOf(sale: Sale, productId: string): { qty: number; amount: number } | undefined {
  if (!sale.lines?.length) {
    return sale.productId === productId ? { qty: sale.qty ?? 0, amount: sale.amount } : undefined;
  }
  // A bill may have it twice, by the box and by the piece.
  const lines = sale.lines.filter((line) => line.productId === productId);
  if (lines.length === 0) return undefined;
  return { qty: sumOf(lines, ({ qty }) => qty), amount: sumOf(lines, ({ qty, price }) => qty * price) };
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
