import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropById, patchById } from "@/base/lists";
import type { New } from "../recordList";
import type { Expense, RecurringBill } from "../records/money";
import type { Slice } from "../slice";

export interface RecurringActions {
  /** Notes a payment that comes again and again, such as rent. */
  addRecurring(bill: New<RecurringBill, "paidPeriods" | "active" | "createdDate">): void;
  updateRecurring(id: string, patch: Partial<RecurringBill>): void;
  deleteRecurring(id: string): void;
  /** Books the expense of one period; a period is paid once. */
  payRecurring(id: string, periodKey: string, periodLabel: string): void;
}

export const recurringActions = ({ get, set, scheduleSave }: Slice): RecurringActions => ({
  addRecurring(fields) {
    const bill: RecurringBill = {
      ...fields,
      id: uid("rec"),
      paidPeriods: [],
      active: true,
      createdDate: todayISO(),
    };
    set((state) => ({ recurring: [...state.recurring, bill] }));
    scheduleSave();
  },

  updateRecurring(id, patch) {
    set((state) => ({ recurring: patchById(state.recurring, id, patch) }));
    scheduleSave();
  },

  deleteRecurring(id) {
    set((state) => ({ recurring: dropById(state.recurring, id) }));
    scheduleSave();
  },

  payRecurring(id, periodKey, periodLabel) {
    const bill = get().recurring.find((candidate) => candidate.id === id);
    const paidPeriods = bill?.paidPeriods ?? [];
    if (!bill || paidPeriods.includes(periodKey)) return;
    const expense: Expense = {
      // Two devices may pay a period before they hear of each other.
      id: `exp_${id}_${periodKey}`,
      date: todayISO(),
      category: bill.category,
      amount: bill.amount,
      note: `${bill.label} (${periodLabel})`,
    };
    set((state) => ({
      recurring: patchById(state.recurring, id, { paidPeriods: [...paidPeriods, periodKey] }),
      expenses: [expense, ...dropById(state.expenses, expense.id)],
    }));
    scheduleSave();
  },
});
