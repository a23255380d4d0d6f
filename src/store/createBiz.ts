import type { Platform } from "@/platform/platform";
import type { VaultOptions } from "@/vault/safe";
import { type BizStore, createDevice } from "./createDevice";
import { workActions } from "./workActions";

export type { BizStore };

/** Makes one device with every action at once. A test makes as many as it needs; the app's own is `useBiz`. */
export function createBiz(platform: Platform, vaultOptions?: VaultOptions): BizStore {
  const device = createDevice(platform, vaultOptions);
  device.addActions(workActions);
  return device;
}
