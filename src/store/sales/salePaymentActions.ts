import type { Slice } from "../slice";

export interface SalePaymentActions {}

export const salePaymentActions = (_: Slice): SalePaymentActions => ({});
