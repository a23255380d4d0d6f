import type { Safe } from "../safe";
import { type Saving, businessName } from "./saving";

/** Closes the vault: saves what is open and forgets every key. Resolves when the last save is written. */
export function createLocking(safe: Safe, saving: Saving) {
  const { services, journal, records } = safe;

  function forgetKeys() {
    safe.keys = null;
    safe.verified = [];
    safe.cipher.clearKeyCache();
    services.objectBackup.forgetSettings();
    safe.set({ locked: true, session: null, pickBiz: false, cloudPending: null });
  }

  function lock(): Promise<void> {
    services.liveSync.closeSocket();
    const { keys } = safe;
    const state = safe.get();
    const bizId = state.activeBizId;
    safe.cancelSave();
    let saved = Promise.resolve();
    if (keys && bizId) {
      const watermark = journal.currentWatermark(bizId);
      saved = safe.inTurn(async () => {
        await saving.write(keys, state, watermark);
        await journal.journalIdle();
        // The save needed keys again; unless the vault was opened meanwhile, they go for good now.
        if (safe.keys) return;
        safe.cipher.clearKeyCache();
        await records.forget();
      });
      state.addAuditLog({
        businessId: bizId,
        action: "security.lock",
        module: "security",
        entityType: "vault",
        entityId: bizId,
        summary: "Business vault locked",
        outcome: "success",
      });
      // The entry lives in the journal until the next opening.
      safe.cancelSave();
      services.objectBackup.schedule(true);
      if (state.user && keys.kind === "owner")
        services.cloudVault.schedulePush(true, { secret: keys.secret, salt: keys.salt });
      services.folderBackup.schedule(businessName(state.business.name), () => records.text(bizId), true);
    }
    forgetKeys();
    return saved;
  }

  return {
    lock,

    /** Another window wants the vault: saves, locks and says so. */
    async giveUp() {
      const wasOpen = safe.keys !== null;
      const saved = lock();
      if (wasOpen) safe.set({ openElsewhere: true });
      await saved;
      await safe.inTurn(() => journal.journalIdle());
    },

    /** Another window took the vault while this one did not answer. Nothing may be written any more. */
    lose() {
      const wasOpen = safe.keys !== null;
      safe.cancelSave();
      services.liveSync.closeSocket();
      forgetKeys();
      if (wasOpen) safe.set({ openElsewhere: true });
    },
  };
}
