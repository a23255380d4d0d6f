import type { Slice } from "../slice";

export interface InvoiceActions {}

export const invoiceActions = (_: Slice): InvoiceActions => ({});
