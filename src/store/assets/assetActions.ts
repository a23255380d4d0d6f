import { uid } from "@/base/ids";
import { changeById, dropById } from "@/base/lists";
import { computeAuditDiff } from "../activity/redaction";
import type { AuditDiff } from "../records/activity";
import type { New } from "../recordList";
import type { Asset } from "../records/money";
import type { Slice } from "../slice";

export interface AssetActions {
  /** Adds an asset in use and returns its id. A field given as undefined is left out. */
  addAsset(asset: New<Asset, "status">): string;
  /** Changes an asset. A field given as undefined is removed. */
  updateAsset(id: string, patch: Partial<Asset>): void;
  /** Records that an asset was sold or scrapped. */
  disposeAsset(id: string, status: "sold" | "scrapped", date: string, saleAmount: number): void;
  /** Puts a sold or scrapped asset back in use. */
  reviveAsset(id: string): void;
  deleteAsset(id: string): void;
}

export const assetActions = ({ get, set, scheduleSave }: Slice): AssetActions => {
  const log = (verb: string, entityId: string, summary: string, diff?: AuditDiff) => {
    get().addAuditLog({ action: `asset.${verb}`, module: "finance", entityType: "asset", entityId, summary, diff });
    scheduleSave();
  };
  const find = (id: string) => get().assets.find((asset) => asset.id === id);
  const patch = (id: string, fields: Partial<Asset>) =>
    set(({ assets }) => ({ assets: changeById(assets, id, (asset) => withFields(asset, fields)) }));

  return {
    addAsset(newAsset) {
      const asset = withFields({ ...newAsset, id: uid("ast"), status: "active" }, {});
      set(({ assets }) => ({ assets: [asset, ...assets] }));
      log("create", asset.id, `Added asset "${asset.name}" worth ₹${asset.cost}`);
      return asset.id;
    },

    updateAsset(id, fields) {
      const before = find(id);
      if (!before) return;
      patch(id, fields);
      log("update", id, `Edited asset "${before.name}"`, computeAuditDiff(before, fields));
    },

    disposeAsset(id, status, date, saleAmount) {
      const asset = find(id);
      if (!asset) return;
      patch(id, { status, disposedOn: date, saleAmount: Math.max(0, saleAmount || 0) });
      log(
        status,
        id,
        status === "sold" ? `Sold asset "${asset.name}" for ₹${saleAmount}` : `Scrapped asset "${asset.name}"`,
      );
    },

    reviveAsset(id) {
      const asset = find(id);
      if (!asset) return;
      patch(id, { status: "active", disposedOn: undefined, saleAmount: undefined });
      log("revive", id, `Asset "${asset.name}" back in use`);
    },

    deleteAsset(id) {
      const asset = find(id);
      if (!asset) return;
      set(({ assets }) => ({ assets: dropById(assets, id) }));
      log("delete", id, `Deleted asset "${asset.name}" (₹${asset.cost})`);
    },
  };
};

/** The asset with some fields replaced; its id stays, and a field without a value goes. */
function withFields(asset: Asset, fields: Partial<Asset>): Asset {
  const merged = Object.entries({ ...asset, ...fields, id: asset.id });
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined)) as unknown as Asset;
}
