import type { Slice } from "../slice";

export interface DealActions {}

export const dealActions = (_: Slice): DealActions => ({});
