import { newestLines } from "@/store/activity/newestLines";
import type { AuditEntry } from "@/store/records/activity";
import { persistedDocument } from "@/store/records/document";
import type { SyncNote } from "@/store/session/sessionFields";
import { applyRuns } from "../journal/applyRuns";
import { type Fields, recordsIn } from "../journal/journalOps";
import type { JournalMeta } from "../journal/journalStore";
import type { JournalKeys } from "../journal/openEntry";
import { wholeDocument } from "../journal/wholeRecords";
import { entriesBetween, hasGap } from "./ownerCopy";
import { businessName } from "../record/saving";
import type { JournalWatermark } from "../record/vaultRecord";
import { type Safe, openedDocument } from "../safe";
import { LOG, PAY, isUndo } from "../staff/ownerOnly";
import { asOwnerSaid } from "../staff/ownersWord";

// Loaded on demand: an owner seldom opens a staff copy.

/** What the owner's own copy has, beside a staff copy. */
export interface Owners {
  document: Fields | null;
  /** His other devices have gone on since. */
  isBehind?: boolean;
}

const FROM_THE_START: JournalWatermark = { seq: 0, srv: 0 };

const WAS_DAMAGED = "Your own copy was damaged.";
const BEHIND = "Your own copy lacked some of your staff's work.";

const openedNote = (document: Fields, reason: string): SyncNote => ({
  text: `${businessName(openedDocument(document).business.name)} was opened from the staff copy. ${reason} Please check the latest bills.`,
  dupes: [],
});

/**
 * Opens the staff copy of a business for its owner, with what the journal has beyond it; null when there is none to read.
 * The note tells him where his books are from, unless they are as his other devices have them.
 */
export async function openStaffCopy(
  safe: Safe,
  bizId: string,
  keys: JournalKeys,
  owners: Owners,
): Promise<{ document: Fields; note?: SyncNote } | null> {
  const { jw } = safe.records.readHead(bizId) ?? {};
  const stored = await safe.records.openStaff(bizId, keys.businessKey).catch(() => null);
  if (!stored) return null;
  const unboxed = await unboxStaffCopy(safe, stored, keys.ownerOnlyKey, owners);
  // Entries that it contains would undo what a lost one changed later; only the owner's can hold what staff did not see.
  const hasOwners = (await entriesBetween(safe, bizId, keys, jw)).some(({ by }) => by === "owner");
  const unseenFrom = owners.isBehind ? FROM_THE_START : hasOwners ? jw?.owner : jw?.staff;
  const document = await safe.journal.replay(bizId, keys, unboxed, jw?.staff, unseenFrom);
  await noteStaffCopy(safe, bizId, keys, owners.isBehind);
  if (owners.isBehind) return { document };
  return { document, note: openedNote(document, owners.document ? BEHIND : WAS_DAMAGED) };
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
  const value: JournalMeta = { ...meta, unproven: meta.unproven ?? Date.now(), ...(isWhole && { seeks: 1 }) };
  await queued(() => store.change({ meta: { biz: bizId, value } }));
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

/** The owner's records, and behind them what the staff copy has besides. */
function withOthers(owners: unknown, staffs: unknown): Fields[] {
  const own = recordsIn(owners);
  const ids = new Set(own.map(({ id }) => id));
  return [...own, ...recordsIn(staffs).filter(({ id }) => !ids.has(id))];
}

/** A line as the owner has it, undone if staff have done that since. */
const withUndo = (line: Fields, staffs: Fields | undefined): Fields =>
  staffs?.undoneAt && !line.undoneAt
    ? { ...Object.fromEntries(Object.entries(line).filter(([field]) => !isUndo(field))), ...undoOf(staffs) }
    : line;
const undoOf = (line: Fields) => Object.fromEntries(Object.entries(line).filter(([field]) => isUndo(field)));

/** A staff copy without what it has of salaries and advances that the owner has not sealed. */
const withSealedPay = (stored: Fields): Fields => ({
  ...stored,
  ...payOf(stored, ({ id, _o }) => (_o ? [{ id, _o }] : [])),
});

const payOf = (books: Fields, taken: (record: Fields) => Fields[]) =>
  Object.fromEntries(PAY.map((list) => [list, recordsIn(books[list]).flatMap(taken)]));

/**
 * That copy once it is opened, with what staff take out of no list: salaries, advances and lines of the activity log are as
 * the owner's own copy has them. That one may lack what his other devices have added: then the sealed ones of the staff
 * copy count too (`isBehind`), as they do where he has no other copy.
 */
export function withOwnersRecords(opened: Fields, owners: Fields | null, isBehind: boolean): Fields {
  const staffs: Fields = { ...opened, ...payOf(opened, (record) => (record._o ? [] : [record])) };
  if (!owners) return staffs;
  const pay = PAY.map((list) => [list, isBehind ? withOthers(owners[list], staffs[list]) : recordsIn(owners[list])]);
  const written = new Map(recordsIn(staffs[LOG]).map((line) => [line.id, line]));
  const log = withOthers(owners[LOG], staffs[LOG]).map((line) => withUndo(line, written.get(line.id)));
  return { ...staffs, ...Object.fromEntries(pay), [LOG]: newestLines(log as unknown as AuditEntry[]) };
}
