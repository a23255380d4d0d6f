import { round2 } from "@/base/money";
import { emptyPnl, finishPnl, pnlAdd, type PnlTotals, taxIndex } from "@/store/gst/profit";
import type { BusinessDocument } from "@/store/records/document";
import { countedNotes } from "@/store/sales/countedNotes";
import type { AnalyticsWindow } from "./windows";

export interface WindowTotals {
  revenue: number;
  expense: number;
  profit: number;
  bills: number;
}

/** One day of a window, or one month of twelve. */
export interface AnalyticsBucket extends WindowTotals {
  key: string;
  label: string;
}

export type TradedBooks = Pick<
  BusinessDocument,
  "sales" | "expenses" | "creditNotes" | "invoices" | "products" | "business"
>;

/** The books made ready for any number of windows. */
export function countedBooks(books: TradedBooks) {
  const { sales, expenses } = books;
  return { sales, expenses, notes: countedNotes(books), taxes: taxIndex(books) };
}

/** The profit and loss of some days, day by day or month by month. */
export function pnlBuckets(
  books: ReturnType<typeof countedBooks>,
  days: readonly string[],
  span: AnalyticsWindow,
): AnalyticsBucket[] {
  const byKey = new Map<string, PnlTotals>();
  const byDay = new Map<string, PnlTotals>();
  for (const day of days) {
    const key = span === "12m" ? day.slice(0, 7) : day;
    const totals = byKey.get(key) ?? emptyPnl();
    byKey.set(key, totals);
    byDay.set(day, totals);
  }

  function book<T extends { date: string }>(records: readonly T[], add: (totals: PnlTotals, record: T) => void) {
    for (const record of records) {
      const totals = byDay.get(record.date);
      if (totals) add(totals, record);
    }
  }
  book(books.sales, (totals, sale) => pnlAdd.sale(totals, sale, books.taxes));
  book(books.notes, (totals, note) => pnlAdd.note(totals, note));
  book(books.expenses, (totals, expense) => pnlAdd.expense(totals, expense));

  return [...byKey].map(([key, totals]) => {
    const { revenue, expense, profit, bills } = finishPnl(totals);
    return {
      key,
      label: span === "12m" ? key.slice(5) : String(Number(key.slice(8))),
      revenue,
      expense,
      profit,
      bills,
    };
  });
}

/** The figures of a whole window. Without revenue there is no margin. */
export function windowFigures(buckets: readonly WindowTotals[]) {
  const sum = (field: keyof WindowTotals) => round2(buckets.reduce((total, bucket) => total + bucket[field], 0));
  const [revenue, expense, profit, bills] = [sum("revenue"), sum("expense"), sum("profit"), sum("bills")];
  const margin = revenue > 0 ? Math.round((profit / revenue) * 100) || 0 : null;
  return { revenue, expense, profit, bills, margin, averageBill: bills > 0 ? Math.round(revenue / bills) : 0 };
}

export type WindowFigures = ReturnType<typeof windowFigures>;

/** The change in whole per cent; there is none against nothing or a loss. */
export function pctChange(current: number, previous: number): number | null {
  return previous > 0 ? Math.round(((current - previous) / previous) * 100) || 0 : null;
}
