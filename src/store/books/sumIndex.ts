import { differences } from "@/base/lists";

/** The sums of a long list by key, without walking the list. */
export interface SumIndex<T> {
  /** The sum under keys that share no record. */
  sum(list: readonly T[], keys: readonly string[]): number;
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
  const sums = new Map<string, number>();
  let known: readonly T[] = [];
  /** All of `known` from this place on is in the sums. */
  let from = 0;

  function add(record: T, times: 1 | -1) {
    const amount = amountOf(record) * times;
    if (amount !== 0) for (const key of keysOf(record)) sums.set(key, (sums.get(key) ?? 0) + amount);
  }

  function follow(list: readonly T[]) {
    if (list === known && from === 0) return;
    const summed = from > 0 ? known.slice(from) : known;
    const { gone, come } = differences(summed, list);
    for (const record of gone) add(record, -1);
    for (const record of come) add(record, 1);
    known = list;
    from = 0;
  }

  return {
    sum(list, keys) {
      follow(list);
      return keys.reduce((total, key) => total + (sums.get(key) ?? 0), 0);
    },
    prepare(list, count) {
      if (list !== known) {
        if (known.length > from) follow(list);
        else [known, from] = [list, list.length];
      }
      const next = Math.max(0, from - count);
      for (let at = next; at < from; at++) add(known[at], 1);
      from = next;
      return from === 0;
    },
  };
}
