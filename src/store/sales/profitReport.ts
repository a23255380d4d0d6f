import { daysInMonth } from "@/base/dates";
import { sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import { assetCharges } from "../assets/depreciation";
import { isOldDebt, noteNet } from "../gst/profit";
import { withoutCancelled } from "../jewellery/cancelled";
import { deriveSaleTotals } from "../jewellery/totals";
import type { BusinessDocument } from "../records/document";
import { countedNotes } from "./countedNotes";
import { pnl } from "./pnl";

export interface ReportPeriod {
  start: string;
  /** Dates are compared as texts, so every month ends at "-31". */
  end: string;
  label: string;
}

/** The period's last day that the calendar has: depreciation counts days. */
export function accountingEnd({ end }: ReportPeriod): string {
  const month = end.slice(0, 7);
  const monthEnd = `${month}-${daysInMonth(month)}`;
  return end > monthEnd ? monthEnd : end;
}

type ReportBooks = Pick<
  BusinessDocument,
  "sales" | "jewellerySales" | "expenses" | "invoices" | "creditNotes" | "assets" | "products" | "business"
>;

export type ProfitReport = ReturnType<typeof profitReport>;

/**
 * The profit and loss of a period, and the records behind it: the page, its CSV and every workbook show these figures.
 * Whatever rests on costs is `null` for who sees none.
 */
export function profitReport(all: ReportBooks, period: ReportPeriod, seesCosts: boolean) {
  const books = withoutCancelled(all);
  const within = (date: string) => date >= period.start && date <= period.end;
  const ofPeriod = <T extends { date: string }>(records: readonly T[]) => records.filter(({ date }) => within(date));
  const ifSeen = (amount: number) => (seesCosts ? round2(amount) : null);

  const { revenue: traded, cost, expense, stockBought, gst } = pnl(books, within);
  const notes = countedNotes(books, within);
  const jewellery = ofPeriod(books.jewellerySales).map((sale) => ({ sale, totals: deriveSaleTotals(sale) }));
  const assets = assetCharges(books.assets, period.start, accountingEnd(period));
  const revenue = round2(traded + sumOf(jewellery, ({ totals }) => totals.taxable));
  const beforeDepreciation = revenue - cost - expense;

  return {
    period,
    sales: ofPeriod(books.sales).filter((sale) => !isOldDebt(sale)),
    expenses: ofPeriod(books.expenses),
    invoices: ofPeriod(books.invoices),
    notes,
    jewellery,
    assets,
    revenue,
    /** Taken off the revenue already. */
    returns: round2(sumOf(notes, noteNet)),
    expense,
    gst: round2(gst + sumOf(jewellery, ({ totals }) => totals.tax)),
    stockBought,
    cost: ifSeen(cost),
    grossProfit: ifSeen(revenue - cost),
    beforeDepreciation: ifSeen(beforeDepreciation),
    netProfit: ifSeen(beforeDepreciation - assets.depreciation + assets.gain),
  };
}

/** What was billed, GST included, by the way it was paid. Cards and the bank are known only of jewellery bills. */
export function paymentModes({ sales, jewellery }: ProfitReport): { label: string; value: number }[] {
  const payments = jewellery.flatMap(({ sale }) => sale.payments ?? []);
  const paidBy = (mode: string) => payments.filter((payment) => payment.mode.toLowerCase() === mode);
  const billedBy = (mode: string) => [...sales.filter((sale) => sale.mode === mode), ...paidBy(mode)];
  const dues = jewellery.map(({ totals }) => ({ amount: totals.due }));
  const handedBack = jewellery.map(({ totals }) => ({ amount: -totals.change }));
  const always = {
    Cash: [...billedBy("cash"), ...handedBack],
    UPI: billedBy("upi"),
    Udhar: [...billedBy("credit"), ...dues],
  };
  const ifUsed = { Card: paidBy("card"), Bank: paidBy("bank") };
  return [...Object.entries(always), ...Object.entries(ifUsed).filter(([, paid]) => paid.length > 0)].map(
    ([label, paid]) => ({ label, value: round2(sumOf<{ amount: number }>(paid, ({ amount }) => amount)) }),
  );
}
