import type { Slice } from "../slice";

export interface SalaryActions {}

export const salaryActions = (_: Slice): SalaryActions => ({});
