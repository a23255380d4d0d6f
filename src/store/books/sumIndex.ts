import { differences } from "@/base/lists";

/** The sums of a long list by key, without walking the list. */
export interface SumIndex<T> {
  /** The sum under keys that share no record. */
  sum(list: readonly T[], keys: readonly string[]): number;
  /** The records that make up this sum, in no order. */
  summed(list: readonly T[], keys: readonly string[]): T[];
  /** Takes in up to `count` more records before anybody asks; true when it knows all. */
  prepare(list: readonly T[], count: number): boolean;
}

/**
 * Keeps one sum for each key. Records never change in place, so a changed one is a new one that takes the place of the
 * old. Those that add nothing cost next to nothing, and most bills are paid.
 */
export function createSumIndex<T extends object>(
  keysOf: (record: T) => readonly string[],
  amountOf: (record: T) => number,
): SumIndex<T> {
  const sums = new Map<string, { total: number; records: Set<T> }>();
  let known: readonly T[] = [];
  /** All of `known` from this place on is in the sums. */
  let from = 0;

  function add(record: T) {
    const amount = amountOf(record);
    if (amount === 0) return;
    for (const key of keysOf(record)) {
      const sum = sums.get(key);
      if (sum) {
        sum.total += amount;
        sum.records.add(record);
      } else sums.set(key, { total: amount, records: new Set([record]) });
    }
  }

  function remove(record: T) {
    const amount = amountOf(record);
    if (amount === 0) return;
    for (const key of keysOf(record)) {
      const sum = sums.get(key)!;
      sum.total -= amount;
      sum.records.delete(record);
    }
  }

  function follow(list: readonly T[]) {
    if (list === known && from === 0) return;
    const summed = from > 0 ? known.slice(from) : known;
    const { gone, come } = differences(summed, list);
    gone.forEach(remove);
    come.forEach(add);
    known = list;
    from = 0;
  }

  return {
    sum(list, keys) {
      follow(list);
      return keys.reduce((total, key) => total + (sums.get(key)?.total ?? 0), 0);
    },
    summed(list, keys) {
      follow(list);
      return keys.flatMap((key) => [...(sums.get(key)?.records ?? [])]);
    },
    prepare(list, count) {
      if (list !== known) {
        if (known.length > from) follow(list);
        else [known, from] = [list, list.length];
      }
      const next = Math.max(0, from - count);
      for (let at = next; at < from; at++) add(known[at]);
      from = next;
      return from === 0;
    },
  };
}
