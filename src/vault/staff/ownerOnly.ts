import { type Fields, type JournalOp, isFields } from "../journal/journalOps";
import { type Word, laterWord } from "./ownersWord";

/**
 * Begins the name of each new list, and of each new field of records with a sealed part, that staff may not see: so a former
 * release seals it too, although it does not know it.
 */
const OWNERS = "owners";
const isOwners = (name: string) => name.startsWith(OWNERS);

/** Lists of which staff may know no more than that there are records. */
const OWNER_ONLY_COLLECTIONS = [
  "salaries",
  "advances",
  "purchaseBills",
  "supplierPayments",
  "debitNotes",
  "aiChats",
  "assets",
];

/** Of these, staff add nothing either: only the owner pays them. */
export const PAY = ["salaries", "advances"];

/** The activity log. Staff add to it, but what is written there only the owner takes out. */
export const LOG = "auditLogs";

/** What may change of a line of it: whether it can be undone, or was. */
const UNDO = ["undo", "undoneAt", "undoneBy"];
export const isUndo = (field: string) => UNDO.includes(field);

/** What else opens the vault or the owner's mailbox. Staff may not even choose it: see `withoutOwnersFields`. */
const PROFILE_FIELDS = ["smtpPass", "recoveryMethod", "securityQuestion", "recoveryEmail"];

/** Fields that only the owner may see. `business` is the profile, the only one that is no list. */
const FIELDS: Record<string, string[]> = {
  products: ["cost", "costHistory"],
  sales: ["cost"],
  staff: ["salary", "formerPay"],
  creditNotes: ["cost"],
  clinicInventory: ["purchaseCost"],
  suppliers: ["openingBalance"],
  attendanceAudit: ["why"],
  [LOG]: ["summary", "diff", "diffJson", "reason", "failureReason"],
  business: PROFILE_FIELDS,
};

/** Lists of which deleted records are kept among the `deletedRecords`, and may come back. Their sealed part goes along. */
const KEPT_WHEN_DELETED = ["products", "sales", "clinicInventory"];

const OWNER_ONLY_FIELDS: Record<string, string[]> = {
  ...FIELDS,
  deletedRecords: [...new Set(KEPT_WHEN_DELETED.flatMap((list) => FIELDS[list])), "seen"],
};

/** Who wrote an entry of the activity log. Staff see it too, but only the sealed part vouches for an owner. */
const WRITER = ["actorType", "actorId", "actorName"];
const SOME_MEMBER = { actorType: "staff", actorId: "", actorName: "Staff" };

/** Fields of which one inner field is the owner's: purchase costs kept for undoing an import. */
const OWNER_ONLY_INSIDE: Record<string, [field: string, inner: string]> = { [LOG]: ["undo", "importData"] };

/** Lists of which each record's `lines` hold a field that only the owner may see. */
const OWNER_ONLY_LINE_FIELDS: Record<string, string> = { sales: "cost", deletedRecords: "cost" };

/** All of these as one text, which tells whether a copy was sealed by the same rules. */
export const SEALING_RULES = JSON.stringify([
  OWNERS,
  OWNER_ONLY_COLLECTIONS,
  OWNER_ONLY_FIELDS,
  OWNER_ONLY_INSIDE,
  OWNER_ONLY_LINE_FIELDS,
  WRITER,
]);

/** What staff see in place of a hidden value that sums are made of. */
export const STAFF_VIEW_DEFAULTS: Fields = { cost: 0, salary: 0, summary: "" };

/** The sealed part of a record. */
export interface OwnerBox {
  /** The list and the record that it was sealed for; the profile has no id. */
  k: string;
  id?: unknown;
  v: Fields;
  /** Cost of each line. */
  lc?: (number | null)[];
  /** The inner field. */
  n?: unknown;
  /** Of a change: which owner-only fields changed, and their former values. */
  f?: string[];
  w?: Fields;
  /** It vouches that the owner has deleted the record. */
  d?: 1;
}

export const isHidden = (collection: string) => isOwners(collection) || OWNER_ONLY_COLLECTIONS.includes(collection);
export const isPay = (collection: string) => PAY.includes(collection);
/** Whether only the owner deletes such records: his sealed word vouches for it. */
export const isOwnersToDelete = (collection: string) => isPay(collection) || collection === LOG;
export const isBoxed = (collection: string) => isHidden(collection) || collection in OWNER_ONLY_FIELDS;

