import type { Slice } from "../slice";

export interface ActivityActions {}

export const activityActions = (_: Slice): ActivityActions => ({});
