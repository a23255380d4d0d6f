import { uid } from "@/base/ids";
import type { KeyValues } from "@/platform/platform";

const DEVICE_KEY = "ravelkit.liveDevice";
const liveKey = (bizId: string) => `ravelkit.live.${bizId}`;
const movedKey = (bizId: string) => `ravelkit.live.${bizId}.moved`;

/** Whether a business has ever joined live sync on this device. */
export const isLive = (storage: KeyValues, bizId: string): boolean => storage.get(liveKey(bizId)) === "1";

export const markLive = (storage: KeyValues, bizId: string): void => void storage.set(liveKey(bizId), "1");

/** Whether a business travels by live sync in this account, and not by merged copies. */
export const isLiveIn = (storage: KeyValues, bizId: string, uid: string): boolean =>
  isLive(storage, bizId) && storage.get(movedKey(bizId)) !== uid;

/** The owner takes a business to this account. Live sync stays with the first one, until that has it again. */
export const markMoved = (storage: KeyValues, bizId: string, uid: string): void =>
  void storage.set(movedKey(bizId), uid);

/** The first account's live sync has it again. */
export const markBack = (storage: KeyValues, bizId: string): void => storage.remove(movedKey(bizId));

/** What the sync server calls this device. */
export function liveDeviceId(storage: KeyValues): string {
  if (!storage.get(DEVICE_KEY)) storage.set(DEVICE_KEY, uid("ld"));
  return storage.get(DEVICE_KEY) ?? "ld_unknown";
}
