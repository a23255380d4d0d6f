import type { Slice } from "../slice";

export interface SaleActions {}

export const saleActions = (_: Slice): SaleActions => ({});
