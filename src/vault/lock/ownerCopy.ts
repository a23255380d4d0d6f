import type { SyncNote } from "@/store/session/sessionFields";
import type { Fields } from "../journal/journalOps";
import type { JournalKeys } from "../journal/openEntry";
import type { RecordHead } from "../record/vaultRecord";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys, openedDocument } from "../safe";
import type { Books } from "../staff/ownersWord";
import type { Owners } from "./staffCopy";

/** A business as its owner opens it; with a note when he has to be told where it came from. */
interface OwnersBusiness {
  document: Fields;
  /** As his last save had it, before anything that others have done since; not there when that was damaged. */
  own?: Books;
  note?: SyncNote;
}

/** No copy of the business can be read, whatever the secret. */
export class DamagedBusiness extends Error {}
export class WrongSecret extends Error {}

/**
 * Opens the owner's copy of a business with the secret that the keys hold, and puts back what its last save missed. The
 * staff copy steps in when his is damaged, or when it has more than the journal can supply. Throws when the secret does
 * not open the business; then the keys are as they were.
 */
export async function openOwnerCopy(safe: Safe, keys: HeldKeys, bizId: string): Promise<OwnersBusiness> {
  const { owner, staff, jw, salt, ownerWrap } = safe.records.readHead(bizId) ?? {};
  // Without its salt, or with nothing else, the right secret could not be told from a wrong one. Staff's devices lack both.
  const isCut = Boolean(salt) !== Boolean(owner || ownerWrap);
  if ((!owner && !staff) || isCut) throw new DamagedBusiness("The record is damaged or missing.");
  const opened = await safe.records.openOwner(bizId, keys.secret);
  if (!opened) throw new WrongSecret("The secret does not open this business.");
  keys.business.delete(bizId);
  if (opened.keyPair) holdKeyPair(keys, bizId, opened.keyPair);
  const saved = opened.document;
  const own = saved ? openedDocument({ business: saved.business, staff: saved.staff }) : undefined;
  const journalled = journalKeys(keys, bizId);

  /** Null where there is none to read, or where the owner's books can do without it. */
  async function openStaffs(owners: Owners): Promise<OwnersBusiness | null> {
    // Without that code, his next save would write over what only the staff copy has: rather, he does not get in yet.
    const { openStaffCopy } = await import("./staffCopy");
    try {
      const staffs = journalled && (await openStaffCopy(safe, bizId, journalled, owners));
      return staffs && { ...staffs, own };
    } catch (error) {
      if (owners.document) return null;
      throw error;
    }
  }

  if (opened.document && (await isBelowSnapshot(safe, bizId, jw))) {
    const staffs = await openStaffs({ document: opened.document, isBehind: true });
    if (staffs) return staffs;
  }
  const document = opened.document && (await safe.journal.replay(bizId, journalled, opened.document, jw?.owner));
  if (!document || (journalled && (await hasGap(safe, bizId, journalled, jw)))) {
    const staffs = await openStaffs({ document });
    if (staffs) return staffs;
  }
  if (!document) throw new DamagedBusiness("Both copies are damaged.");
  return { document, own };
}

/** Whether staff have started anew from a snapshot that is ahead of the owner's copy: no journal leads from one to the other. */
async function isBelowSnapshot({ journal }: Safe, bizId: string, jw: RecordHead["jw"]): Promise<boolean> {
  const { staffSnap } = await journal.store.meta(bizId).catch(() => ({ staffSnap: undefined }));
  return staffSnap !== undefined && (jw?.owner?.srv ?? -1) < staffSnap;
}

/** The readable entries that lie between the owner's copy and the staff copy. */
export async function entriesBetween({ journal }: Safe, bizId: string, keys: JournalKeys, jw: RecordHead["jw"]) {
  const { entries } = await journal.readJournal(bizId, keys);
  return entries.filter(({ seq }) => seq > (jw?.owner?.seq ?? 0) && seq <= (jw?.staff?.seq ?? 0));
}

/** After a replay: whether the journal has lost entries that the staff copy contains and the owner's does not. */
export async function hasGap(safe: Safe, bizId: string, keys: JournalKeys, jw: RecordHead["jw"]): Promise<boolean> {
  if (!jw?.owner || !jw.staff || jw.staff.seq <= jw.owner.seq) return false;
  const stored = await safe.journal.store.count(bizId, jw.owner.seq, jw.staff.seq).catch(() => 0);
  const readable = safe.journal.hasUnread(bizId) ? (await entriesBetween(safe, bizId, keys, jw)).length : stored;
  return readable < Math.max(stored, jw.staff.ahead ?? 0);
}
