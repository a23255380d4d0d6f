import { onDemand } from "../onDemand";
import type { Saving } from "../record/saving";
import type { Safe } from "../safe";
import { type Synced, type VaultServices, notConfigured } from "../services";
import { noteLogin } from "../account/unsettled";

export type CloudLogin = { ok: true } | { ok: false; error?: string; needSignIn?: true };

/** Staff on a device that does not have their business yet. */
export interface SyncActions {
  /** Downloads the businesses that gave the signed-in e-mail a login with this PIN; `staffAuth` then finds them. */
  staffCloudLogin(email: string, pin: string): Promise<CloudLogin>;
  /** How many businesses have given the signed-in account a login; 0 when that cannot be found out. */
  liveStaffInvites(): Promise<number>;
}

export const NO_INTERNET = "No internet. Connect and try again.";

/** What the first page carries of live sync: the rest loads when a business is opened in a build with a cloud. */
export function syncService(safe: Safe, saving: Saving): { liveSync: VaultServices["liveSync"]; actions: SyncActions } {
  const { storage, signIn } = safe.platform;
  const sync = onDemand(async () => (await import("./liveSync")).createLiveSync(safe, saving));
  const logins = () => import("./staffCloudLogin");
  const notLoaded = (): Synced => ({ ok: false, code: "OFFLINE" });

  function start() {
    sync.load().then(
      (loaded) => loaded.startLiveSync(),
      () => setTimeout(start, 20_000),
    );
  }

  const liveSync: VaultServices["liveSync"] = {
    start,
    closeSocket: () => sync.loaded()?.closeSocket(),
    syncNow: () => sync.load().then((loaded) => loaded.syncNow(), notLoaded),
    restore: () => sync.load().then((loaded) => loaded.syncNow({ restore: true }), notLoaded),
    idle: async () => sync.loaded()?.idle(),
    publishMemberKey(bizId, staffId, email) {
      noteLogin(storage, bizId, staffId, email !== null);
      start();
    },
  };

  return {
    liveSync: signIn.configured ? liveSync : notConfigured.liveSync,
    actions: {
      staffCloudLogin: (email, pin) =>
        logins().then(
          ({ staffCloudLogin }) => staffCloudLogin(safe, email, pin),
          () => ({ ok: false, error: NO_INTERNET }),
        ),
      liveStaffInvites: () =>
        logins()
          .then(({ liveStaffInvites }) => liveStaffInvites(safe))
          .catch(() => 0),
    },
  };
}
