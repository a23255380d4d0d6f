import { fmtDate } from "@/base/dates";
import type { Typed } from "@/base/figures";
import type { RecurDueInfo } from "@/base/recurring";
import type { RecurringBill } from "@/store/records/money";
import { type ExpenseCategory, spentAmount } from "./spending";

/** A recurring bill as it is typed. */
interface RecurringDraft {
  label: string;
  amount: Typed;
  category: ExpenseCategory;
  freq: RecurringBill["freq"];
  dayOfMonth: string;
  weekday: string;
  leadDays: string;
}

export const FIRST_DRAFT: RecurringDraft = {
  label: "",
  amount: undefined,
  category: "Rent",
  freq: "monthly",
  dayOfMonth: "5",
  weekday: "1",
  leadDays: "3",
};

/** The bill to save; nothing while its name or amount is missing. Its day is one that every month has. */
export function recurringOf(draft: RecurringDraft) {
  const [label, amount] = [draft.label.trim(), spentAmount(draft.amount)];
  if (!label || amount <= 0) return undefined;
  return {
    label,
    amount,
    category: draft.category,
    freq: draft.freq,
    dayOfMonth: Math.min(Number(draft.dayOfMonth) || 1, 28),
    weekday: Number(draft.weekday),
    leadDays: Number(draft.leadDays),
  };
}

/** Where a bill stands, in words. */
export function dueLine({ state, dueDate, daysLeft }: RecurDueInfo): string {
  if (state === "paid") return "Paid for this period";
  if (state === "overdue") return `Overdue since ${fmtDate(dueDate)}`;
  if (state === "upcoming") return `Next: ${fmtDate(dueDate)}`;
  return daysLeft === 0 ? "Due today" : `Due in ${daysLeft}d · ${fmtDate(dueDate)}`;
}
