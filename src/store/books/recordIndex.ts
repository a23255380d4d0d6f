interface Entry<T> {
  record: T;
  /** Where the record stands in its list: only comparing ranks has a meaning. */
  rank: number;
  keys: readonly string[];
  amount: number;
}

interface Group<T> {
  entries: Set<Entry<T>>;
  amount: number;
}

/** Finds the records of a long list by key, without walking the list. */
export interface RecordIndex<T> {
  /** The records under any of the keys, in the order of the list. */
  find(list: readonly T[], keys: readonly string[]): T[];
  /** The sum of the amounts under keys that share no record. */
  sum(list: readonly T[], keys: readonly string[]): number;
}

/**
 * Keeps the records of one list by their keys. It learns of changes by itself: records never change in place, so
 * whatever is no longer the same object was changed, and only that is worked out again.
 */
export function createRecordIndex<T extends object>(
  keysOf: (record: T) => readonly string[],
  amountOf: (record: T) => number = () => 0,
): RecordIndex<T> {
  const groups = new Map<string, Group<T>>();
  const entries = new Map<T, Entry<T>>();
  let known: readonly T[] = [];

  function add(record: T) {
    const entry = { record, rank: 0, keys: keysOf(record), amount: amountOf(record) };
    entries.set(record, entry);
    for (const key of entry.keys) {
      let group = groups.get(key);
      if (!group) groups.set(key, (group = { entries: new Set(), amount: 0 }));
      group.entries.add(entry);
      group.amount += entry.amount;
    }
  }

  function remove(record: T) {
    const entry = entries.get(record);
    entries.delete(record);
    for (const key of entry?.keys ?? []) {
      const group = groups.get(key);
      if (!entry || !group?.entries.delete(entry)) continue;
      group.amount -= entry.amount;
      if (group.entries.size === 0) groups.delete(key);
    }
  }

  /** Works out again what lies between the unchanged start and the unchanged end of the list. */
  function follow(list: readonly T[]) {
    if (list === known) return;
    const shorter = Math.min(known.length, list.length);
    let start = 0;
    while (start < shorter && known[start] === list[start]) start++;
    let end = 0;
    while (end < shorter - start && known[known.length - 1 - end] === list[list.length - 1 - end]) end++;

    const gone = new Set(known.slice(start, known.length - end));
    const fresh = list.slice(start, list.length - end);
    for (const record of fresh) if (!gone.delete(record)) add(record);
    gone.forEach(remove);
    rankBetween(list[start - 1], fresh, list[list.length - end], list);
    known = list;
  }

  /** Gives records ranks between those of their neighbours, so that a new bill does not renumber all others. */
  function rankBetween(before: T | undefined, fresh: readonly T[], after: T | undefined, list: readonly T[]) {
    const room = fresh.length + 1;
    const next = after && entries.get(after)!.rank;
    const low = before ? entries.get(before)!.rank : (next ?? 0) - room;
    const step = ((next ?? low + room) - low) / room;
    fresh.forEach((record, index) => (entries.get(record)!.rank = low + step * (index + 1)));
    if (step < 1e-6) list.forEach((record, index) => (entries.get(record)!.rank = index));
  }

  return {
    find(list, keys) {
      follow(list);
      const found = new Set<Entry<T>>();
      for (const key of keys) groups.get(key)?.entries.forEach((entry) => found.add(entry));
      return [...found].sort((a, b) => a.rank - b.rank).map((entry) => entry.record);
    },
    sum(list, keys) {
      follow(list);
      return keys.reduce((total, key) => total + (groups.get(key)?.amount ?? 0), 0);
    },
  };
}
