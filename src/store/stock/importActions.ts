import type { Slice } from "../slice";

export interface ImportActions {}

export const importActions = (_: Slice): ImportActions => ({});
