import type { BizState } from "@/store/bizState";
import { persistedDocument } from "@/store/records/document";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import type { Fields } from "../journal/journalOps";
import { isJournalled } from "../journal/storedActions";
import { noteRecovery, recoveryMetaOf } from "../recovery/recoveryMeta";
import {
  type HeldKeys,
  type Safe,
  ensureOwnerOnlyKey,
  holdKeyPair,
  journalKeys,
  keyPairOf,
  makeKeys,
  openKeyPair,
} from "../safe";
import type { Outcome } from "./recordStore";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { isLive } from "../shared/syncMarks";
import { type JournalWatermark, type RecordHead, vaultKey } from "./vaultRecord";

export const UNNAMED = "My Business";

/** Whole saves take 15 seconds of each hour at most: the journal has every bill long before. */
const SHARE = 1 / 240;

/** In milliseconds. By the clock, a save in which the laptop slept has taken all night. */
const LONGEST_REST = 3_600_000;

/** How a business is called in lists. */
export const businessName = (name: string | undefined): string => name?.trim() || UNNAMED;

export const listEntry = (id: string, name: string | undefined): BusinessListEntry => ({
  id,
  name: businessName(name),
  updatedAt: new Date().toISOString(),
});

/** What staff store: the owner's purchase bills and the like travel with every save, else they would be lost to a recovery. */
export function withSetAside(document: Fields, setAside: Record<string, Fields[]> = {}): Fields {
  const whole = { ...document };
  for (const [name, hidden] of Object.entries(setAside)) {
    const seen = (document[name] ?? []) as Fields[];
    const ids = new Set(seen.map((record) => record.id));
    whole[name] = [...seen, ...hidden.filter((record) => !ids.has(record.id))];
  }
  return whole;
}

/** Finds the business key of the owner's session, or makes the keys of a business that has none. */
export async function businessKeyFor(safe: Safe, keys: HeldKeys, bizId: string): Promise<string | null> {
  const { secret, salt, business } = keys;
  if (!business.has(bizId)) {
    if (keys.kind !== "owner" || !secret || !salt) return null;
    const keyPair = await openKeyPair(safe, safe.records.readHead(bizId), secret);
    if (keyPair) holdKeyPair(keys, bizId, keyPair);
    else makeKeys(keys, bizId);
  }
  if (keys.kind === "owner") ensureOwnerOnlyKey(keys, bizId);
  return business.get(bizId) ?? null;
}

export type Saving = ReturnType<typeof createSaving>;

