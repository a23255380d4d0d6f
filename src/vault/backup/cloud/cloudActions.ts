import { CLOUD_OFF_KEY } from "@/store/session/sessionFields";
import type { OnDemand } from "../../onDemand";
import type { Safe } from "../../safe";
import type { Cloud } from "./cloud";
import { type Push, pushOf } from "./push";

export interface CloudOutcome {
  ok: boolean;
  error?: string;
}

/** With `needsSecret`, the owner has to be asked for the PIN under which another device has saved it. */
export type Pulled = CloudOutcome & { needsSecret?: true };

/** The copies of the businesses in the owner's cloud account. None of these throws. */
export interface CloudActions {
  /** Sends the open business now; ok only when the cloud has it. */
  backupVaultCloud(uid: string): Promise<CloudOutcome>;
  /** Replaces the open business by what the cloud has; `found` is false when it has nothing. */
  restoreVaultCloud(uid: string): Promise<CloudOutcome & { found?: boolean }>;
  /** Brings one business of the account onto this device, under the present PIN, and opens it. */
  pullCloudBusiness(uid: string, bizId: string, secret?: string): Promise<Pulled>;
  /** Brings every business that the secret opens onto a new device; `empty` when the account lists none. */
  restoreAllFromCloud(uid: string, secret: string): Promise<CloudOutcome & { count?: number; empty?: boolean }>;
  /** Reads into `cloudBiz` which businesses the account has. */
  fetchCloudIndex(uid: string): Promise<void>;
  /** Nothing leaves this device unasked, also after a restart, until `setCloudOff(false)`. */
  stopCloudSync(): Promise<true>;
  /** Erases the account's backups on the server, then stops sync. */
  deleteCloudData(): Promise<CloudOutcome>;
  /** Saves, forgets every key and the account, and locks. The sign-in service is the caller's to leave. */
  signOutAccount(): Promise<void>;
}

export function cloudActions(safe: Safe, cloud: OnDemand<Cloud>, close: () => Promise<void>): CloudActions {
  const { get, set, platform } = safe;
  /** The account that `cloudBiz` is of. */
  let listedFor = "";

  const withCloud = <T>(task: (cloud: Cloud) => Promise<T>) =>
    cloud.load().then(task, () => ({ ok: false, error: "No internet or the server is slow. Try again." }));

  async function forOpen<T>(uid: string, task: (cloud: Cloud, push: Push) => Promise<T>, without = "Unlock first") {
    const push = pushOf(safe, uid);
    if (!push) return { ok: false, error: safe.keys?.kind === "owner" ? without : "Unlock first" };
    return withCloud((loaded) => task(loaded, { ...push, isAsked: true }));
  }

  return {
    backupVaultCloud: (uid) => forOpen(uid, ({ backUp }, push) => backUp(push)),
    restoreVaultCloud: (uid) => forOpen(uid, ({ restoreOpen }, push) => restoreOpen(push), "No active business"),
    pullCloudBusiness: (uid, bizId, secret) => withCloud(({ pullOne }) => pullOne(uid, bizId, secret)),
    restoreAllFromCloud: (uid, secret) => withCloud(({ restoreAll }) => restoreAll(uid, secret)),
    deleteCloudData: () => withCloud(({ erase }) => erase()),

    async fetchCloudIndex(uid) {
      const cloudBiz = await cloud
        .load()
        .then(({ listed }) => listed())
        .catch(() => null);
      // Another account may have signed in meanwhile.
      if (get().user?.uid !== uid) return;
      // A list that could not be read says nothing of the account's businesses.
      if (cloudBiz || listedFor !== uid) set({ cloudBiz: cloudBiz ?? [] });
      if (cloudBiz) listedFor = uid;
    },

    async stopCloudSync() {
      platform.storage.set(CLOUD_OFF_KEY, "1");
      set({ cloudOff: true });
      safe.services.liveSync.closeSocket();
      get().setSync("", "");
      await safe.services.objectBackup.switchOff();
      await safe.marks.stored();
      return true;
    },

    async signOutAccount() {
      const closed = close();
      set({ user: null, cloudBiz: [] });
      await closed;
    },
  };
}
