import { type DocumentKey, EMPTY_STATE, PERSISTED_KEYS } from "@/store/records/document";
import { type JournalOp, isFields } from "./journalOps";
import { BY_FIELD } from "./mergeable";

const KEYS = new Set<unknown>(PERSISTED_KEYS);

const isTexts = (value: unknown) => Array.isArray(value) && value.every((text) => typeof text === "string");

/** The changes of an entry without those that are malformed or name nothing that is saved. */
export const soundOps = (ops: unknown): JournalOp[] => (Array.isArray(ops) ? ops.filter(isSound) : []);

function isSound(op: unknown): op is JournalOp {
  if (!isFields(op) || !KEYS.has(op.k)) return false;
  const { k, id, d, i, v, u, f, o } = op;
  const empty = EMPTY_STATE[k as DocumentKey];
  if (f !== undefined && (!isTexts(f) || (f as string[]).includes("__proto__"))) return false;
  if (o !== undefined) return Array.isArray(empty) && isTexts(o);
  if (id === undefined) {
    // Only a setting that may be unset can be removed.
    if (d) return empty === undefined || empty === null;
    // A list with anything else in it would stop every device that opens or merges it.
    const hasRecords = !Array.isArray(v) || k === "linkInboxDone" || v.every(isFields);
    return hasRecords && isKindOf(empty, v) && (f === undefined || BY_FIELD.includes(k as string));
  }
  if (!Array.isArray(empty) || typeof id !== "string") return false;
  if (d && v === undefined) return true;
  const hasPlace = i === undefined || (Number.isInteger(i) && (i as number) >= 0);
  return isFields(v) && v.id === id && hasPlace && (u === undefined || u === "stockLog");
}

function isKindOf(empty: unknown, value: unknown): boolean {
  if (Array.isArray(empty)) return Array.isArray(value);
  if (typeof empty === "number") return Number.isFinite(value);
  return isFields(value) || (value === null && !empty);
}
