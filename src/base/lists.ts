/**
 * Records in lists. Whatever does not change stays the same object, the list itself included, so that nobody redraws,
 * saves or sends it.
 */
export interface WithId {
  id: string;
}

/** What a list on the screen tells its records apart by. */
export const idOf = (record: WithId): string => record.id;

/** The records of a list under their ids, for many look-ups. */
export function indexById<T extends WithId>(list: readonly T[]): Map<string, T> {
  const index = new Map<string, T>();
  for (const record of list) index.set(record.id, record);
  return index;
}

/** Some records of a list, under their ids. It reads no further than it must: those of recent papers are among the first. */
export function pickByIds<T extends WithId>(list: readonly T[], ids: Iterable<string>): Map<string, T> {
  const missing = new Set(ids);
  const found = new Map<string, T>();
  for (let place = 0; missing.size > 0 && place < list.length; place++)
    if (missing.delete(list[place].id)) found.set(list[place].id, list[place]);
  return found;
}

/** Puts texts such as dates in order; the words of a language have an order of their own. */
export function byText(a: string, b: string): number {
  return a < b ? -1 : a > b ? 1 : 0;
}

/** The list with each picked record replaced by what `change` makes of it. */
export function changeWhere<T>(list: T[], picked: (record: T) => boolean, change: (record: T) => T): T[] {
  return list.some(picked) ? list.map((record) => (picked(record) ? change(record) : record)) : list;
}

/** The list with one record replaced by what `change` makes of it. */
export function changeById<T extends WithId>(list: T[], id: string, change: (record: T) => T): T[] {
  const place = list.findIndex((record) => record.id === id);
  if (place < 0) return list;
  // Not `with`: on a list that was ever cloned or built with gaps it takes three times as long.
  const changed = list.slice();
  changed[place] = change(list[place]);
  return changed;
}

/** The list with several records replaced, each by what its own change makes of it. */
export function changeByIds<T extends WithId>(list: T[], changes: ReadonlyMap<string, (record: T) => T>): T[] {
  let changed: T[] | undefined;
  let left = changes.size;
  for (let place = 0; left > 0 && place < list.length; place++) {
    const change = changes.get(list[place].id);
    if (!change) continue;
    changed ??= list.slice();
    changed[place] = change(list[place]);
    left--;
  }
  return changed ?? list;
}

/**
 * The place of a record in a long list, -1 without one. It is looked for outwards from where it probably lies: reading
 * all records of many years takes milliseconds.
 */
export function placeNear<T extends WithId>(list: readonly T[], id: string, likely: number): number {
  const start = Math.min(Math.max(0, Math.round(likely)), list.length);
  for (let [up, down] = [start - 1, start]; up >= 0 || down < list.length; up--, down++) {
    if (list[down]?.id === id) return down;
    if (list[up]?.id === id) return up;
  }
  return -1;
}

/** The list with records put into known places; -1 is none. */
export function withRecords<T>(list: T[], records: readonly { place: number; record: T }[]): T[] {
  const changed = records.filter(({ place, record }) => place >= 0 && list[place] !== record);
  if (changed.length === 0) return list;
  const after = list.slice();
  for (const { place, record } of changed) after[place] = record;
  return after;
}

/** The list with some fields of one record replaced. */
export function patchById<T extends WithId>(list: T[], id: string, patch: Partial<T>): T[] {
  return changeById(list, id, (record) => ({ ...record, ...patch }));
}

/** The list without the records that `gone` picks. */
export function dropWhere<T>(list: T[], gone: (record: T) => boolean): T[] {
  return list.some(gone) ? list.filter((record) => !gone(record)) : list;
}

/** The list without one record. */
export function dropById<T extends WithId>(list: T[], id: string): T[] {
  const place = list.findIndex((record) => record.id === id);
  return place < 0 ? list : list.toSpliced(place, 1);
}

/** The list with new records at its front. On a long list, spreading it or `toSpliced` takes up to three times as long. */
export function putFirst<T>(list: T[], ...records: T[]): T[] {
  return records.concat(list);
}

/** The list with every record as `change` gives it back, which is the same object where nothing changes. */
export function changeEach<T>(list: T[], change: (record: T) => T): T[] {
  const changed = list.map(change);
  return changed.some((record, index) => record !== list[index]) ? changed : list;
}

/**
 * How many records two states of a list have in common at their start, and how many more at their end. `Object.is`, as
 * `===` looks into each record, and on a list of years that fetches megabytes from memory.
 */
export function commonEnds(was: readonly unknown[], now: readonly unknown[]): { start: number; end: number } {
  const shorter = Math.min(was.length, now.length);
  let [start, end] = [0, 0];
  while (start < shorter && Object.is(was[start], now[start])) start++;
  while (end < shorter - start && Object.is(was[was.length - 1 - end], now[now.length - 1 - end])) end++;
  return { start, end };
}

/** What only one of two lists holds. Quick where most is the same, as after a new bill or a changed one. */
export function differences<T>(was: readonly T[], now: readonly T[]): { gone: T[]; come: T[] } {
  if (was === now) return { gone: [], come: [] };
  const { start, end } = commonEnds(was, now);
  // A new record moves all others on by one place: beside it, most are still the same.
  const moved = now.length - was.length;
  const only = (list: readonly T[], other: readonly T[], by: number) => {
    const found: T[] = [];
    for (let at = start; at < list.length - end; at++)
      if (at + by < start || other[at + by] !== list[at]) found.push(list[at]);
    return found;
  };
  return { gone: only(was, now, moved), come: only(now, was, -moved) };
}

/** Records sorted into groups by a key. Groups and records keep the order in which they first come. */
export function groupBy<T, Key>(list: readonly T[], keyOf: (record: T) => Key): Map<Key, T[]> {
  const groups = new Map<Key, T[]>();
  for (const record of list) {
    const key = keyOf(record);
    const group = groups.get(key);
    if (group) group.push(record);
    else groups.set(key, [record]);
  }
  return groups;
}

/** One figure of some records, added up and not rounded; a missing one counts 0. */
export function sumOf<T>(records: readonly T[], figureOf: (record: T) => number | undefined): number {
  return records.reduce((sum, record) => sum + (figureOf(record) || 0), 0);
}
