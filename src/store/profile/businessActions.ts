import type { Slice } from "../slice";

export interface BusinessActions {}

export const businessActions = (_: Slice): BusinessActions => ({});
