import { uid } from "@/base/ids";
import type { KeyValues } from "@/platform/platform";

const DEVICE_KEY = "ravelkit.liveDevice";
const liveKey = (bizId: string) => `ravelkit.live.${bizId}`;
const loginsOf = (bizId: string) => `ravelkit.login.${bizId}.`;

/** Whether a business has ever joined live sync on this device. */
export const isLive = (storage: KeyValues, bizId: string): boolean => storage.get(liveKey(bizId)) === "1";

export const markLive = (storage: KeyValues, bizId: string): void => void storage.set(liveKey(bizId), "1");

/** What the sync server calls this device. */
export function liveDeviceId(storage: KeyValues): string {
  if (!storage.get(DEVICE_KEY)) storage.set(DEVICE_KEY, uid("ld"));
  return storage.get(DEVICE_KEY) ?? "ld_unknown";
}

/** Remembers a staff login that was set or revoked on this device, until the server has it. */
export function noteLogin(storage: KeyValues, bizId: string, staffId: string, isSet: boolean): void {
  storage.set(loginsOf(bizId) + staffId, uid(isSet ? "set" : "revoked"));
}

/** Those logins. `confirm` forgets one, unless it was changed again meanwhile. */
export const unsentLogins = (storage: KeyValues, bizId: string) =>
  storage
    .keys()
    .filter((key) => key.startsWith(loginsOf(bizId)))
    .map((key) => {
      const change = storage.get(key);
      return {
        staffId: key.slice(loginsOf(bizId).length),
        isSet: Boolean(change?.startsWith("set")),
        confirm: () => (storage.get(key) === change ? storage.remove(key) : undefined),
      };
    });
