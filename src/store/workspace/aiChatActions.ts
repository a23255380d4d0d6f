import type { Slice } from "../slice";

export interface AiChatActions {}

export const aiChatActions = (_: Slice): AiChatActions => ({});
