import { mergedPieces } from "@/base/dotted";
import { type Fields, isFields, recordsIn } from "./journalOps";
import {
  type IdOf,
  addUp,
  byNumber,
  fieldGroups,
  idIn,
  isAdditive,
  isKeyed,
  isLog,
  firstNumber,
  unbounces,
} from "./mergeable";

import { DEEPEST } from "./nesting";

/** Which side wins where both changed the same thing. */
interface MergeOptions {
  prefer: "local" | "remote";
}

const isObject = (value: unknown): value is object => typeof value === "object" && value !== null;

/** Same content. A field without a value counts as missing; what is nested deeper than any record is like nothing else. */
export function deepEqual(a: unknown, b: unknown, levels = 2 * DEEPEST): boolean {
  if (Object.is(a, b)) return true;
  if (!isObject(a) || !isObject(b) || Array.isArray(a) !== Array.isArray(b) || levels === 0) return false;
  if (Array.isArray(a) && Array.isArray(b))
    return a.length === b.length && a.every((element, at) => deepEqual(element, b[at], levels - 1));
  const [one, other] = [present(a as Fields), present(b as Fields)];
  const isSame = (key: string) => deepEqual((a as Fields)[key], (b as Fields)[key], levels - 1);
  return one.length === other.length && one.every(isSame);
}

/**
 * A copy of a business with the lists that it lacks as another copy has them. A release that does not know a list has not
 * deleted it; one that has emptied it writes it empty.
 */
export const withListsOf = (other: Fields, copy: Fields): Fields => ({
  ...copy,
  ...Object.fromEntries(
    Object.entries(other).filter(([key, value]) => Array.isArray(value) && copy[key] === undefined),
  ),
});

const present = (fields: Fields) => Object.keys(fields).filter((key) => fields[key] !== undefined);

/**
 * Brings together what two devices made of the same value since `base`, the last copy that both had. Stock and
 * invoice counters keep what both sides added, records are matched by id, and what was deleted on one side and left
 * alone on the other stays deleted.
 */
export function merge3(
  base: unknown,
  local: unknown,
  remote: unknown,
  options: MergeOptions,
  key = "",
  parent = "",
): unknown {
  if (base !== undefined && deepEqual(base, local)) return remote;
  if (base !== undefined && deepEqual(base, remote)) return local;
  if (typeof base === "number" && typeof local === "number" && typeof remote === "number" && isAdditive(key, parent))
    // The counter of notes and orders follows their highest number, and may have leapt to it on both sides.
    return parent === "invoiceSeqBy" && key.includes("-") ? Math.max(local, remote) : addUp(base, local, remote);
  if ((base === undefined || !isObject(local)) && deepEqual(local, remote)) return local;

  if (unbounces(key, { was: base, v: local, now: remote })) return remote;
  if (unbounces(key, { was: base, v: remote, now: local })) return local;

  if (key === "allergies" && parent === "clinicPatients")
    return mergedPieces(base as string, local as string, remote as string);
  const preferred = options.prefer === "local" ? local : remote;
  if (Array.isArray(local) && Array.isArray(remote)) {
    const before = Array.isArray(base) ? base : [];
    const idOf = idIn(key, local, remote);
    const sides = [local, remote];
    if (sides.every((side) => side.length === 0 || isKeyed(side, idOf)) && sides.some((side) => side.length > 0))
      return mergeRecords(Array.isArray(base) ? base : null, local, remote, options, key, idOf);
    const plain = sides.every((side) => !side.some(isObject));
    return isLog(key) || plain ? mergeMultiset(before, local, remote) : preferred;
  }
  if (isFields(local) && isFields(remote))
    return mergeFields(isFields(base) ? base : null, local, remote, options, key);
  return preferred;
}

