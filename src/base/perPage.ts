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
      const start = Math.max(0, end - PAGE);
      let kept = known.get(list[end - 1]);
      if (!kept || kept.page.length !== end - start || !isAt(start, list, kept.page)) {
        const page = list.slice(start, end);
        known.set(list[end - 1], (kept = { page, result: workOut(page) }));
      }
      results.push(kept.result);
    }
    return results.reverse();
  };
}

/** Compares where they lie: this looks at each record of long lists, several times for each bill. */
function isAt<T>(start: number, list: readonly T[], page: readonly T[]): boolean {
  for (let place = 0; place < page.length; place++) if (page[place] !== list[start + place]) return false;
  return true;
}
