import { persistedDocument } from "@/store/records/document";
import type { BusinessListEntry } from "@/store/session/sessionFields";
import { type CloudCopy } from "../../account/api";
import { restGetIndex } from "../../shared/accountIndex";
import { moveToAccount, rememberAccount } from "../../account/remembered";
import type { Fields } from "../../journal/journalOps";
import { beginSession, openedState, withVault } from "../../lock/opening";
import { removeBusiness } from "../../record/businessList";
import { writePulledRecord } from "../../record/pulledRecord";
import { type Saving, listEntry } from "../../record/saving";
import { readTrash, writeTrash } from "../../record/trash";
import { type HeldKeys, type Safe, newKeys, openedDocument } from "../../safe";
import { PIN_OPEN } from "../../shared/ownerSecret";
import { isPlaceholder } from "../../shared/placeholder";
import { isLive } from "../../shared/syncMarks";
import { noteNewPin, settle } from "../../account/unsettled";
import { registerRestored } from "../../sync/link";
import { living } from "./cloudIndex";
import { type Copies, documentOf } from "./copies";
import type { Pulled } from "./cloudActions";
import { cycleFailure, refused } from "./failures";
import type { Push } from "./push";
import { takeOver } from "./takeOver";

const NOT_OPENED = "Could not decrypt (wrong PIN?)";
const WRONG_PIN = "Wrong PIN — enter the same owner PIN you created on the first device.";
const NO_COPY = "The backup is empty — open the app once with internet on the first device (the backup is automatic).";

/** How long a restored business waits for the first cycle of live sync before it gets a staff copy. */
const CYCLE_AWAITED = 60_000;

/** A download that is the record of its business now: as it came, and with this device's changes in `document`. */
interface Stored {
  copy: CloudCopy;
  opened: Fields;
  document: Fields;
}

