import type { Slice } from "../slice";

export interface SchoolActions {}

export const schoolActions = (_: Slice): SchoolActions => ({});