/** Whether only the owner may see this field of such records. */
export function isOwnerOnly(collection: string, field: string): boolean {
  if (isHidden(collection)) return field !== "id";
  const fields = OWNER_ONLY_FIELDS[collection];
  return fields !== undefined && (isOwners(field) || fields.includes(field));
}

/** Whether only a sealed part can vouch for this field. */
const isVouched = (collection: string, field: string) =>
  isOwners(field) || (collection === "business" && PROFILE_FIELDS.includes(field));

/** Whether a part of this field is sealed, so that a change of it may be a change of the box. */
export const isPartlyHidden = (collection: string, field: string) =>
  (field === "lines" && collection in OWNER_ONLY_LINE_FIELDS) || OWNER_ONLY_INSIDE[collection]?.[0] === field;

/** Whether this field says who wrote an entry of the activity log. */
export const isWriter = (collection: string, field: string) => collection === LOG && WRITER.includes(field);

/** Whether an entry of the activity log says that somebody else than the owner has written it: "Owner" would pass for him. */
export const isOthers = ({ actorType }: { actorType?: unknown }) =>
  actorType === "staff" || actorType === "system" || actorType === "integration";

/** An entry of the activity log without a sealed part of its own: no owner has written it. */
export const byStaff = (entry: Fields): Fields => (isOthers(entry) ? entry : { ...entry, ...SOME_MEMBER });

/** What a sealed part may bring to this record: only what is the owner's there. Null when it was sealed for another. */
export function boxFor(collection: string, record: Fields, box: OwnerBox): OwnerBox | null {
  const isKept = (deleted: string, list: string) => deleted === "deletedRecords" && KEPT_WHEN_DELETED.includes(list);
  const isOfList = box.k === collection || isKept(box.k, collection) || isKept(collection, box.k);
  if (!isOfList || box.id !== record.id) return null;
  const isHis = (field: string) => isOwnerOnly(collection, field) || isWriter(collection, field);
  const his = (fields: Fields) => Object.fromEntries(Object.entries(fields).filter(([field]) => isHis(field)));
  return { ...box, v: his(box.v), ...(box.w && { w: his(box.w) }) };
}

/**
 * A record that comes back out of its note among the `deletedRecords`, as this list takes it. Staff can write notes too, and
 * could else have the cost of an item come back on a deal, where everybody reads it.
 */
export function asBackIn(collection: string, record: Fields): Fields {
  const isTheirs = (field: string) => isOwnerOnly("deletedRecords", field) && !isOwnerOnly(collection, field);
  const fields = Object.keys(record).filter((field) => !isTheirs(field));
  const back = Object.fromEntries(fields.map((field) => [field, record[field]]));
  const lineField = OWNER_ONLY_LINE_FIELDS.deletedRecords;
  if (!(collection in OWNER_ONLY_LINE_FIELDS) && Array.isArray(back.lines))
    back.lines = mapLines(back.lines, ({ [lineField]: _cost, ...line }) => line);
  return back;
}

const mapLines = (lines: unknown[], change: (line: Fields, at: number) => Fields) =>
  lines.map((line, at) => (isFields(line) ? change(line, at) : line));

/**
 * Divides a record into what staff may see and what is sealed. No box: nothing of it is the owner's alone. A sealed part
 * that did not open stays only where the owner has entered nothing since.
 */
export function splitRecord(collection: string, record: Fields): { open: Fields; box: OwnerBox | null } {
  const { _o: closed, ...open } = record;
  const parts = divide(collection, open);
  const { v, lc, n } = parts.box;
  const hasValue = Object.keys(v).length > 0 || lc?.some((cost) => cost !== null) || n !== undefined;
  // An empty box vouches for it that the owner has cleared his last field of the profile.
  const isNeeded = hasValue || (!closed && (lc || collection === "business" || isHidden(collection)));
  return isNeeded ? parts : { open: record, box: null };
}

/** Takes the owner's part out of the copy of a record. */
function divide(collection: string, open: Fields): { open: Fields; box: OwnerBox } {
  if (isHidden(collection)) {
    const { id, ...v } = open;
    return { open: { id }, box: { k: collection, id, v } };
  }
  const box: OwnerBox = { k: collection, id: open.id, v: {} };
  for (const field of Object.keys(open))
    if (isOwnerOnly(collection, field)) {
      box.v[field] = open[field];
      delete open[field];
    }
  for (const field of WRITER) if (isWriter(collection, field) && field in open) box.v[field] = open[field];
  const lineField = OWNER_ONLY_LINE_FIELDS[collection];
  if (lineField && Array.isArray(open.lines)) {
    box.lc = open.lines.map((line) => (isFields(line) && typeof line[lineField] === "number" ? line[lineField] : null));
    open.lines = mapLines(open.lines, ({ [lineField]: _cost, ...line }) => line);
  }
  const [field, inner] = OWNER_ONLY_INSIDE[collection] ?? [];
  const outer = field && open[field];
  if (field && inner && isFields(outer) && outer[inner] !== undefined) {
    const { [inner]: hidden, ...rest } = outer;
    box.n = hidden;
    open[field] = rest;
  }
  return { open, box };
}

