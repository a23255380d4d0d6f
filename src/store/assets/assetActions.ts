import type { New } from "../collection";
import type { Asset } from "../records/money";
import type { Slice } from "../slice";

export interface AssetActions {
  /** Adds an asset in use and returns its id. */
  addAsset(asset: New<Asset, "status">): string;
  /** Changes an asset. A field given as undefined is removed. */
  updateAsset(id: string, patch: Partial<Asset>): void;
  /** Records that an asset was sold or scrapped. */
  disposeAsset(id: string, status: "sold" | "scrapped", date: string, saleAmount: number): void;
  /** Puts a sold or scrapped asset back in use. */
  reviveAsset(id: string): void;
  deleteAsset(id: string): void;
}

export const assetActions = (_: Slice): AssetActions => ({}) as AssetActions;
