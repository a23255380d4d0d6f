import { counted } from "@/base/counted";
import { inr } from "@/base/money";
import type { useT } from "@/language/useT";
import { isStockExpense } from "@/store/gst/profit";
import type { ProfitReport } from "@/store/sales/profitReport";

export type Translate = ReturnType<typeof useT>;

export interface PnlLine {
  name: string;
  amount: string;
  /** A result stands out; an aside is no part of the sum. */
  kind?: "result" | "aside" | "pos" | "neg";
}

/** An amount on the screen; a dash for one that this user does not see. */
export const amountShown = (amount: number | null) => (amount === null ? "—" : inr(amount));

/** The colour of a profit or a loss. */
export const profitTone = (amount: number | null) => (amount === null ? undefined : amount < 0 ? "neg" : "pos");

/** An amount to take off; one to add where that is below zero, as the cost of goods is when more came back than was sold. */
const less = (amount: number | null) => (amount === null ? "—" : `${amount < 0 ? "+" : "−"} ${inr(Math.abs(amount))}`);

/** The share of the revenue that is left as profit. */
export function profitMargin({ netProfit, revenue }: ProfitReport): string {
  return netProfit !== null && revenue > 0 ? `${((netProfit / revenue) * 100).toFixed(1)}%` : "—";
}

/** The lines of the statement that lead to the net profit. */
export function statementLines(report: ProfitReport, t: Translate): PnlLine[] {
  const { returns, gst, stockBought, assets } = report;
  const sales = counted(report.sales.length + report.jewellery.length, "sale");
  const spent = report.expenses.filter((expense) => !isStockExpense(expense)).length;
  const lines: PnlLine[] = [];
  const add = (name: string, amount: string, kind?: PnlLine["kind"]) => lines.push({ name, amount, kind });

  if (returns > 0) add(`Sales returns (${counted(report.notes.length, "credit note")})`, less(returns), "aside");
  add(`Total revenue (${sales}${returns > 0 ? ", after returns" : ""})`, inr(report.revenue), "result");
  add("Less: stock cost", less(report.cost));
  add("Gross profit", amountShown(report.grossProfit), "result");
  add(`Less: expenses (${spent})`, less(report.expense));
  if (assets.any) {
    const { depreciation, gain } = assets;
    add(t("as_rep_before"), amountShown(report.beforeDepreciation), "result");
    add(t("as_rep_dep"), less(depreciation));
    if (gain) add(t("as_rep_gain"), less(-gain), profitTone(gain));
  }
  if (gst) add("GST collected (not revenue, goes to the government)", inr(gst), "aside");
  if (stockBought > 0)
    add("Stock bought via Expenses (counted as cost when sold, not here)", inr(stockBought), "aside");
  return lines;
}
