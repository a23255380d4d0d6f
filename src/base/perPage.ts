const PAGE = 500;

/**
 * Works something out for each page of a long list of records, the newest page first, and keeps it while that page holds the
 * same ones. Pages are counted from the oldest record, so a new bill or a payment changes only one of them.
 */
export function perPage<T extends object, Result>(
  workOut: (page: readonly T[]) => Result,
): (list: readonly T[]) => Result[] {
  // Under the page's oldest record, so that all is forgotten with the books.
  const known = new WeakMap<T, { page: T[]; result: Result }>();
  return (list) => {
    const results: Result[] = [];
    for (let end = list.length; end > 0; end -= PAGE) {
      const page = list.slice(Math.max(0, end - PAGE), end);
      let kept = known.get(list[end - 1]);
      if (!kept || !areSame(kept.page, page)) known.set(list[end - 1], (kept = { page, result: workOut(page) }));
      results.push(kept.result);
    }
    return results.reverse();
  };
}

const areSame = (one: readonly unknown[], other: readonly unknown[]) =>
  one.length === other.length && one.every((record, place) => record === other[place]);
