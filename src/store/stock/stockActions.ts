import type { Slice } from "../slice";

export interface StockActions {}

export const stockActions = (_: Slice): StockActions => ({});
