import type { Slice } from "../slice";

export interface BuyerActions {}

export const buyerActions = (_: Slice): BuyerActions => ({});
