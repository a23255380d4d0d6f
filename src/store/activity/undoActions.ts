import type { Slice } from "../slice";

export interface UndoActions {}

export const undoActions = (_: Slice): UndoActions => ({});
