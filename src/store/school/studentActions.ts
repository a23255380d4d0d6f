import type { Slice } from "../slice";

export interface StudentActions {}

export const studentActions = (_: Slice): StudentActions => ({});
