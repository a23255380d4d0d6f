import type { Slice } from "../slice";

export interface PartyPaymentActions {}

export const partyPaymentActions = (_: Slice): PartyPaymentActions => ({});
