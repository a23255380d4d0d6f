import { followsServer } from "@/store/records/deletedRecords";
import { LOG, isUndo, withOwnersFields } from "../staff/ownerOnly";
import { type Word, laterWord } from "../staff/ownersWord";
import { type Meeting, applyChange } from "./applyChange";
import { type Draft, createDraft } from "./draft";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import type { SealedEntry } from "./journalStore";
import { deepEqual, mergeMultiset } from "./merge3";
import { buyerFields, isMergeable, leavesDeleted } from "./mergeable";
import { DELETED } from "./notesIn";

/**
 * How changes meet a document: "abs" takes them as they are, "new" adds another device's change to what is there,
 * "had" repeats changes that the document holds already, without counting them twice.
 */
type ApplyMode = "abs" | "new" | "had";

/** The changes of one journal entry. */
export interface Run {
  ops: JournalOp[];
  /** The entry itself, where it has to be kept should it fail. */
  entry?: SealedEntry;
  mode: ApplyMode;
  /** An entry of this device before which the server may still have entries that the device has not seen. */
  ahead?: boolean;
  /** The document holds it in the server's order already. */
  settled?: boolean;
  /** By staff, who do not see what goods cost; this device does. */
  lacksCosts?: boolean;
  /** Made by the user while these books were worked out from others' changes. */
  onTop?: boolean;
}

/** The document with the changes in it, and nothing worked out anew. The document itself stays as it is. */
export function applyOps<T extends object>(document: T, ops: JournalOp[], mode: ApplyMode = "abs"): T {
  const draft = createDraft(document as Fields);
  const renewed: Renewed = new Set();
  for (const op of ops) writeOp(draft, op, { mode }, renewed);
  return draft.document() as T;
}

/** What a merge has written whole, as "key" or "key/id": whatever it had counted of later entries is gone from it. */
export type Renewed = Set<string>;

/** Puts one change into the draft. */
export function writeOp(draft: Draft, op: JournalOp, { mode, ahead = false }: Omit<Run, "ops">, renewed: Renewed) {
  const { k, id } = op;
  const how = { ahead, counted: mode === "had" && !renewed.has(k) && !renewed.has(`${k}/${id}`) };
  if (op.o) {
    const list = draft.get(k);
    if (Array.isArray(list)) draft.set(k, reordered(list, op.o));
  } else if (id === undefined) {
    if (op.was === undefined) renewed.add(k);
    draft.set(k, changedKey(draft.get(k), op, mode, how));
  } else {
    const { at, record } = draft.find(k, id, op.i);
    if (op.d) {
      if (record) draft.remove(k, at);
    } else if (record) {
      const changed =
        k === LOG
          ? mergedRecord(record, ofWrittenLine(op, record), how)
          : mode === "abs" || isNoteOfFile(op)
            ? wholeRecord(record, op)
            : mergedRecord(record, op, how);
      if (!deepEqual(changed, record)) draft.replace(k, at, changed);
    } else if (!op.f || (!ahead && !leavesDeleted(k, op.f))) {
      // A change brings back a deleted record, once it has its place.
      draft.insert(k, op.i ?? Infinity, op.v as Fields);
      renewed.add(`${k}/${id}`);
    }
  }
}

/**
 * Whether a restored file brings the note of a deleted bill. The bill itself goes in the same entry, perhaps with a payment
 * that the file does not know, and has just left a note with that.
 */
const isNoteOfFile = ({ k, f, v }: JournalOp) => k === DELETED && !f && isFields(v) && !followsServer(v);

/** A line of the activity log stays as it was written: of a change, only its undo counts, and that once. */
const ofWrittenLine = (op: JournalOp, { undoneAt }: Fields): JournalOp => ({
  ...op,
  f: (op.f ?? []).filter((field) => (isUndo(field) && !(undoneAt && field === "undo")) || field === "_o"),
});

function changedKey(now: unknown, { k, d, v, f, was }: JournalOp, mode: ApplyMode, how: Meeting): unknown {
  if (d) return undefined;
  let changed = v;
  if (f && isFields(now)) {
    const [incoming, former] = [v as Fields, isFields(was) && mode !== "abs" ? was : {}];
    changed = withFields(now, f, (field) => {
      if (field === "ownersWord") return laterWord(now[field] as Word, incoming[field] as Word);
      return field in former
        ? applyChange({ was: former[field], v: incoming[field], now: now[field] }, how, field, k)
        : incoming[field];
    });
  } else if (was !== undefined && mode !== "abs") changed = applyChange({ was, v, now }, how, k);
  else if (k === "business" && isFields(v)) changed = withOwnersFields(v, now);
  return deepEqual(changed, now) ? now : changed;
}

/** The named records in their new order, behind all others. */
function reordered(list: unknown[], ids: string[]): unknown[] {
  const place = new Map(ids.map((id, at) => [id, at]));
  const placeIn = (element: unknown) => (isFields(element) ? place.get(element.id as string) : undefined);
  const others = list.filter((element) => placeIn(element) === undefined);
  const named = list.filter((element) => placeIn(element) !== undefined);
  return [...others, ...named.sort((a, b) => placeIn(a)! - placeIn(b)!)];
}

function wholeRecord(record: Fields, { v, u, f, was }: JournalOp): Fields {
  // An edit that leaves the photo of an item alone comes without it.
  const keepsPhoto = f && !f.includes("image") && "image" in record;
  const whole = keepsPhoto ? { image: record.image, ...(v as Fields) } : (v as Fields);
  if (!u || !(u in record)) return whole;
  const lines = (fields: unknown) => (isFields(fields) && Array.isArray(fields[u]) ? fields[u] : []);
  // The record may hold the lines that came already.
  return { ...whole, [u]: [...mergeMultiset([...lines(was), ...lines(v)], lines(record), []), ...lines(v)] };
}

function mergedRecord(record: Fields, { k, v, f, was }: JournalOp, how: Meeting): Fields {
  const incoming = v as Fields;
  const former = isFields(was) ? was : {};
  return withFields(record, f ?? Object.keys({ ...record, ...incoming }), (field) => {
    // Later releases tell what more lists were, null where there was none: so these join here, too.
    const isTold = typeof former[field] === "object" && !buyerFields(k).includes(field);
    if (!isTold && !isMergeable(field, k)) return incoming[field];
    return f
      ? applyChange({ was: former[field], v: incoming[field], now: record[field] }, how, field, k)
      : record[field];
  });
}

/** A copy with new values in the named fields; one without a value goes. */
function withFields(record: Fields, fields: string[], valueOf: (field: string) => unknown): Fields {
  const changed = { ...record };
  for (const field of fields) {
    const value = valueOf(field);
    if (value === undefined) delete changed[field];
    else changed[field] = value;
  }
  return changed;
}
