import type { Slice } from "../slice";

export interface SalesOrderActions {}

export const salesOrderActions = (_: Slice): SalesOrderActions => ({});
