/*
 * Answers what happened between two dates: sales and collections, expenses, or entries of the
 * activity log. Each lookup filters its records by the period, totals what is left and adds a
 * short list of the largest or latest, so an answer stays small however long the period is. Sums
 * are mostly kept exact until the answer is built. The period is taken as it comes and repeated in
 * the answer, so its dates must already be valid and in order.
 */
import { daysBetween } from "@/base/dates";
import { byText, groupBy, indexById, sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import { isOldDebt, isStockExpense } from "@/store/gst/profit";
import { paidAmt } from "@/store/parties/dues";
import type { AuditEntry } from "@/store/records/activity";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { countsToday } from "@/store/stock/units";
import { activityRow, dayOf, hasFailed, latestEntries } from "../activity";
import { countsBy, rupeesBy, topBy, whole } from "../figures";
import { plainName } from "../findByName";
import { safeNote } from "../noPhones";
import { byBuyer, compactPnl } from "../trade";

/** Two dates, both of which count. */
export interface Period {
  from: string;
  to: string;
}

const LISTED = 10;
const MOST_DAYS = 62;

/**
 * Dates are compared as text, which works because YYYY-MM-DD sorts like the calendar. If `from`
 * were later than `to`, nothing would match.
 */
const isIn = ({ from, to }: Period, date: string) => date >= from && date <= to;
const amountOf = (records: readonly { amount: number }[]) => sumOf(records, (record) => record.amount);

/** What was sold, earned and collected in a period. */
export function salesBetween(state: BusinessDocument, period: Period) {
  const sales = state.sales.filter((sale) => isIn(period, sale.date) && !isOldDebt(sale));
  // Goes through the sales of all dates, since a payment in this period may belong to a much older
  // bill.
  const collected = sumOf(state.sales, ({ payments }) =>
    sumOf(payments ?? [], (payment) => (isIn(period, payment.date) ? paidAmt(payment) : 0)),
  );
  // The added 1 counts both ends: 31 May to 31 July are 61 days apart but cover 62.
  const isShort = daysBetween(period.from, period.to) + 1 <= MOST_DAYS;
  const buyers = byBuyer(sales, state.contacts).map(({ name, own }) => ({
    name,
    sales: amountOf(own),
    bills: own.length,
  }));

  return {
    ...period,
    ...compactPnl(state, (date) => isIn(period, date)),
    givenOnCredit: whole(amountOf(sales.filter(({ mode }) => mode === "credit"))),
    collectedAgainstUdhar: whole(collected),
    byPayMode: rupeesBy(sales, ({ mode }) => mode),
    byDay: isShort ? series(sales, ({ date }) => date) : undefined,
    byMonth: isShort ? undefined : series(sales, ({ date }) => date.slice(0, 7)),
    topItems: best(itemsOf(sales, state.products)).map((item) => ({ ...item, qty: round2(item.qty) })),
    topParties: best(buyers),
    profitNote: state.invoices.length === 0 ? "No GST invoices: profit is sale amount minus cost." : undefined,
  };
}

/**
 * Ranks by the exact sums and rounds afterwards, so that rounding can't create ties.
 */
const best = <T extends { sales: number }>(rows: T[]): T[] =>
  topBy(rows, (row) => row.sales, LISTED).map((row) => ({ ...row, sales: whole(row.sales) }));

/**
 * Sorted because an object keeps such keys in the order they were added, and the answer should
 * read from the earliest on. Days or months without a sale are left out.
 */
function series(sales: readonly Sale[], keyOf: (sale: Sale) => string): Record<string, number> {
  const groups = [...groupBy(sales, keyOf)].sort(([a], [b]) => byText(a, b));
  return Object.fromEntries(groups.map(([key, own]) => [key, whole(amountOf(own))]));
}

/** Summed by the name as it is written, and only then by the item: years have several hundred thousand lines. */
function itemsOf(sales: readonly Sale[], products: readonly Product[]) {
  // Just the products with `recounts` are indexed; for the lines of others `countsToday` gets
  // undefined.
  const recounted = indexById(products.filter(({ recounts }) => recounts));
  const written = new Map<string, { name: string; qty: number; sales: number }>();
  for (const { lines } of sales)
    for (const line of lines ?? []) {
      const { name, qty, price } = line;
      let item = written.get(name);
      if (!item) written.set(name, (item = { name, qty: 0, sales: 0 }));
      // The quantity is converted to today's unit, but the money below uses the line's own
      // quantity and price, which belong together.
      item.qty += (qty || 0) * countsToday(recounted.get(line.productId ?? ""), line);
      // A missing quantity or price gives NaN, which would spoil the whole sum; it counts as 0.
      item.sales += qty * price || 0;
    }
  // "Soap" with 12 and "SOAP" with 8 become one row of 20 under the spelling met first. Small
  // letters are made once for each spelling here, not for each line.
  return [...groupBy([...written.values()], ({ name }) => name.toLowerCase()).values()].map((same) => ({
    name: same[0].name,
    qty: sumOf(same, ({ qty }) => qty),
    sales: sumOf(same, (item) => item.sales),
  }));
}

/** What was spent in a period. Stock that was bought is no expense. */
export function expensesBetween(state: BusinessDocument, period: Period) {
  const all = state.expenses.filter(({ date }) => isIn(period, date));
  // Purchases of stock are split off here and reported under a key of their own, so they never
  // enter the total.
  const spent = all.filter((expense) => !isStockExpense(expense));
  return {
    ...period,
    total: whole(amountOf(spent)),
    byCategory: rupeesBy(spent, ({ category }) => category || "Other"),
    largest: topBy(spent, ({ amount }) => amount, LISTED).map(({ date, category, amount, note }) => ({
      date,
      category,
      amount: whole(amount),
      note: safeNote(note),
    })),
    stockBought_notAnExpense: whole(amountOf(all.filter(isStockExpense))) || undefined,
  };
}

/** Who did what in a period. */
export function activityBetween({ auditLogs }: BusinessDocument, period: Period, search: string) {
  const wanted = plainName(search);
  // The fields are joined before the search, so its words may run from one field into the next. An
  // empty search is contained in any text and keeps all entries.
  const isWanted = ({ actorName, module, action, entityType, summary }: AuditEntry) =>
    plainName([actorName, module, action, entityType, summary].join(" ")).includes(wanted);
  const entries = latestEntries(auditLogs.filter((entry) => isIn(period, dayOf(entry)) && isWanted(entry)));
  return {
    ...period,
    search: wanted || undefined,
    total: entries.length,
    byPerson: countsBy(entries, (entry) => entry.actorName),
    byScreen: countsBy(entries, (entry) => entry.module),
    failed: entries.filter(hasFailed).length || undefined,
    latest60: entries.slice(0, 60).map(logRow),
  };
}

function logRow(entry: AuditEntry) {
  const { at, by, what } = activityRow(entry);
  // For an entry that didn't fail this is false, and spreading false adds no keys.
  const failure = hasFailed(entry) && { outcome: entry.outcome, why: safeNote(entry.failureReason) };
  return { at, by, role: entry.actorType, screen: entry.module, what, ...failure, reason: safeNote(entry.reason) };
}
