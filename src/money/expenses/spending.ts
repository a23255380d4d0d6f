import { faultIn, numberOf, type Typed } from "@/base/figures";
import { byText, groupBy } from "@/base/lists";
import { round2, roundPaise } from "@/base/money";
import { dateFault } from "@/base/typed";
import { categoryKey } from "@/language/categoryKey";
import type { Expense } from "@/store/records/money";

/** Stored as they stand here, whatever language the screen speaks: filters and the profit go by these words. */
export const EXPENSE_CATEGORIES = [
  "Rent",
  "Salaries",
  "Stock",
  "Utilities",
  "Marketing",
  "Transport",
  "Maintenance",
  "Other",
] as const;

export type ExpenseCategory = (typeof EXPENSE_CATEGORIES)[number];

/** The categories with the keys of their names. */
export const CATEGORY_OPTIONS = EXPENSE_CATEGORIES.map((value) => ({ value, label: categoryKey(value) }));

/** What one category took of a month. */
interface CategoryTotal {
  category: string;
  total: number;
  /** Its bar beside that of the largest, from 4 to 100. */
  percent: number;
}

/** What some expenses come to. */
export const totalOf = (expenses: readonly Expense[]): number =>
  roundPaise(expenses.reduce((sum, { amount }) => sum + (Number(amount) || 0), 0));

/** The expenses of a month ("2026-03"), in their stored order. */
export const spentIn = (expenses: readonly Expense[], month: string): Expense[] =>
  expenses.filter(({ date }) => date?.startsWith(month));

/** The latest day first; within a day, the order stays. */
export const latestFirst = (expenses: readonly Expense[]): Expense[] =>
  expenses.toSorted((a, b) => byText(b.date ?? "", a.date ?? ""));

/** Where the money went, the largest category first. */
export function breakdown(expenses: readonly Expense[]): CategoryTotal[] {
  const totals = [...groupBy(expenses, ({ category }) => category)]
    .map(([category, spent]) => ({ category, total: totalOf(spent) }))
    .sort((a, b) => b.total - a.total);
  return totals.map(({ category, total }) => {
    const percent = Math.round((total / totals[0].total) * 100) || 0;
    return { category, total, percent: Math.max(4, percent) };
  });
}

/** A typed amount in rupees and paise. */
export const spentAmount = (amount: Typed): number => round2(numberOf(amount));

/** Why typed spending cannot be saved; empty when it can. An emptied date is no reason: it means today. */
export function spendingFault({ amount, date }: { amount: Typed; date: string }): string {
  return (
    faultIn(amount) || (spentAmount(amount) > 0 ? dateFault(date, { optional: true }) : "Enter an amount to save.")
  );
}
