import type { Slice } from "../slice";

export interface JewelleryActions {}

export const jewelleryActions = (_: Slice): JewelleryActions => ({});
