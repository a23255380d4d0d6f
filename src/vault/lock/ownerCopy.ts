import { type BusinessDocument, persistedDocument } from "@/store/records/document";
import type { SyncNote } from "@/store/session/sessionFields";
import { applyRuns } from "../journal/applyRuns";
import { type Fields, recordsIn } from "../journal/journalOps";
import type { JournalMeta } from "../journal/journalStore";
import type { JournalKeys } from "../journal/openEntry";
import { wholeDocument } from "../journal/wholeRecords";
import { businessName } from "../record/saving";
import type { JournalWatermark, RecordHead } from "../record/vaultRecord";
import { type HeldKeys, type Safe, holdKeyPair, journalKeys, openedDocument } from "../safe";
import { withOwnersRecords, withSealedPay } from "../staff/ownersRecords";
import { asOwnerSaid } from "../staff/ownersWord";

/** A business as its owner opens it; with a note when he has to be told where it came from. */
interface OwnersBusiness {
  document: Fields;
  /** As his last save had it, before anything that others have done since; not there when that was damaged. */
  own?: BusinessDocument;
  note?: SyncNote;
}

/** No copy of the business can be read, whatever the secret. */
export class DamagedBusiness extends Error {}
export class WrongSecret extends Error {}

/** What the owner's own copy has, beside a staff copy. */
interface Owners {
  document: Fields | null;
  /** His other devices have gone on since. */
  isBehind?: boolean;
}

const FROM_THE_START: JournalWatermark = { seq: 0, srv: 0 };

const WAS_DAMAGED = "Your own copy was damaged.";
const BEHIND = "Your own copy lacked some of your staff's work.";

/**
 * Opens the owner's copy of a business with the secret that the keys hold, and puts back what its last save missed. The
 * staff copy steps in when his is damaged, or when it has more than the journal can supply. Throws when the secret does
 * not open the business; then the keys are as they were.
 */
export async function openOwnerCopy(safe: Safe, keys: HeldKeys, bizId: string): Promise<OwnersBusiness> {
  const { owner, staff, jw } = safe.records.readHead(bizId) ?? {};
  if (!owner && !staff) throw new DamagedBusiness("The record is damaged or missing.");
  const opened = await safe.records.openOwner(bizId, keys.secret);
  if (!opened) throw new WrongSecret("The secret does not open this business.");
  keys.business.delete(bizId);
  if (opened.keyPair) holdKeyPair(keys, bizId, opened.keyPair);
  const own = opened.document ? openedDocument(opened.document) : undefined;
  const journalled = journalKeys(keys, bizId);

  /** Null where there is none to read, or where the owner's books can do without it. */
  async function openStaffs(owners: Owners, unseenFrom?: JournalWatermark): Promise<Fields | null> {
    const stored = journalled && (await safe.records.openStaff(bizId, journalled.businessKey).catch(() => null));
    if (!stored) return null;
    try {
      const document = await openStaffCopy(safe, bizId, journalled, stored, owners, unseenFrom);
      await noteStaffCopy(safe, bizId, journalled, owners.isBehind);
      return document;
    } catch (error) {
      if (owners.document) return null;
      throw error;
    }
  }

  if (opened.document && (await isBelowSnapshot(safe, bizId, jw))) {
    const document = await openStaffs({ document: opened.document, isBehind: true }, FROM_THE_START);
    if (document) return { document, own };
  }
  const document = opened.document && (await safe.journal.replay(bizId, journalled, opened.document, jw?.owner));
  if (!document || (journalled && (await hasGap(safe, bizId, journalled, jw)))) {
    const staffs = await openStaffs({ document });
    if (staffs) return { document: staffs, own, note: staffCopyNote(staffs, document ? BEHIND : WAS_DAMAGED) };
  }
  if (!document) throw new DamagedBusiness("Both copies are damaged.");
  return { document, own };
}

const staffCopyNote = (document: Fields, reason: string): SyncNote => ({
  text: `${businessName(openedDocument(document).business.name)} was opened from the staff copy. ${reason} Please check the latest bills.`,
  dupes: [],
});

/** Whether staff have started anew from a snapshot that is ahead of the owner's copy: no journal leads from one to the other. */
async function isBelowSnapshot({ journal }: Safe, bizId: string, jw: RecordHead["jw"]): Promise<boolean> {
  const { staffSnap } = await journal.store.meta(bizId).catch(() => ({ staffSnap: undefined }));
  return staffSnap !== undefined && (jw?.owner?.srv ?? -1) < staffSnap;
}

