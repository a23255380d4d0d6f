import { MERGEABLE } from "./changes";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import { merge3 } from "./merge3";

/**
 * How changes meet a document: "abs" takes them as they are, "new" adds another device's change to what is there,
 * "had" repeats changes that the document holds already, without counting them twice.
 */
export type ApplyMode = "abs" | "new" | "had";

const INCOMING = { prefer: "remote" } as const;

/** The document with the changes in it. The document itself stays as it is. */
export function applyOps<T extends object>(document: T, ops: JournalOp[], mode: ApplyMode = "abs"): T {
  const changed: Fields = { ...(document as Fields) };
  const copied = new Set<string>();

  /** The list under this key, copied before its first change. */
  const listOf = (key: string): Fields[] => {
    if (!copied.has(key)) changed[key] = Array.isArray(changed[key]) ? [...changed[key]] : [];
    copied.add(key);
    return changed[key] as Fields[];
  };

  for (const op of ops) {
    const { k, id } = op;
    if (op.o) {
      if (Array.isArray(changed[k])) changed[k] = reordered(changed[k], op.o);
    } else if (id === undefined) {
      copied.delete(k);
      if (op.d) delete changed[k];
      else if (op.was === undefined || mode === "abs") changed[k] = op.v;
      else if (mode === "new") changed[k] = merge3(op.was, changed[k], op.v, INCOMING, k);
    } else {
      const list = listOf(k);
      const at = placeOf(list, id, op.i);
      if (op.d) {
        if (at >= 0) list.splice(at, 1);
      } else if (at < 0) list.splice(Math.min(op.i ?? list.length, list.length), 0, op.v as Fields);
      else list[at] = mode === "abs" ? wholeRecord(list[at], op) : mergedRecord(list[at], op, mode);
    }
  }
  return changed as T;
}

/** Most records lie where the change says. */
const placeOf = (list: Fields[], id: string, likely = 0) =>
  list[likely]?.id === id ? likely : list.findIndex((record) => record?.id === id);

/** The named records in their new order, behind all others. */
function reordered(list: unknown[], ids: string[]): unknown[] {
  const place = new Map(ids.map((id, at) => [id, at]));
  const placeIn = (element: unknown) => (isFields(element) ? place.get(element.id as string) : undefined);
  const others = list.filter((element) => placeIn(element) === undefined);
  const named = list.filter((element) => placeIn(element) !== undefined);
  return [...others, ...named.sort((a, b) => placeIn(a)! - placeIn(b)!)];
}

const wholeRecord = (record: Fields, { v, u }: JournalOp): Fields =>
  u && u in record ? { ...(v as Fields), [u]: record[u] } : (v as Fields);

function mergedRecord(record: Fields, { k, v, f, was }: JournalOp, mode: ApplyMode): Fields {
  const incoming = v as Fields;
  const former = isFields(was) ? was : {};
  const merged = { ...record };
  for (const field of f ?? new Set([...Object.keys(record), ...Object.keys(incoming)])) {
    if (MERGEABLE.includes(field)) {
      if (!f || mode !== "new") continue;
      const value = merge3(former[field], record[field], incoming[field], INCOMING, field, k);
      if (value === undefined) delete merged[field];
      else merged[field] = value;
    } else if (incoming[field] === undefined) delete merged[field];
    else merged[field] = incoming[field];
  }
  return merged;
}