function mergeRecords(
  base: unknown[] | null,
  local: Fields[],
  remote: Fields[],
  options: MergeOptions,
  key: string,
  idOf: IdOf,
): Fields[] {
  const byId = (list: unknown[]) => new Map(list.filter(isFields).map((record) => [idOf(record), record]));
  const [before, here, there] = [byId(base ?? []), byId(local), byId(remote)];

  /** Undefined: deleted on one side and left alone on the other. */
  const merged = (id: unknown): Fields | undefined => {
    const [was, mine, theirs] = [before.get(id), here.get(id), there.get(id)];
    // A batch that both sides began was empty before.
    if (mine && theirs)
      return merge3(was ?? (base && idOf === byNumber ? {} : undefined), mine, theirs, options, key) as Fields;
    const only = mine ?? theirs;
    return was && deepEqual(was, only) ? undefined : only;
  };

  // Records added on the other side follow the nearest one before them that both sides have.
  const added = new Map<unknown, Fields[]>();
  let after: unknown;
  for (const id of remote.map(idOf)) {
    const record = here.has(id) ? undefined : merged(id);
    if (here.has(id)) after = id;
    else if (record && added.has(after)) added.get(after)!.push(record);
    else if (record) added.set(after, [record]);
  }
  const kept = local.map(idOf).flatMap((id) => {
    const record = merged(id);
    return record ? [record, ...(added.get(id) ?? [])] : [];
  });
  return [...(added.get(undefined) ?? []), ...kept];
}

/** Lines that are written alike have the same first text. */
function firstText(line: unknown): string {
  if (isFields(line)) for (const field in line) if (typeof line[field] === "string") return line[field];
  return "";
}

/** The lines of both sides, each as often as they make it together; ours first. */
export function mergeMultiset(base: unknown[], local: unknown[], remote: unknown[]): unknown[] {
  // Only a line of the base can go: the rest of a long log need not be written out.
  const inBase = new Set(base.map(firstText));
  const mayGo = (element: unknown) => inBase.has(firstText(element));
  const allowed = new Map<string, number>();
  const count = (list: unknown[], by: number) =>
    list.filter(mayGo).forEach((element) => {
      const text = JSON.stringify(element);
      allowed.set(text, (allowed.get(text) ?? 0) + by);
    });
  count(local, 1);
  count(remote, 1);
  count(base, -1);
  return [...local, ...remote].filter((element) => {
    if (!mayGo(element)) return true;
    const text = JSON.stringify(element);
    const left = allowed.get(text) ?? 0;
    allowed.set(text, left - 1);
    return left > 0;
  });
}

function mergeFields(base: Fields | null, local: Fields, remote: Fields, options: MergeOptions, key: string): Fields {
  const merged: Fields = {};
  for (const field of new Set([...Object.keys(local), ...Object.keys(remote)])) {
    const [was, mine, theirs] = [base?.[field], local[field], remote[field]];
    if (mine !== undefined && theirs !== undefined)
      merged[field] = merge3(
        base && was === undefined ? unwritten(field, key) : was,
        mine,
        theirs,
        options,
        field,
        key,
      );
    else {
      const only = mine === undefined ? theirs : mine;
      if (only !== undefined && (was === undefined || !deepEqual(was, only))) merged[field] = only;
    }
  }
  const preferred = options.prefer === "local" ? local : remote;
  for (const group of fieldGroups(key)) {
    const isChanged = (side: Fields) => group.some((field) => !deepEqual(base?.[field], side[field]));
    if (isChanged(local) && isChanged(remote)) for (const field of group) merged[field] = preferred[field];
  }
  return merged;
}

/** What a value in which changes add up was before either side wrote it. */
function unwritten(field: string, parent: string): unknown {
  if (isAdditive(field, parent)) return firstNumber(field, parent);
  if (field === "stockAt") return {};
  return field === "batches" || isLog(field) ? [] : undefined;
}

/** How a note about merged changes names the records, in this order. */
export const SYNC_NOTE_LABELS: Record<string, string> = {
  sales: "sales",
  invoices: "invoices",
  purchaseBills: "purchase bills",
  creditNotes: "returns",
  salesOrders: "orders",
  products: "items",
  contacts: "parties",
  expenses: "expenses",
};

/** How many records of each collection are new; collections without any are left out. */
export function newRecordCounts(before: Fields, after: Fields, collections: string[]): Record<string, number> {
  const counts: Record<string, number> = {};
  for (const key of collections) {
    const known = new Set(recordsIn(before[key]).map((record) => record.id));
    const fresh = recordsIn(after[key]).filter((record) => !known.has(record.id)).length;
    if (fresh > 0) counts[key] = fresh;
  }
  return counts;
}
