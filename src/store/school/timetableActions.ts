import type { Slice } from "../slice";

export interface TimetableActions {}

export const timetableActions = (_: Slice): TimetableActions => ({});
