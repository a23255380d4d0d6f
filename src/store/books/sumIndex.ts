import { commonEnds } from "@/base/lists";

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
    const { start, end } = commonEnds(summed, list);
    // A new bill moves all others on by one place: beside it, most are still the same.
    const moved = list.length - summed.length;
    const [lastGone, lastNew] = [summed.length - end, list.length - end];
    for (let at = start; at < lastGone; at++)
      if (at + moved < start || list[at + moved] !== summed[at]) add(summed[at], -1);
    for (let at = start; at < lastNew; at++)
      if (at - moved < start || summed[at - moved] !== list[at]) add(list[at], 1);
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
