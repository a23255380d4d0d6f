import type { Slice } from "../slice";

export interface SessionActions {}

export const sessionActions = (_: Slice): SessionActions => ({});