/** Puts a record together again for the owner. `kept` fields were changed by staff and stay as staff set them. */
export function joinRecord(collection: string, record: Fields, box: OwnerBox, kept: string[] = []): Fields {
  const { _o: _, ...whole } = { ...record, ...box.v };
  for (const field of kept) if (field in record) whole[field] = record[field];
  const lineField = OWNER_ONLY_LINE_FIELDS[collection];
  const costs = box.lc;
  if (lineField && costs && Array.isArray(record.lines) && record.lines.length === costs.length)
    whole.lines = mapLines(record.lines, (line, at) =>
      costs[at] === null ? line : { ...line, [lineField]: costs[at] },
    );
  const [field, inner] = OWNER_ONLY_INSIDE[collection] ?? [];
  const outer = field && whole[field];
  if (field && inner && box.n !== undefined && isFields(outer)) whole[field] = { ...outer, [inner]: box.n };
  return whole;
}

/**
 * A record without what only its sealed part can vouch for. A staff member who could write an answer or an address of his
 * own into the profile would reset the owner's PIN with it.
 */
export function withoutOwnersFields(collection: string, record: Fields): Fields {
  const fields = Object.keys(record);
  const open = fields.filter((field) => !isVouched(collection, field));
  return open.length < fields.length ? Object.fromEntries(open.map((field) => [field, record[field]])) : record;
}

/** A change that sets or clears none of these fields outside the sealed part. */
export const withoutOwnersChanges = (op: JournalOp): JournalOp => ({
  ...op,
  ...(isFields(op.v) && { v: withoutOwnersFields(op.k, op.v) }),
  ...(op.f && { f: op.f.filter((field) => !isVouched(op.k, field)) }),
});

/** A new profile from somebody who does not know the owner's fields leaves them as they are. */
export function withOwnersFields(profile: Fields, former: unknown): Fields {
  if (!isFields(former)) return profile;
  const owners = Object.entries(former).filter(([field]) => isVouched("business", field));
  const ownersWord = laterWord(former.ownersWord as Word, profile.ownersWord as Word);
  return { ...Object.fromEntries(owners), ...profile, ...(ownersWord && { ownersWord }) };
}

/** What staff work with: neutral values for hidden ones. The sealed part stays on the record and travels on. */
export function staffView(collection: string, record: Fields): Fields {
  return typeof record._o === "string" ? withNeutralValues(collection, record) : record;
}

function withNeutralValues(collection: string, record: Fields): Fields {
  const seen = { ...record };
  for (const field of neutralFields(collection)) if (!(field in seen)) seen[field] = STAFF_VIEW_DEFAULTS[field];
  const lineField = OWNER_ONLY_LINE_FIELDS[collection];
  if (lineField && Array.isArray(seen.lines))
    seen.lines = mapLines(seen.lines, (line) => (lineField in line ? line : { ...line, [lineField]: 0 }));
  return seen;
}

/** The hidden fields in whose place staff see a neutral value. */
const neutralFields = (collection: string) =>
  (OWNER_ONLY_FIELDS[collection] ?? []).filter((field) => field in STAFF_VIEW_DEFAULTS);

/** A change as staff see it who did not make it; null when all of it is hidden. */
export function staffChange(op: JournalOp): JournalOp | null {
  const { k, v, f, was } = op;
  if (!isFields(v)) return op;
  if (isHidden(k)) return null;
  const { open, box } = splitRecord(k, v);
  const isSealed = "_o" in v;
  const seen = { ...op, v: box || isSealed ? withNeutralValues(k, isSealed ? { ...open, _o: v._o } : open) : v };
  if (isFields(was)) seen.was = Object.fromEntries(Object.entries(was).filter(([field]) => !isOwnerOnly(k, field)));
  if (!f) return seen;
  // What he has bought at himself is no longer the cost once somebody else has changed it.
  const isChanged = f.includes("_o") || f.some((field) => isOwnerOnly(k, field));
  return { ...seen, f: [...f.filter((field) => !isOwnerOnly(k, field)), ...(isChanged ? neutralFields(k) : [])] };
}
