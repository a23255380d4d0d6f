import type { Slice } from "../slice";

export interface PurchaseActions {}

export const purchaseActions = (_: Slice): PurchaseActions => ({});
