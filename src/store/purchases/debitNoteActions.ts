import type { Slice } from "../slice";

export interface DebitNoteActions {}

export const debitNoteActions = (_: Slice): DebitNoteActions => ({});