/** The readable entries that lie between the owner's copy and the staff copy. */
async function entriesBetween({ journal }: Safe, bizId: string, keys: JournalKeys, jw: RecordHead["jw"]) {
  const { entries } = await journal.readJournal(bizId, keys);
  return entries.filter(({ seq }) => seq > (jw?.owner?.seq ?? 0) && seq <= (jw?.staff?.seq ?? 0));
}

/** After a replay: whether the journal has lost entries that the staff copy contains and the owner's does not. */
async function hasGap(safe: Safe, bizId: string, keys: JournalKeys, jw: RecordHead["jw"]): Promise<boolean> {
  if (!jw?.owner || !jw.staff || jw.staff.seq <= jw.owner.seq) return false;
  const stored = await safe.journal.store.count(bizId, jw.owner.seq, jw.staff.seq).catch(() => 0);
  const readable = safe.journal.hasUnread(bizId) ? (await entriesBetween(safe, bizId, keys, jw)).length : stored;
  return readable < Math.max(stored, jw.staff.ahead ?? 0);
}

/** The staff copy with its sealed parts opened, and with what the journal has beyond it. */
async function openStaffCopy(
  safe: Safe,
  bizId: string,
  keys: JournalKeys,
  stored: Fields,
  owners: Owners,
  unseenFrom?: JournalWatermark,
): Promise<Fields> {
  const { jw } = safe.records.readHead(bizId) ?? {};
  const document = await unboxStaffCopy(safe, stored, keys.ownerOnlyKey, owners);
  // Entries that it contains would undo what a lost one changed later; only the owner's can hold what staff did not see.
  const hasOwners = (await entriesBetween(safe, bizId, keys, jw)).some(({ by }) => by === "owner");
  return safe.journal.replay(bizId, keys, document, jw?.staff, unseenFrom ?? (hasOwners ? jw?.owner : jw?.staff));
}

/** Staff can write anything there: what only the owner books, and what only he takes out, is as his own copy has it. */
export async function unboxStaffCopy(
  { boxing }: Safe,
  stored: Fields,
  ownerOnlyKey: string | null,
  { document: owners, isBehind = false }: Owners,
): Promise<Fields> {
  const { document } = await boxing.unboxDocument(withSealedPay(stored), ownerOnlyKey, owners ?? undefined);
  return withOwnersRecords(withStaffCosts(wholeDocument(document, owners ?? undefined), stored), owners, isBehind);
}

/**
 * From here on the owner works with what staff have written: no snapshot of it goes up, which would vouch for it, before
 * he has taken over one with a proof. He looks for one, unless the copy has work that the journal has lost: that would go.
 */
export async function noteStaffCopy(safe: Safe, bizId: string, keys: JournalKeys, isBehind = false): Promise<void> {
  const { store, queued } = safe.journal;
  const meta = await store.meta(bizId).catch(() => null);
  if (!meta?.joined) return;
  const isWhole = isBehind || !(await hasGap(safe, bizId, keys, safe.records.readHead(bizId)?.jw));
  const value: JournalMeta = { ...meta, unproven: 1, ...(isWhole && { seeks: 1 }) };
  await queued(() => store.change({ meta: { biz: bizId, value } }));
}

/**
 * The business in a staff copy out of a file. What only the owner sets is as he had set it: once it is imported, all of it
 * counts as his word.
 */
export async function readStaffCopy(
  safe: Safe,
  stored: Fields,
  ownerOnlyKey: string | null,
  owners: Fields | null,
): Promise<Fields> {
  const books = openedDocument(await unboxStaffCopy(safe, stored, ownerOnlyKey, { document: owners, isBehind: true }));
  return persistedDocument(asOwnerSaid(books, owners ? openedDocument(owners) : undefined).books) as Fields;
}

/** Gives its cost to what staff have sold: in their stored copy, that has no sealed part. */
function withStaffCosts(document: Fields, stored: Fields): Fields {
  const ops = ["sales", "creditNotes"].flatMap((k) => {
    const staffMade = new Set(recordsIn(stored[k]).flatMap(({ _o, id }) => (_o ? [] : [id])));
    const records = recordsIn(document[k]).filter(({ id }) => staffMade.has(id));
    return records.map((v) => ({ k, id: v.id as string, v }));
  });
  return applyRuns(document, [{ ops, mode: "had", lacksCosts: true }]);
}
