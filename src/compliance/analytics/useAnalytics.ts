/*
 * Gathers the sales, expenses and books of the business into the figures for one time window and
 * for the window of equal span before it. The store's records and today's date feed a chain of
 * memos: the days come first, then the counted books, then the buckets and breakdowns built from
 * both.
 */
import { useMemo } from "react";
import { useToday } from "@/kit/useToday";
import { useT } from "@/language/useT";
import { isOldDebt } from "@/store/gst/profit";
import { useBiz } from "@/store/useBiz";
import { expenseBreakdown } from "../shared/amountsBy";
import { modeBreakdown, topProducts } from "./breakdowns";
import { countedBooks, pnlBuckets, windowFigures } from "./buckets";
import { type AnalyticsWindow, windowDays } from "./windows";

export type Analytics = ReturnType<typeof useAnalytics>;

/** All that the page shows of a window. Each part is worked out again only when what it rests on has changed. */
export function useAnalytics(span: AnalyticsWindow) {
  const sales = useBiz((state) => state.sales);
  const expenses = useBiz((state) => state.expenses);
  const creditNotes = useBiz((state) => state.creditNotes);
  const invoices = useBiz((state) => state.invoices);
  const products = useBiz((state) => state.products);
  const business = useBiz((state) => state.business);
  const today = useToday();
  const t = useT();

  // Memoised because both lists are new arrays on each call, and the memos below compare them by
  // identity.
  const { current: days, previous } = useMemo(() => windowDays(span, today), [span, today]);
  const books = useMemo(
    () => countedBooks({ sales, expenses, creditNotes, invoices, products, business }),
    [sales, expenses, creditNotes, invoices, products, business],
  );
  const buckets = useMemo(() => pnlBuckets(books, days, span), [books, days, span]);
  const before = useMemo(() => windowFigures(pnlBuckets(books, previous, span)), [books, previous, span]);
  // Modes and top products both rest on this list, so a sale that isOldDebt picks out counts in
  // neither.
  const sold = useMemo(() => datedIn(days, sales).filter((sale) => !isOldDebt(sale)), [days, sales]);
  const spent = useMemo(() => expenseBreakdown(datedIn(days, expenses), t), [days, expenses, t]);
  const modes = useMemo(() => modeBreakdown(sold), [sold]);
  const top = useMemo(() => topProducts(sold, products, books.taxes), [sold, products, books]);

  // Looks at the whole store, so it stays true when only the chosen window is empty.
  const hasRecords = sales.length + expenses.length > 0;
  return { hasRecords, days, buckets, now: windowFigures(buckets), before, spent, modes, top };
}

function datedIn<T extends { date: string }>(days: readonly string[], records: readonly T[]): T[] {
  const dates = new Set(days);
  return records.filter(({ date }) => dates.has(date));
}
