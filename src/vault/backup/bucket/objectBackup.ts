import { onDemand } from "../../onDemand";
import type { Safe } from "../../safe";
import type { VaultServices } from "../../services";

export const BUCKET_SETTINGS_KEY = "ravelkit.r2cfg";

/** The copy in the owner's own bucket, when it is newer than this device's. */
export interface BucketActions {
  /** Looks for such a copy of the open business, and offers it in `cloudPending`. */
  checkCloud(): Promise<void>;
  /** Takes the offered copy. After true nothing is saved any more: the page has to be loaded again. */
  loadCloud(): Promise<boolean>;
  /** Uploads this device's business in its place. */
  keepMine(): Promise<void>;
  /** Puts the decision off until the next check; nothing is uploaded meanwhile. */
  dismissCloud(): void;
}

/** What the first page carries of the bucket: the rest loads at the unlock of a device that has settings for one. */
export function objectBackup(safe: Safe): { service: VaultServices["objectBackup"]; actions: BucketActions } {
  const { load, loaded } = onDemand(async () => (await import("./bucket")).createBucket(safe));
  return {
    service: {
      async loadSettings(secret) {
        if (!safe.platform.storage.get(BUCKET_SETTINGS_KEY)) return loaded()?.forgetSettings();
        await (await load().catch(() => null))?.loadSettings(secret);
      },
      sealSettings: async (secret, before) => loaded()?.sealSettings(secret, before),
      forgetSettings: () => loaded()?.forgetSettings(),
      switchOff: async () => loaded()?.switchOff(),
      schedule: (immediately) => loaded()?.schedule(immediately),
    },
    actions: {
      checkCloud: async () => loaded()?.checkCloud(),
      loadCloud: async () => loaded()?.loadCloud() ?? false,
      keepMine: async () => loaded()?.keepMine(),
      dismissCloud: () => safe.set({ cloudPending: null }),
    },
  };
}
