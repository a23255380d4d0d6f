import type { Slice } from "../slice";

export interface GodownActions {}

export const godownActions = (_: Slice): GodownActions => ({});
