import { uid } from "@/base/ids";
import type { KeyValues } from "@/platform/platform";

const DEVICE_KEY = "ravelkit.liveDevice";
const liveKey = (bizId: string) => `ravelkit.live.${bizId}`;

/** Whether a business has ever joined live sync on this device. */
export const isLive = (storage: KeyValues, bizId: string): boolean => storage.get(liveKey(bizId)) === "1";

export const markLive = (storage: KeyValues, bizId: string): void => void storage.set(liveKey(bizId), "1");

/** What the sync server calls this device. */
export function liveDeviceId(storage: KeyValues): string {
  if (!storage.get(DEVICE_KEY)) storage.set(DEVICE_KEY, uid("ld"));
  return storage.get(DEVICE_KEY) ?? "ld_unknown";
}
