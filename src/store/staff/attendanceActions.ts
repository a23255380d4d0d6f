import type { Slice } from "../slice";

export interface AttendanceActions {}

export const attendanceActions = (_: Slice): AttendanceActions => ({});