/** Writes the open business. `onOwnerSave` runs after each whole save of the owner's, still in its turn. */
export function createSaving(safe: Safe, onOwnerSave: (keys: HeldKeys, state: BizState) => Promise<void>) {
  const { records, journal, services, platform } = safe;
  let waiting: { keys: HeldKeys; saved: Promise<boolean> } | null = null;
  let restsUntil = 0;

  /** Tells the user when the business is not being saved. */
  const report = (bizId: string, outcome: Outcome): boolean => {
    const saved = outcome === "ok";
    if (safe.get().activeBizId === bizId && safe.mayWrite(bizId))
      safe.set(saved ? { storageFull: false, lastSaved: new Date().toISOString() } : { storageFull: true });
    return saved;
  };

  /** Clears away what the saved copy has made needless. */
  async function tidyJournal(keys: HeldKeys, bizId: string, saved: JournalWatermark) {
    const journalled = journalKeys(keys, bizId);
    const joined = isLive(platform.storage, bizId);
    if (journalled) await journal.dropUnreadable(bizId, journalled, saved.seq);
    const agreedAt = joined ? null : await safe.bases.agreedAt(bizId);
    if (!safe.mayWrite(bizId)) return;
    if (joined || agreedAt !== null) void journal.retryFailed(bizId);
    void journal.prune(bizId, saved, isLive(platform.storage, bizId), agreedAt);
  }

  /** While the disk was full, the storage took other businesses in the database's place. It may never write them. */
  async function bringInOthers(salt: string) {
    const isAside = ({ id }: BusinessListEntry) => platform.storage.get(vaultKey(id)) !== null;
    if (records.isComplete() && safe.get().businesses.some(isAside)) await records.load(salt, true);
  }

  async function saveOwner(keys: HeldKeys, state: BizState, bizId: string, watermark: JournalWatermark, alone = false) {
    const document = persistedDocument(state) as Fields;
    const businessKey = await businessKeyFor(safe, keys, bizId);
    const keyPair = keyPairOf(keys, bizId);
    if (!businessKey || !keyPair || !safe.mayWrite(bizId)) return false;
    // Recovery opens the staff copy, so its keys are made with the first one.
    if (!alone && !records.readHead(bizId)?.staff) keys.renewed.add(bizId);
    const outcome = await records.save(bizId, document, {
      salt: keys.salt,
      wraps: records.readHead(bizId)?.wraps ?? {},
      jw: alone ? { owner: watermark } : { owner: watermark, staff: watermark },
      owner: { secret: keys.secret, keyPair },
      staff: alone ? undefined : { businessKey, ownerOnlyKey: keys.ownerOnly.get(bizId) ?? null },
    });
    if (outcome === "ok") await tidyJournal(keys, bizId, watermark);
    // A record that was put aside is no save; but it needs its place on the list, and its backups all the more.
    else if (outcome !== "aside") return report(bizId, outcome);
    if (!safe.mayWrite(bizId)) return false;
    if (outcome === "ok") await bringInOthers(keys.salt);
    services.folderBackup.schedule(bizId, businessName(state.business.name));

    const others = safe.get().businesses.filter(({ id }) => id !== bizId);
    const businesses = [listEntry(bizId, state.business.name), ...others];
    // After locking, the lock screen may have chosen another business by now.
    const activeId = safe.keys === keys ? bizId : (safe.readMeta()?.activeId ?? bizId);
    // A list that gets lost costs no bill: the next start finds the record.
    safe.writeMeta({ salt: keys.salt, activeId, businesses });
    safe.set({ businesses });
    const isSaved = report(bizId, outcome);
    if (isSaved) keys.unsaved.delete(bizId);
    rebuildStaffLoginIndex(platform.storage, bizId, state.staff);
    const recovery = recoveryMetaOf(state.business);
    if (recovery) noteRecovery(platform.storage, bizId, recovery);
    if (!alone) await onOwnerSave(keys, state);
    await safe.marks.stored();
    services.objectBackup.schedule();
    services.cloudVault.schedulePush();
    return isSaved;
  }

  /** Counted on from the last save, so that entries which got lost since then still count. */
  async function entriesAhead(bizId: string, { owner, staff }: RecordHead["jw"] = {}, upto: JournalWatermark) {
    if (!owner) return undefined;
    const last = staff?.ahead === undefined || staff.seq <= owner.seq ? { ...owner, ahead: 0 } : staff;
    return (last.ahead ?? 0) + (await journal.store.count(bizId, last.seq, upto.seq).catch(() => 0));
  }

  async function saveStaff(keys: HeldKeys, state: BizState, bizId: string, watermark: JournalWatermark) {
    const businessKey = keys.business.get(bizId);
    const document = withSetAside(persistedDocument(state) as Fields, keys.setAside.get(bizId));
    // The owner hears of staff's changes through the journal alone.
    if (!businessKey || !(await journal.retryFailed(bizId))) return report(bizId, "refused");
    const head = records.readHead(bizId);
    const ahead = await entriesAhead(bizId, head?.jw, watermark);
    if (!head || !safe.mayWrite(bizId)) return false;
    const outcome = await records.save(bizId, document, {
      salt: head.salt,
      wraps: head.wraps,
      jw: { ...head.jw, staff: { ...watermark, ahead } },
      staff: { businessKey, ownerOnlyKey: null },
    });
    if (outcome === "ok" && !head.owner) void journal.prune(bizId, watermark, isLive(platform.storage, bizId));
    services.folderBackup.schedule(bizId, businessName(state.business.name));
    const isSaved = report(bizId, outcome);
    if (isSaved) keys.unsaved.delete(bizId);
    return isSaved;
  }

  async function write(keys: HeldKeys, state: BizState, taken?: JournalWatermark, alone = false): Promise<boolean> {
    const bizId = state.activeBizId;
    if (!bizId || !safe.mayWrite(bizId)) return false;
    const watermark = taken ?? journal.currentWatermark(bizId);
    const began = Date.now();
    try {
      return await (keys.kind === "staff" ? saveStaff : saveOwner)(keys, state, bizId, watermark, alone);
    } catch {
      return report(bizId, "refused");
    } finally {
      restsUntil = Math.min(began + (Date.now() - began) / SHARE, Date.now() + LONGEST_REST);
    }
  }

  // The device has deleted what it had of the business, and this page still has it.
  journal.whenClosed(() => {
    const { keys } = safe;
    const bizId = safe.get().activeBizId;
    if (!keys || !bizId) return;
    keys.unsaved.add(bizId);
    // A save that was under way may have taken that back.
    void safe.inTurn(async () => {
      keys.unsaved.add(bizId);
      safe.scheduleSave();
    });
  });

  return {
    /**
     * Writes a state in the same turn as the caller's own work. A state that was taken earlier comes with the place that
     * the journal had then.
     */
    write: (keys: HeldKeys, state: BizState, taken?: JournalWatermark) => write(keys, state, taken),

    /**
     * A save of a business that may be just restored. It begins no staff copy: that takes longest, and live sync is about to
     * bring the snapshot. The end of its first cycle sees to one.
     */
    writeRestored: (keys: HeldKeys, state: BizState) =>
      write(keys, state, undefined, !records.readHead(state.activeBizId ?? "")?.staff),

    /** How long the next save may wait, in milliseconds: the bills themselves are in the journal. Undefined: it is due. */
    rests() {
      const bizId = safe.get().activeBizId ?? "";
      // Staff logins and recovery wait for a first staff copy, or for one under new keys.
      const isComplete = records.readHead(bizId)?.staff && !safe.keys?.renewed.has(bizId);
      const rest = restsUntil - Date.now();
      // It is longer only once the clock was set back.
      if (rest <= 0 || rest > LONGEST_REST || !isComplete) return undefined;
      return isJournalled(safe).then((isSafe) => (isSafe ? restsUntil - Date.now() : 0));
    },

    /** Writes the open business as it is when its turn comes; calls that still wait share one save. */
    saveNow(): Promise<boolean> {
      const { keys } = safe;
      if (!keys) return Promise.resolve(false);
      if (waiting?.keys !== keys) {
        const saved = safe.inTurn(async () => {
          waiting = null;
          // Locked meanwhile: `lock` has its own last save.
          return safe.keys === keys && write(keys, safe.get());
        });
        waiting = { keys, saved };
      }
      return waiting.saved;
    },
  };
}
