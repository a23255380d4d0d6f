import type { Slice } from "../slice";

export interface AgencyActions {}

export const agencyActions = (_: Slice): AgencyActions => ({});
