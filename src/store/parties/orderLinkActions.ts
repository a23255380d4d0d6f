import type { Slice } from "../slice";

export interface OrderLinkActions {}

export const orderLinkActions = (_: Slice): OrderLinkActions => ({});
