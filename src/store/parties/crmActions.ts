import type { Slice } from "../slice";

export interface CrmActions {}

export const crmActions = (_: Slice): CrmActions => ({});
