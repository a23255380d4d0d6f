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
  let known: readonly T[] = [];
  let entries: Entry<T>[] = [];

  function add(record: T): Entry<T> {
    const entry = { record, rank: 0, keys: keysOf(record), amount: amountOf(record) };
    for (const key of entry.keys) {
      const group = groups.get(key) ?? { entries: new Set(), amount: 0 };
      group.entries.add(entry);
      group.amount += entry.amount;
      groups.set(key, group);
    }
    return entry;
  }

  function remove(entry: Entry<T>) {
    for (const key of entry.keys) {
      const group = groups.get(key);
      if (!group?.entries.delete(entry)) continue;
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

    const rest = entries.slice(known.length - end);
    const gone = new Map(entries.slice(start, known.length - end).map((entry) => [entry.record, entry]));
    const fresh = list.slice(start, list.length - end).map((record) => {
      const entry = gone.get(record) ?? add(record);
      gone.delete(record);
      return entry;
    });
    gone.forEach(remove);

    // New ranks lie between those of the neighbours, so that a new bill does not renumber all others.
    const low = entries[start - 1]?.rank ?? (rest[0]?.rank ?? 0) - fresh.length - 1;
    const step = ((rest[0]?.rank ?? low + fresh.length + 1) - low) / (fresh.length + 1);
    fresh.forEach((entry, index) => (entry.rank = low + step * (index + 1)));
    entries = [...entries.slice(0, start), ...fresh, ...rest];
    if (step < 1e-6) entries.forEach((entry, index) => (entry.rank = index));
    known = list;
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
