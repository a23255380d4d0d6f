import { addDays } from "@/base/dates";
import { round2 } from "@/base/money";
import { onDates } from "@/base/onDates";
import { emptyPnl, finishPnl, isOldDebt, pnlAdd, type PnlTotals, taxIndex } from "@/store/gst/profit";
import { saleBalance, saleWorth } from "@/store/parties/dues";
import type { BusinessDocument } from "@/store/records/document";
import type { Sale } from "@/store/records/sales";
import { countedNotes } from "@/store/sales/countedNotes";

export type Totals = Pick<PnlTotals, "revenue" | "cost" | "expense" | "profit" | "bills">;
export type DayTotals = Totals & { date: string };

type Traded = Pick<BusinessDocument, "sales" | "expenses" | "creditNotes" | "invoices" | "products" | "business">;

/** The profit and loss of each of these dates, in their order. */
function buildDays(books: Traded, dates: readonly string[]): DayTotals[] {
  const { sales, expenses } = books;
  const taxes = taxIndex(books);
  const days = new Map(dates.map((date) => [date, emptyPnl()]));
  const isWanted = (date: string) => days.has(date);
  for (const sale of onDates(sales, isWanted)) pnlAdd.sale(days.get(sale.date)!, sale, taxes);
  for (const note of countedNotes(books, isWanted)) pnlAdd.note(days.get(note.date)!, note);
  for (const expense of onDates(expenses, isWanted)) pnlAdd.expense(days.get(expense.date)!, expense);
  return dates.map((date) => ({ date, ...finishPnl(days.get(date)!) }));
}

/** By how many per cent a figure has changed; null when there is nothing to compare, or nothing to tell. */
export function deltaPct(current: number, previous?: number): number | null {
  if (!previous || previous < 0) return null;
  return Math.round(((current - previous) * 100) / previous) || null;
}

function sumOf(days: readonly Totals[]): Totals {
  const sum = (field: keyof Totals) => round2(days.reduce((total, day) => total + day[field], 0));
  return {
    revenue: sum("revenue"),
    cost: sum("cost"),
    expense: sum("expense"),
    profit: sum("profit"),
    bills: sum("bills"),
  };
}

/** How much of what these bills are worth has come in. Goods that came back are not money received. */
function collectionsOf(sales: readonly Sale[]) {
  let [received, credit] = [0, 0];
  for (const sale of sales) {
    if (isOldDebt(sale)) continue;
    const balance = saleBalance(sale);
    credit += balance;
    received += Math.max(0, saleWorth(sale) - balance);
  }
  const percent = received > 0 ? Math.round((received * 100) / (received + credit)) : 0;
  return { received: round2(received), credit: round2(credit), percent };
}

export type Week = ReturnType<typeof weekOf>;

/** The seven days that end today, beside the seven before them. */
export function weekOf(books: Traded, today: string) {
  const { sales } = books;
  const dates = Array.from({ length: 14 }, (_, place) => addDays(today, place - 13));
  const fortnight = buildDays(books, dates);
  const days = fortnight.slice(7);
  return {
    days,
    totals: sumOf(days),
    before: sumOf(fortnight.slice(0, 7)),
    billsToday: days[6].bills,
    collections: collectionsOf(onDates(sales, (date) => dates.includes(date, 7))),
  };
}
