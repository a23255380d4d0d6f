import type { Slice } from "../slice";

export interface ChequeActions {}

export const chequeActions = (_: Slice): ChequeActions => ({});
