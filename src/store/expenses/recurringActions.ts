import type { Slice } from "../slice";

export interface RecurringActions {}

export const recurringActions = (_: Slice): RecurringActions => ({});
