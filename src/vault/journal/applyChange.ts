import { mergedPieces } from "@/base/dotted";
import { type Fields, isFields } from "./journalOps";
import { deepEqual, merge3, mergeMultiset } from "./merge3";
import { type IdOf, addUp, byNumber, idIn, isAdditive, isKeyed, isLog, firstNumber, unbounces } from "./mergeable";

/** What a device made of a value, and what that value is here now. */
export interface Change<T = unknown> {
  was: T;
  v: T;
  now: T;
}

/** How a change meets this device's value. */
export interface Meeting {
  /** What the change adds is in the value already. */
  counted: boolean;
  /** The change has not come back from the server yet: it brings back nothing that was deleted. */
  ahead: boolean;
}

/**
 * A mergeable value with one device's change in it. Quantities, log lines and a patient's allergies add up, once and
 * in any order. All else is written each time, so the last change holds: see docs/merging.md.
 */
export function applyChange(change: Change, how: Meeting, field: string, parent = ""): unknown {
  const { was, v, now } = change;
  if (deepEqual(was, v) || unbounces(field, change)) return now;
  if (!how.counted && deepEqual(was, now)) return v;
  if (field === "allergies" && parent === "clinicPatients")
    return mergedPieces(was as string, v as string, now as string);
  const all = (isKind: (value: unknown) => boolean) =>
    [was, v, now].every((value) => value === undefined || value === null || isKind(value));

  if (isAdditive(field, parent) && all((value) => typeof value === "number"))
    return changedCount(change as Change<number | undefined>, how, firstNumber(field, parent));
  if (all(Array.isArray)) {
    const list = changedList({ was: was ?? [], v: v ?? [], now: now ?? [] } as Change<unknown[]>, how, field);
    return list.length > 0 ? list : v && list;
  }
  // Only a map of quantities is there, empty, before anybody writes it.
  if (all(isFields) && (isAdditive("*", field) || (v && now))) {
    const fields = changedFields({ was: was ?? {}, v: v ?? {}, now: now ?? {} } as Change<Fields>, how, field);
    return Object.keys(fields).length > 0 ? fields : v && fields;
  }
  return v;
}

/** A quantity that was removed goes only when nothing is left of it. */
function changedCount({ was, v, now }: Change<number | undefined>, { counted }: Meeting, start: number) {
  if (v === undefined && now === undefined) return undefined;
  const count = counted ? (now ?? start) : addUp(was ?? start, now ?? start, v ?? start);
  return v === undefined && count === start ? undefined : count;
}

function changedFields({ was, v, now }: Change<Fields>, how: Meeting, parent: string): Fields {
  const changed = { ...now };
  for (const field of new Set([...Object.keys(was), ...Object.keys(v)])) {
    const value = applyChange({ was: was[field], v: v[field], now: now[field] }, how, field, parent);
    if (value === undefined) delete changed[field];
    else changed[field] = value;
  }
  return changed;
}

function changedList(change: Change<unknown[]>, how: Meeting, field: string): unknown[] {
  const { was, v, now } = change;
  if (isLog(field)) return how.counted ? now : mergeMultiset(was, now, v);
  const lists = [was, v, now];
  if (lists.every((list) => list.every((element) => typeof element === "string"))) return changedIds(change);
  const idOf = idIn(field, ...lists);
  if (lists.every((list) => isKeyed(list, idOf) && new Set(list.map(idOf)).size === list.length))
    return changedRecords(change as Change<Fields[]>, how, field, idOf);
  return how.counted ? now : (merge3(was, now, v, { prefer: "remote" }, field) as unknown[]);
}

/** A list of ids, the newest first, holds each of them once. */
function changedIds({ was, v, now }: Change<unknown[]>): unknown[] {
  const [before, after, here] = [new Set(was), new Set(v), new Set(now)];
  const added = v.filter((id) => !before.has(id) && !here.has(id));
  return [...added, ...now.filter((id) => after.has(id) || !before.has(id))];
}

function changedRecords({ was, v, now }: Change<Fields[]>, how: Meeting, list: string, idOf: IdOf): Fields[] {
  const byId = (records: Fields[]) => new Map(records.map((record) => [idOf(record), record]));
  const [before, after, here] = [byId(was), byId(v), byId(now)];
  const changed = (id: unknown) => {
    const change = { was: before.get(id), v: after.get(id), now: here.get(id) };
    if (deepEqual(change.was, change.v)) return change.now;
    return (idOf === byNumber ? changedBatch : changedRecord)(change, how, list);
  };
  return [...new Set([...here.keys(), ...after.keys()])].map(changed).filter((record) => record !== undefined);
}

/** A payment, a task: added, removed or brought back whole, else changed field by field. */
function changedRecord({ was, v, now }: Change<Fields | undefined>, how: Meeting, list: string) {
  // Only a milestone that its author saw unpaid can be deleted: the money that came in meanwhile stays.
  if (!v && list === "milestones" && now?.paid && !was?.paid) return now;
  if (!was || !v) return v;
  if (!now) return how.ahead ? undefined : v;
  return changedFields({ was, v, now }, how, list);
}

/** A batch that is not there holds nothing, and one that was removed stays while it holds goods. */
function changedBatch({ was = {}, v, now }: Change<Fields | undefined>, how: Meeting, list: string) {
  if (v) return changedFields({ was, v, now: now ?? { ...v, qty: 0 } }, how, list);
  const qty = applyChange({ was: was.qty, v: undefined, now: now?.qty }, how, "qty", list);
  return qty === undefined ? undefined : { ...now, qty };
}
