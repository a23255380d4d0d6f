import type { KeyValues } from "@/platform/platform";

const PREFIX = "rvl.conn.";

/** Where the device keeps the key to a business's website. It opens the site's orders, so it goes with the business. */
export const websiteKeySlot = (bizId: string) => PREFIX + bizId;

/** Also those of businesses that never were on this device. */
export function forgetWebsiteKeys(storage: KeyValues): void {
  for (const key of storage.keys()) if (key.startsWith(PREFIX)) storage.remove(key);
}
