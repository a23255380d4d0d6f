import type { Slice } from "../slice";

export interface AssetActions {}

export const assetActions = (_: Slice): AssetActions => ({});
