import type { Sale } from "@/store/records/sales";

const PAGE = 500;

/**
 * Works something out for each page of the sales, the newest page first, and keeps it while that page holds the same
 * records. Pages are counted from the oldest sale, so a new bill or a payment changes only one of them.
 */
export function perPage<T>(workOut: (page: readonly Sale[]) => T): (sales: readonly Sale[]) => T[] {
  // Under the page's oldest sale, so that all is forgotten with the books.
  const known = new WeakMap<Sale, { page: Sale[]; result: T }>();
  return (sales) => {
    const results: T[] = [];
    for (let end = sales.length; end > 0; end -= PAGE) {
      const page = sales.slice(Math.max(0, end - PAGE), end);
      let kept = known.get(sales[end - 1]);
      if (!kept || !areSame(kept.page, page)) known.set(sales[end - 1], (kept = { page, result: workOut(page) }));
      results.push(kept.result);
    }
    return results.reverse();
  };
}

const areSame = (one: Sale[], other: Sale[]) =>
  one.length === other.length && one.every((sale, place) => sale === other[place]);
