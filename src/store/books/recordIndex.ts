import { commonEnds } from "@/base/lists";

/** Records with the same keys, such as the bills of one buyer. */
interface Group<T> {
  keys: readonly string[];
  /** Each record with its place in the list: only comparing two ranks has a meaning. */
  ranks: Map<T, number>;
}

/** Finds the records of a long list by key, without walking the list. */
export interface RecordIndex<T> {
  /** The records under any of the keys, in the order of the list. */
  find(list: readonly T[], keys: readonly string[]): T[];
  /** Takes in up to `count` more records before anybody asks; true when it knows all. */
  prepare(list: readonly T[], count: number): boolean;
}

interface Indexing<T> {
  keysOf(record: T): readonly string[];
  /** A text that tells the keys apart and is quicker to make than they are. */
  labelOf?(record: T): string;
}

/**
 * Keeps the records of one list by their keys. It learns of changes by itself: records never change in place, so
 * whatever is no longer the same object was changed, and only that is worked out again.
 */
export function createRecordIndex<T extends object>({
  keysOf,
  labelOf = (record) => JSON.stringify(keysOf(record)),
}: Indexing<T>): RecordIndex<T> {
  const groups = new Map<string, Group<T>>();
  const byKey = new Map<string, Group<T>[]>();
  let known: readonly T[] = [];
  /** A list that is being taken in from its end: all from this place on is known. */
  let begun: { list: readonly T[]; from: number } | undefined;

  function openGroup(label: string, record: T): Group<T> {
    const group = { keys: [...new Set(keysOf(record))], ranks: new Map<T, number>() };
    groups.set(label, group);
    for (const key of group.keys) {
      const others = byKey.get(key);
      if (others) others.push(group);
      else byKey.set(key, [group]);
    }
    return group;
  }

  function closeGroup(label: string, group: Group<T>) {
    groups.delete(label);
    for (const key of group.keys) {
      const others = byKey.get(key)!.filter((other) => other !== group);
      if (others.length > 0) byKey.set(key, others);
      else byKey.delete(key);
    }
  }

  /** Takes a record in, or moves a known one. */
  function take(record: T, rank: number) {
    const label = labelOf(record);
    const group = groups.get(label) ?? openGroup(label, record);
    group.ranks.set(record, rank);
  }

  function remove(record: T) {
    const label = labelOf(record);
    const group = groups.get(label);
    if (!group?.ranks.delete(record)) return;
    if (group.ranks.size === 0) closeGroup(label, group);
  }

  const rankOf = (record: T | undefined) => record && groups.get(labelOf(record))?.ranks.get(record);

  function endPreparing() {
    if (begun) known = begun.list.slice(begun.from);
    begun = undefined;
  }

  /** Works out again what lies between the unchanged start and the unchanged end of the list. */
  function follow(list: readonly T[]) {
    endPreparing();
    if (list === known) return;
    const { start, end: same } = commonEnds(known, list);
    const end = list.length - same;

    // Ranks lie between those of the neighbours, so that a new bill does not renumber all others.
    const room = end - start + 1;
    const next = rankOf(list[end]);
    const low = rankOf(list[start - 1]) ?? (next ?? 0) - room;
    const step = ((next ?? low + room) - low) / room;

    const gone = new Set(known.slice(start, known.length - same));
    for (let index = start; index < end; index++) {
      gone.delete(list[index]);
      take(list[index], low + step * (index - start + 1));
    }
    gone.forEach(remove);
    if (step < 1e-6) list.forEach(take);
    known = list;
  }

  return {
    find(list, keys) {
      follow(list);
      const found: { record: T; rank: number }[] = [];
      for (const group of new Set(keys.flatMap((key) => byKey.get(key) ?? [])))
        group.ranks.forEach((rank, record) => found.push({ record, rank }));
      return found.sort((one, other) => one.rank - other.rank).map(({ record }) => record);
    },
    prepare(list, count) {
      if (list === known) return true;
      if (begun?.list !== list) {
        endPreparing();
        const { end } = commonEnds(known, list);
        if (end < known.length) {
          follow(list);
          return true;
        }
        begun = { list, from: list.length - end };
      }
      const { from } = begun;
      const next = rankOf(list[from]) ?? 0;
      begun.from = Math.max(0, from - count);
      for (let place = begun.from; place < from; place++) take(list[place], next - from + place);
      if (begun.from > 0) return false;
      known = list;
      begun = undefined;
      return true;
    },
  };
}
