import type { Slice } from "../slice";

export interface ExpenseActions {}

export const expenseActions = (_: Slice): ExpenseActions => ({});