/** Brings businesses back from their cloud copies. */
export function createRestoring(safe: Safe, saving: Saving, copies: Copies) {
  const { get, set, records, platform, services } = safe;
  const { storage } = platform;

  const open = (copy: CloudCopy, secret: string) =>
    records.openSealed(copy, { secret, salt: copy.salt }).catch(() => null);

  /** Makes a download the record of its business, within a turn of the caller's. */
  async function store(uid: string, keys: HeldKeys, bizId: string, copy: CloudCopy, opened: Fields): Promise<Stored> {
    const before = await records.text(bizId);
    if (before) await safe.journal.store.keepSafetyCopy(bizId, before).catch(() => undefined);
    const trash = readTrash(storage).filter(({ id }) => id !== bizId);
    writeTrash(storage, trash);
    await safe.bases.remove(bizId);
    const document = await writePulledRecord(safe, keys, bizId, copy, opened);
    const syncedAt = new Date().toISOString();
    await safe.bases.write(bizId, { blob: documentOf(copy), at: copy.updatedAt, syncedAt, uid });
    moveToAccount(storage, bizId, uid);
    settle(storage, "copy", bizId);
    return { copy, opened, document };
  }

  /** Opens the first of some stored downloads, within the same turn. */
  async function begin(keys: HeldKeys, first: Stored, came: BusinessListEntry[], pickBiz: boolean) {
    const meta = safe.readMeta();
    const others = (meta?.businesses ?? []).filter((entry) => !came.some(({ id }) => id === entry.id));
    const businesses = [...came, ...others];
    safe.writeMeta({ salt: meta?.salt || keys.salt, activeId: came[0].id, businesses });
    set({ businesses });
    const bizId = came[0].id;
    const asItCame = persistedDocument(openedDocument(first.opened)) as Fields;
    records.noteDownload({ document: asItCame, copy: documentOf(first.copy), secret: keys.secret });
    const opened = openedState(first.document, bizId);
    await (get().cloudOff ? saving.write : saving.writeRestored)(keys, { ...get(), ...opened });
    safe.cancelSave();
    // Staff and a forgotten PIN need the staff copy, also when no cycle comes to an end.
    setTimeout(
      () => safe.keys === keys && records.readHead(bizId)?.staff === false && safe.scheduleSave(),
      CYCLE_AWAITED,
    );
    return () => beginSession(safe, keys, { ...opened, businesses, pickBiz, session: { kind: "owner" } });
  }

  return {
    async restoreOpen(push: Push) {
      const { uid, bizId, keys } = push;
      if (isLive(storage, bizId)) {
        const synced = await services.liveSync.restore();
        if (synced.ok) return { ok: true };
        return synced.code === "RESYNC" ? { ok: false, found: false } : cycleFailure(synced.code);
      }
      const copy = await copies.download(bizId, keys.salt);
      if (!copy) return { ok: false, found: false };
      const own = await copies.own(push, true);
      if (!own?.document) return refused("Unlock first");
      const theirs = await copies.underPresentPin(push, copy);
      const difference = theirs && (await records.compareCopy(own.copy, theirs, keys.secret));
      if (!difference) return refused(NOT_OPENED);
      const arrival = { copy: theirs, local: own.document, difference, isMerge: false };
      if (!(await takeOver(safe, copies, push, await copies.readBase(push), arrival))) return refused("Sync failed");
      rememberAccount(storage, bizId, uid);
      get().mendBooks();
      return { ok: true };
    },

    /** `typed` is the PIN under which another device has saved it; the business takes on the present one. */
    async pullOne(uid: string, bizId: string, typed?: string): Promise<Pulled> {
      const { keys } = safe;
      if (keys?.kind !== "owner") return refused("Unlock first");
      const copy = await copies.download(bizId, keys.salt);
      if (!copy) return refused("Empty backup");
      const theirs = await copies.underPresentPin({ bizId, keys }, copy, typed === undefined ? [] : [typed]);
      const opened = theirs && (await open(theirs, keys.secret));
      if (!opened) return { ...refused(NOT_OPENED), needsSecret: true };
      await registerRestored(safe, bizId, opened);
      const isOpened = await safe.inTurn(async () => {
        if (safe.keys !== keys) return false;
        const left = get().activeBizId;
        if (left) await saving.write(keys, get());
        const stored = await store(uid, keys, bizId, theirs, opened);
        const ownerOnlyKey = keys.ownerOnly.get(bizId);
        // The server still has its keys and its copy under that one.
        if (theirs !== copy && typed !== undefined && ownerOnlyKey)
          noteNewPin(storage, bizId, await safe.cipher.encryptWithKey(ownerOnlyKey, typed));
        const { name } = openedDocument(stored.document).business;
        const show = await begin(keys, stored, [listEntry(bizId, name)], false);
        if (safe.keys !== keys) return false;
        // As with a new business, the empty one of a new device gives way.
        const dropped = left !== bizId && isPlaceholder(get()) ? left : null;
        safe.journal.applyRemote(show);
        if (dropped) {
          safe.deleted.add(dropped);
          set({ businesses: get().businesses.filter(({ id }) => id !== dropped) });
          await removeBusiness(safe, dropped);
        }
        return true;
      });
      if (!isOpened) return refused("Unlock first");
      services.liveSync.start();
      return { ok: true };
    },

    async restoreAll(uid: string, secret: string) {
      if (!PIN_OPEN.test(secret)) return refused("Enter your PIN (4–12 digits) or password.");
      const index = living(await restGetIndex(platform));
      if (index.length === 0) return { ok: false, empty: true };
      // All of them first: a connection that breaks leaves the device as it was, and the owner tries again.
      const downloads = [];
      for (const entry of index) {
        const copy = await copies.download(entry.id, "");
        if (copy) downloads.push({ entry, copy });
      }
      const keys = newKeys("owner", secret);
      const came: BusinessListEntry[] = [];
      const registering: Promise<void>[] = [];
      let first: Stored | undefined;
      for (const { entry, copy } of downloads) {
        const opened = await open(copy, secret);
        if (!opened) continue;
        keys.salt ||= copy.salt;
        registering.push(registerRestored(safe, entry.id, opened));
        const stored = await withVault(safe, () => store(uid, keys, entry.id, copy, opened));
        first ??= stored;
        came.push(listEntry(entry.id, openedDocument(stored.document).business.name.trim() || entry.name));
      }
      if (!first) return refused(downloads.length > 0 ? WRONG_PIN : NO_COPY);
      await Promise.all(registering);
      await withVault(safe, async () => (await begin(keys, first, came, downloads.length > 1))());
      get().mendBooks();
      services.liveSync.start();
      services.cloudVault.startTimers();
      return { ok: true, count: came.length };
    },
  };
}
