import type { Slice } from "../slice";

export interface SupplierActions {}

export const supplierActions = (_: Slice): SupplierActions => ({});
