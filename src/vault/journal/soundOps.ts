import { emptyValue, isSaved } from "@/store/records/document";
import { changeEach } from "@/base/lists";
import { LOG } from "../staff/ownerOnly";
import { type JournalOp, isFields, recordsIn } from "./journalOps";
import { withoutDeep } from "./nesting";
import { isKindOf, isWhole, wholeValue } from "./wholeRecords";

const isTexts = (value: unknown) => Array.isArray(value) && value.every((text) => typeof text === "string");

/** The changes of an entry without those that are malformed or name nothing that is saved. */
export const soundOps = (ops: unknown): JournalOp[] =>
  Array.isArray(ops) ? changeEach(ops.flatMap(asLines), withSoundRecord).filter(isSound) : [];

/** Nobody takes lines out of the activity log by writing it anew: what it brings is added. */
const asLines = (op: unknown): unknown =>
  isFields(op) && op.k === LOG && op.id === undefined && Array.isArray(op.v)
    ? recordsIn(op.v).map((v, i) => ({ k: LOG, id: v.id, i, v }))
    : op;

/** A deletion whose record lacks what its list needs still deletes, and nothing else is made of that record. */
const merelyDeleting = ({ k, id }: JournalOp): JournalOp => ({ k, id, d: 1 });

const withSoundRecord = (op: unknown) =>
  isFields(op) && op.d && op.id !== undefined && !isSound(op) ? merelyDeleting(op as unknown as JournalOp) : op;

/** Changes without what is nested too deep. */
export const shallowOps = (ops: JournalOp[]): JournalOp[] => changeEach(ops, shallowOp);

function shallowOp(op: JournalOp): JournalOp {
  const [v, was] = [withoutDeep(op.v), withoutDeep(op.was)];
  return v === op.v && was === op.was ? op : { ...op, v, was };
}

/**
 * The changes of an opened entry without what would leave a page with a record that it cannot show. That follows from the
 * change alone, so it is the same on every device, whatever it has. Nothing else is a reason: a refused bill is a lost bill.
 */
export const wholeOps = (ops: JournalOp[]): JournalOp[] =>
  ops.flatMap((op) => {
    const { k, d, v } = op;
    if (Array.isArray(v)) return { ...op, v: wholeValue(k, v) };
    if (!isFields(v) || isWhole(k, v)) return op;
    return d ? merelyDeleting(op) : [];
  });

function isSound(op: unknown): op is JournalOp {
  if (!isFields(op) || typeof op.k !== "string" || !isSaved(op.k)) return false;
  const { k, id, d, i, v, u, f, o } = op;
  const empty = emptyValue(op.k);
  if (f !== undefined && (!isTexts(f) || (f as string[]).includes("__proto__"))) return false;
  if (o !== undefined) return Array.isArray(empty) && isTexts(o);
  if (id === undefined) {
    // Only a setting that may be unset can be removed.
    if (d) return empty === undefined || empty === null;
    // A list with anything else in it would stop every device that opens or merges it.
    const hasRecords = !Array.isArray(v) || k === "linkInboxDone" || v.every(isFields);
    return hasRecords && isKindOf(k as string, v) && (f === undefined || isFields(v));
  }
  if (!Array.isArray(empty) || typeof id !== "string") return false;
  if (d && v === undefined) return true;
  const hasPlace = i === undefined || (Number.isInteger(i) && (i as number) >= 0);
  return isFields(v) && v.id === id && hasPlace && (u === undefined || u === "stockLog");
}
