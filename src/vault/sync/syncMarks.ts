import type { KeyValues } from "@/platform/platform";

const liveKey = (bizId: string) => `ravelkit.live.${bizId}`;

/** Whether a business has ever joined live sync on this device. */
export const isLive = (storage: KeyValues, bizId: string): boolean => storage.get(liveKey(bizId)) === "1";

export const markLive = (storage: KeyValues, bizId: string): void => void storage.set(liveKey(bizId), "1");
