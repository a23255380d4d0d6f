import { firstOf } from "@/base/dotted";
import { differences, indexById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Product, StockMove } from "../records/stock";
import { onlyIn } from "./crossedUnits";

/** The note of a move by which a count has put the stock right. */
export const STOCK_COUNT = "Stock count";

/** Items that the note names one by one. */
const NAMED = 5;

const momentOf = ({ date, time }: StockMove) => `${date} ${time}`;

/** Whether goods had moved before the last count of an item, which did not know of that: then they count twice. */
function isCountedTwice({ stockLog = [] }: Product, now: Product): boolean {
  const count = stockLog.findLast(({ note }) => note === STOCK_COUNT);
  return (
    count !== undefined &&
    onlyIn(now.stockLog, stockLog).some((move) => move.delta !== 0 && momentOf(move) <= momentOf(count))
  );
}

/** What the owner has to hear when a merge brings goods that had moved before a count that did not know of them. */
export function crossedCounts(before: object, after: object): string[] {
  const { products: former = [] }: Partial<BusinessDocument> = before;
  const { products = [] }: Partial<BusinessDocument> = after;
  const { gone, come } = differences(former, products);
  const known = indexById(gone);
  const twice = come.filter((item) => known.has(item.id) && isCountedTwice(known.get(item.id)!, item));
  if (twice.length === 0) return [];
  const names = firstOf(
    twice.map(({ name }) => name),
    NAMED,
  );
  return [
    `Goods were counted before another device told what it had moved of them, so that counts twice. Count again: ${names}.`,
  ];
}
