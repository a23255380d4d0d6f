/*
 * Logs a staff member in through the cloud: the invites of the signed-in account are tried with
 * the typed PIN, and the businesses whose key opens are stored beside those already on the device.
 * For an invite, linkFor turns the PIN into a keyed link; download then fetches the snapshot,
 * catches up, checks the member against the staff list and saves. A null or false on the way means
 * that this PIN or member does not get in, while a thrown error ends the login and is turned into
 * a sentence by its code.
 */
import { beginStopgapSeries, deviceLetter, endStopgapSeries } from "@/store/sales/numbering";
import { createJournalSync } from "../journal/journalSync";
import { withVault } from "../lock/opening";
import { endRemoving } from "../record/businessList";
import { listEntry, withSetAside } from "../record/saving";
import { reached } from "../record/vaultRecord";
import { type Safe, openedDocument } from "../safe";
import { rebuildStaffLoginIndex } from "../shared/staffLoginIndex";
import { catchUp, fetchSnapshot, openSnapshot, storeDownload } from "./download";
import { type KeyedLink, createLink, registerSyncDevice, withKeys } from "./link";
import { type Invite, canLogIn, readInvites } from "./memberKeys";
import { markLive } from "../shared/syncMarks";
import { SyncError, codeOf } from "./syncRequest";
import { type CloudLogin, NO_INTERNET } from "./syncService";

const ERRORS: Record<string, string> = {
  OFFLINE: NO_INTERNET,
  NO_SNAPSHOT: "The owner's device has not uploaded this business yet. Open the app once on the owner's device.",
};

export const liveStaffInvites = async (safe: Safe): Promise<number> => (await readInvites(safe)).length;

/** Brings the businesses onto this device whose member key a staff PIN opens. Never throws. */
export async function staffCloudLogin(safe: Safe, typed: string, pin: string): Promise<CloudLogin> {
  const email = typed.trim().toLowerCase();
  try {
    const user = await safe.platform.signIn.waitForUser(3000);
    // Invites belong to the signed-in account, so another email, or none after three seconds, has
    // to sign in first.
    if (user?.email?.toLowerCase() !== email) return { ok: false, needSignIn: true };
    const invites = await readInvites(safe);
    if (invites.length === 0)
      return { ok: false, error: "No business has given this email a login yet. Ask the owner." };
    let isStored = false;
    // Goes on after a success, since one PIN may open the keys of several businesses.
    for (const invite of invites) {
      const link = await linkFor(safe, invite, pin);
      if (link && (await download(link, invite, email))) isStored = true;
    }
    return isStored ? { ok: true } : { ok: false, error: "Wrong PIN, or the owner removed this login." };
  } catch (error) {
    return { ok: false, error: ERRORS[codeOf(error)] ?? "Could not download the business. Try again." };
  }
}

/** Null when the PIN does not open the key. */
async function linkFor(safe: Safe, { bizId, key }: Invite, pin: string): Promise<KeyedLink | null> {
  // A failed unwrap is how a wrong PIN shows, so it becomes null and the next invite gets its
  // turn.
  const businessKey = await safe.cipher.unwrapStaffKey(pin, key.salt, key.iv, key.data).catch(() => null);
  if (!businessKey) return null;
  await withVault(safe, async () => {
    // The business is back on this device.
    safe.deleted.delete(bizId);
  });
  const link = createLink(safe, bizId, createJournalSync(safe.journal, safe.cipher, safe.boxing), () => {
    // The next save of an open business would take the download's place.
    if (!safe.mayWrite(bizId) || (safe.keys && safe.get().activeBizId === bizId)) throw new SyncError("BUSY");
  });
  // A member's link goes without the owner-only key, so it cannot make the proof of a snapshot.
  const keyed = await withKeys(link, { businessKey, ownerOnlyKey: null });
  return keyed.kid === key.kid ? keyed : null;
}

/** Stores the business as it is now; false when it does not let this member in. */
async function download(link: KeyedLink, { staffId, key }: Invite, email: string): Promise<boolean> {
  const { safe, bizId, journal, keys } = link;
  const { records, platform } = safe;
  const found = await fetchSnapshot(link);
  if (!found) throw new SyncError("NO_SNAPSHOT");
  const downloaded = await catchUp(link, await openSnapshot(link, found));

  const isStored = await withVault(safe, async () => {
    const { document, setAside } = await journal.rebaseOnSnapshot(bizId, keys, downloaded);
    const { business, staff } = openedDocument(document);
    const member = staff.find(({ id }) => id === staffId);
    // Asked of the downloaded staff list, as an invite may outlive the login. It comes before the
    // marks and the save below, which change what this device holds.
    if (!canLogIn(member) || member.loginEmail.toLowerCase() !== email) return false;

    endRemoving(safe, [bizId]);
    markLive(platform.storage, bizId);
    // A device without a letter gets a stopgap series for its bills until registerSyncDevice has
    // succeeded.
    if (!deviceLetter(platform.storage, bizId))
      beginStopgapSeries(platform.storage, bizId, Object(document.invoiceSeqBy));
    await safe.marks.stored();
    await storeDownload(link, downloaded, async () => {
      const head = records.readHead(bizId);
      // The clock may have been put back since the last entry.
      const last = (await safe.journal.store.numbers(bizId)).at(-1) ?? 0;
      // The highest of the three, so that the saved copy counts as newer than anything stored:
      // with 12 next, 15 reached by the head and 14 as the last entry, it is 15.
      const seq = Math.max(safe.journal.nextJournalSeq(), head ? reached(head) : 0, last);
      const ahead = head?.jw?.owner && (await safe.journal.store.count(bizId, head.jw.owner.seq, seq));
      // The old wraps and the owner's mark are carried over, so other logins on this device still
      // work. Only this member's wrap and the staff mark are replaced.
      const outcome = await records.save(bizId, withSetAside(document, setAside), {
        salt: head?.salt ?? "",
        wraps: { ...head?.wraps, [staffId]: { salt: key.salt, iv: key.iv, data: key.data } },
        jw: { ...head?.jw, staff: { seq, srv: downloaded.last, ahead } },
        staff: keys,
      });
      if (!safe.keys) await records.forget();
      return outcome === "ok";
    });

    const meta = safe.readMeta();
    // Puts the business first and drops its former entry, so that a repeated login does not list
    // it twice. The active business stays as it was.
    const businesses = [listEntry(bizId, business.name), ...(meta?.businesses ?? []).filter(({ id }) => id !== bizId)];
    safe.writeMeta({ salt: meta?.salt ?? "", activeId: meta?.activeId ?? bizId, businesses });
    rebuildStaffLoginIndex(platform.storage, bizId, staff);
    return true;
  });
  if (!isStored) return false;
  // A failed registration does not undo the login: the business is stored by now, and the stopgap
  // series simply goes on.
  await registerSyncDevice(link).then(
    () => endStopgapSeries(platform.storage, bizId),
    () => undefined,
  );
  await safe.marks.stored();
  safe.set({ hasVault: true, businesses: safe.readMeta()?.businesses ?? [] });
  return true;
}
