import type { Slice } from "../slice";

export interface LeaveActions {}

export const leaveActions = (_: Slice): LeaveActions => ({});
