import { groupBy } from "@/base/lists";
import { round2 } from "@/base/money";
import { categoryKey } from "@/language/categoryKey";
import type { TextKey } from "@/language/texts";
import type { Expense } from "@/store/records/money";

/** Amounts added up under their labels, in the order in which these first come. */
export function amountsBy<T extends { amount: number }>(records: readonly T[], labelOf: (record: T) => string) {
  return [...groupBy(records, labelOf)].map(([label, group]) => ({
    label,
    value: round2(group.reduce((sum, { amount }) => sum + (amount || 0), 0)),
  }));
}

/** The six kinds of expense that took most, stock bought included. The others stay as one, or the total would be short. */
export function expenseBreakdown(expenses: readonly Expense[], t: (key: TextKey) => string) {
  const kinds = amountsBy(expenses, ({ category }) => t(categoryKey(category || "Other"))).sort(
    (a, b) => b.value - a.value,
  );
  const rest = round2(kinds.splice(6).reduce((sum, { value }) => sum + value, 0));
  return rest > 0 ? [...kinds, { label: "Everything else", value: rest, color: "var(--line-2)" }] : kinds;
}
