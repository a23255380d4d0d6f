import type { Slice } from "../slice";

export interface CreditNoteActions {}

export const creditNoteActions = (_: Slice): CreditNoteActions => ({});
