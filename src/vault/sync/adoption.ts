import { duplicateNumbers } from "@/store/sales/numbering";
import { crossingsIn } from "../journal/crossings";
import { withOwnersRecords } from "../lock/staffCopy";
import type { Saving } from "../record/saving";
import type { HeldKeys } from "../safe";
import { type Download, catchUp, fetchSnapshot, openSnapshot, storeDownload } from "./download";
import { firstKept, isFirstDevice } from "./exchange";
import { tellLeftOut } from "../staff/ownerNotes";
import type { KeyedLink } from "./link";
import { showMerged, takeDocument } from "./merge";
import { SyncError } from "./syncRequest";

/** Why a snapshot is needed, although the device has joined. */
export interface Forced {
  /** One below this number would take bills away. */
  atLeast: number;
  /** The owner has asked for it: going on without one is no answer. */
  isAsked?: true;
}

/**
 * Makes the open business anew from the server's snapshot and later entries, with what is unsent on top. Without a
 * snapshot, a device may be the first one. An owner's device takes over only what he has made: else a member at a PC where
 * his account is signed in could empty all his books.
 */
export async function adoptSnapshot(link: KeyedLink, held: HeldKeys, saving: Saving, forced?: Forced): Promise<void> {
  const { safe, bizId, journal, keys } = link;
  const found = await fetchSnapshot(link);
  if (forced && (!found || found.seq < forced.atLeast)) throw new SyncError("RESYNC");
  const { joined, restored, adopt, seeks, unproven, snapNo = 0 } = await journal.journalMeta(bizId);
  if (!found?.isOwners) {
    const hasOwnBooks = keys.ownerOnlyKey !== null && joined && !restored;
    if (hasOwnBooks) return goOnWithout(link, found?.seq, forced);
    if (found || !(await isFirstDevice(link))) throw new SyncError("WAIT_MAIN");
    return journal.setJournalMeta(bizId, { joined: 1, adopt: undefined, restored: undefined });
  }
  // One that this device has sent since lacks what it seeks.
  if (seeks && !unproven && !adopt && found.seq <= snapNo) return;
  const snapshot = await openSnapshot(link, found);
  // The server may have lost some of ours that the snapshot lacks. Those that it still knows keep their numbers.
  if (forced && !forced.isAsked) await journal.sendMissingAgain(bizId, keys, found.seq, snapshot.state);
  const download = await catchUp(link, snapshot);
  if (unproven && !seeks && !adopt && !forced) return takeOwnersRecords(link, held, saving, download);
  await storeDownload(link, download, async () => {
    link.check();
    const { document: base, upto } = takeDocument(safe);
    // The books are made anew from the journal, so it must have what the disk refused meanwhile.
    if (!(await safe.journal.retryFailed(bizId))) return false;
    const { document, setAside } = await journal.rebaseOnSnapshot(bizId, keys, { ...download, own: base }, upto);
    showMerged(link, base, document, download.last);
    const known = new Set(duplicateNumbers(base));
    const dupes = duplicateNumbers(document).filter((no) => !known.has(no));
    // On a new device everything came just now, also what its owner has long put right or decided to leave.
    const isNew = [base.invoices, base.salaries].every((list) => !(list as unknown[] | undefined)?.length);
    const warnings = isNew ? [] : crossingsIn(base, document);
    if (dupes.length + warnings.length > 0)
      safe.set({ syncNote: { text: ["Synced.", ...warnings].join("\n"), dupes, auto: false } });
    await tellLeftOut(safe, bizId);
    held.setAside.set(bizId, setAside);
    return safe.inTurn(async () => {
      link.check();
      return saving.writeRestored(held, safe.get());
    });
  });
}

/**
 * The books are from a staff copy that has work which the journal has lost. So they stay, but for what staff take out of no
 * list: that is as the owner's devices have it.
 */
async function takeOwnersRecords(link: KeyedLink, held: HeldKeys, saving: Saving, download: Download): Promise<void> {
  const { safe, bizId, journal, keys } = link;
  const { document: base, upto } = takeDocument(safe);
  const { document } = await journal.rebaseOnSnapshot(bizId, keys, { ...download, own: base }, upto);
  showMerged(link, base, withOwnersRecords(base, document, true), safe.journal.currentWatermark(bizId).srv);
  const isSaved = await safe.inTurn(async () => {
    link.check();
    return saving.write(held, safe.get());
  });
  if (isSaved) await journal.setJournalMeta(bizId, { unproven: undefined });
}

/**
 * Goes on with the owner's own books and the server's entries, and has this device send a snapshot at once: if all his
 * devices only refused a forged one, their sync would stop for good.
 */
async function goOnWithout(link: KeyedLink, seq = 0, forced?: Forced): Promise<void> {
  const { safe, bizId, journal } = link;
  const due = { adopt: undefined, snapNo: undefined };
  if (!forced || forced.isAsked) {
    await journal.setJournalMeta(bizId, due);
    if (forced) throw new SyncError("RESYNC");
    return;
  }
  const lastSeq = await firstKept(link, forced.atLeast, seq);
  await journal.setJournalMeta(bizId, { ...due, lastSeq, seeks: 1 });
  safe.journal.setServerSeq(bizId, lastSeq);
}
