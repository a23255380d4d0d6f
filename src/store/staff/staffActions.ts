import type { Slice } from "../slice";

export interface StaffActions {}

export const staffActions = (_: Slice): StaffActions => ({});
