import { uid } from "@/base/ids";
import type { BizState } from "@/store/bizState";
import { startingDocument } from "@/store/demo/startingDocument";
import { EMPTY_STATE } from "@/store/records/document";
import { deviceIdOf } from "@/store/session/deviceId";
import { newSalt } from "../cipher/keys";
import type { Recovery } from "../recovery/recovery";
import { type Safe, makeKeys, newKeys } from "../safe";
import type { Fingerprint } from "./fingerprint";
import { beginSession, openedState, readRecords, withVault } from "./opening";
import { DamagedBusiness, WrongSecret, openOwnerCopy } from "./ownerCopy";
import { endRemoving, nameFound, noteRemoving } from "../record/businessList";
import { hasOldVault, migrateOldVault } from "../record/oldVault";
import { type Saving, listEntry } from "../record/saving";
import { LOGIN_INDEX_KEY, rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { forgetWebsiteKeys } from "../shared/websiteKeys";
import { META_KEY, OLD_META_KEY, OLD_VAULT_KEY } from "../record/vaultRecord";

/** Finds, creates, opens and closes the vault of this device. */
export interface UnlockActions {
  /** Looks at the start which businesses this device holds. */
  checkVault(): Promise<void>;
  /**
   * Creates the first business of a device and answers its id. The empty text when another window was quicker: its
   * business is locked and waits for its PIN.
   */
  setupPin(secret: string, options?: { name?: string; demo?: boolean; blank?: boolean }): Promise<string>;
  /** Hears what is typed as the PIN so far, so that `unlock` has less to do. Opens nothing. */
  unlockAhead(secret: string): void;
  /**
   * Opens the device's active business for its owner; false for a wrong PIN, or with `isDamaged` for a lost record. It
   * rejects for whatever else goes wrong: with `VaultKept`, like everything that opens a business, when another window is
   * to keep the vault.
   */
  unlock(secret: string): Promise<boolean>;
  /** Whether this device has copies for staff alone, which no PIN of the owner's opens. */
  isForStaffAlone(): boolean;
  /** Saves, and forgets every key. */
  lock(): void;
  /** Removes every business from this device. */
  factoryReset(): void;
  /** Asks the device to keep this program's data; false when it does not promise. */
  ensurePersistent(): Promise<boolean>;
}

export function unlockActions(
  safe: Safe,
  saving: Saving,
  recovery: Pick<Recovery, "pushWhenDue">,
  lock: () => void,
  fingerprint: Fingerprint,
): UnlockActions {
  const { get, set, platform, services, records } = safe;
  const { storage } = platform;

  const startServices = () => {
    services.liveSync.start();
    services.cloudVault.startTimers();
  };

  // Behind a lock screen, another window may make businesses, rename and delete them.
  platform.page.onStorage((key) => {
    const { locked, hydrated, activeBizId } = get();
    if (key !== META_KEY || !locked || !hydrated) return;
    const { businesses = [], activeId = null } = safe.readMeta() ?? {};
    const named = businesses.find(({ id }) => id === activeBizId)?.id ?? activeId ?? businesses[0]?.id ?? null;
    set({ businesses, activeBizId: named, hasVault: businesses.length > 0 || hasOldVault(safe) });
  });

  return {
    async checkVault() {
      // Another window may have the vault open; then this one only looks.
      await safe.window.tryToHold();
      await safe.inTurn(() => readRecords(safe));
      const meta = safe.readMeta();
      const businesses = meta?.businesses ?? [];
      const hasVault = businesses.length > 0 || hasOldVault(safe);
      // It must not look like a new device, or the owner sets up another vault.
      if (!hasVault && records.isFull()) throw new Error("The disk is too full to find the businesses.");
      const activeBizId = meta?.activeId ?? businesses[0]?.id ?? null;
      if (activeBizId) records.readAhead(activeBizId);
      set({
        hasVault,
        hydrated: true,
        locked: true,
        businesses,
        activeBizId,
      });
    },

    async setupPin(secret, { name, demo, blank } = {}) {
      const start = await startingDocument(demo && !blank);
      await withVault(safe, () => migrateOldVault(safe));
      const { businesses = [], activeId = null } = safe.readMeta() ?? {};
      if (businesses.length > 0 || hasOldVault(safe)) {
        set({ hasVault: true, locked: true, businesses, activeBizId: activeId ?? businesses[0]?.id ?? null });
        return "";
      }
      const bizId = uid("biz");
      const keys = newKeys("owner", secret, newSalt());
      makeKeys(keys, bizId);
      const business = name ? { ...start.business, name } : start.business;
      beginSession(safe, keys, {
        ...openedState({ ...start, business }, bizId),
        businesses: [listEntry(bizId, business.name)],
        pickBiz: false,
        session: { kind: "owner" },
      });
      await saving.saveNow();
      startServices();
      return bizId;
    },

    unlockAhead(secret) {
      const { activeBizId } = get();
      if (activeBizId) records.openAhead(activeBizId, secret);
    },

    async unlock(secret) {
      if (get().isDamaged) set({ isDamaged: false });
      const opened = await withVault(safe, async () => {
        // Pressed twice: opening once more would take back what was entered meanwhile.
        if (safe.keys?.kind === "owner") return null;
        await migrateOldVault(safe);
        await nameFound(safe, secret);
        const meta = safe.readMeta();
        // Another window may have gone on to another business: the one that this lock screen names opens.
        const named = meta?.businesses.find(({ id }) => id === get().activeBizId);
        const bizId = named?.id ?? meta?.activeId ?? meta?.businesses[0]?.id;
        const head = bizId && records.readHead(bizId);
        if (!meta || !bizId) return false;
        if (!head) throw new DamagedBusiness("The record is missing.");
        const keys = newKeys("owner", secret, head.salt || meta.salt);
        const { document, note, own } = await openOwnerCopy(safe, keys, bizId);
        await services.objectBackup.loadSettings(secret);
        const state: Partial<BizState> = {
          ...openedState(document, bizId),
          ...(note && { syncNote: note }),
          businesses: meta.businesses,
          session: { kind: "owner" },
          pickBiz: meta.businesses.length > 1,
          syncUrl: storage.get("ravelkit.syncUrl") ?? "",
          syncToken: storage.get("ravelkit.syncToken") ?? "",
          deviceId: deviceIdOf(storage),
          lastSync: storage.get("ravelkit.lastSync"),
        };
        beginSession(safe, keys, state, own);
        return true;
      }).catch((error: unknown) => {
        safe.cipher.clearKeyCache();
        if (error instanceof DamagedBusiness) set({ isDamaged: true });
        else if (!(error instanceof WrongSecret)) throw error;
        return false;
      });
      if (opened && !get().locked) afterUnlock();
      return opened !== false;
    },

    isForStaffAlone() {
      const heads = get().businesses.map(({ id }) => records.readHead(id));
      return heads.length > 0 && heads.every((head) => head?.staff && !head.owner && !head.salt);
    },

    lock,

    factoryReset() {
      safe.cancelSave();
      const { businesses, activeBizId } = get();
      const ids = [...businesses.map(({ id }) => id), ...records.storedIds(), ...(activeBizId ? [activeBizId] : [])];
      for (const id of ids) safe.deleted.add(id);
      noteRemoving(safe, ids);
      safe.keys = null;
      safe.verified = [];
      safe.cipher.clearKeyCache();
      services.objectBackup.forgetSettings();
      services.liveSync.closeSocket();
      void fingerprint.bioResetForNewPin();
      forgetWebsiteKeys(storage);
      for (const key of [META_KEY, OLD_META_KEY, OLD_VAULT_KEY, LOGIN_INDEX_KEY]) storage.remove(key);
      void withVault(safe, async () => {
        // Another window may have had the vault, and have listed a business since.
        for (const key of [META_KEY, LOGIN_INDEX_KEY]) storage.remove(key);
        await safe.marks.stored();
        const isGone = await records.clear();
        await safe.journal.clearJournal();
        await safe.bases.clear();
        await safe.chats.clear();
        if (isGone) endRemoving(safe, ids);
        await records.forget();
      }).catch(() => undefined);
      set({
        ...EMPTY_STATE,
        locked: true,
        hasVault: false,
        businesses: [],
        activeBizId: null,
        pickBiz: false,
        cloudBiz: [],
        user: null,
        session: null,
        syncUrl: "",
        syncToken: "",
        deviceId: "",
        lastSync: null,
      });
    },

    ensurePersistent: () => platform.page.keepData(),
  };

  function afterUnlock() {
    const state = get();
    state.mendBooks();
    const { activeBizId, user, business, staff } = get();
    if (!activeBizId) return;
    rebuildStaffLoginIndex(storage, activeBizId, staff);
    void state.purgeTrashedBusinesses();
    startServices();
    void recovery.pushWhenDue();
    const actorName = user?.name || business.name || "Owner";
    state.addAuditLog({
      businessId: activeBizId,
      actorType: "owner",
      actorId: user?.uid || "owner",
      actorName,
      action: "security.unlock",
      module: "security",
      entityType: "vault",
      entityId: activeBizId,
      summary: `${actorName} logged in`,
      outcome: "success",
    });
  }
}
