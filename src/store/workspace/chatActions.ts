import type { Slice } from "../slice";

export interface ChatActions {}

export const chatActions = (_: Slice): ChatActions => ({});
