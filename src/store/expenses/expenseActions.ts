import { uid } from "@/base/ids";
import { dropById } from "@/base/lists";
import type { New } from "../recordList";
import type { Expense } from "../records/money";
import type { Slice } from "../slice";

export interface ExpenseActions {
  /** Books an expense; returns its id. */
  addExpense(expense: New<Expense>): string;
  deleteExpense(id: string): void;
}

export const expenseActions = ({ get, set, scheduleSave }: Slice): ExpenseActions => {
  const log = (verb: "create" | "delete", entityId: string, summary: string) =>
    get().addAuditLog({ action: `expense.${verb}`, module: "finance", entityType: "expense", entityId, summary });

  return {
    addExpense(fields) {
      const expense: Expense = { ...fields, id: uid("exp") };
      set((state) => ({ expenses: [expense, ...state.expenses] }));
      const note = expense.note ? ` (${expense.note})` : "";
      log("create", expense.id, `Recorded expense of ₹${expense.amount} for "${expense.category}"${note}`);
      scheduleSave();
      return expense.id;
    },

    deleteExpense(id) {
      const gone = get().expenses.find((expense) => expense.id === id);
      set((state) => ({ expenses: dropById(state.expenses, id) }));
      if (gone) log("delete", id, `Deleted expense #${id.slice(-6)} of ₹${gone.amount} (${gone.category})`);
      scheduleSave();
    },
  };
};
