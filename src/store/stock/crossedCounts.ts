import { firstOf } from "@/base/dotted";
import { differences, indexById, sumOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Product, StockMove } from "../records/stock";
import { isSame, onlyIn } from "./crossedUnits";

/** The note of a move by which a count has put the stock right. */
export const STOCK_COUNT = "Stock count";

/** Items that the note names one by one. */
const NAMED = 5;

const movedBy = (moves: StockMove[]) => sumOf(moves, ({ delta }) => delta);
const momentOf = ({ date, time }: StockMove) => `${date} ${time}`;

/**
 * Whether goods had moved before the last count of an item, by somebody who did not know of it: then they count twice.
 * Whoever knew went on from a stock that the item has had here since, with or without what else has come.
 */
function isCountedTwice({ stock, stockLog = [] }: Product, now: Product): boolean {
  const at = stockLog.findLastIndex(({ note }) => note === STOCK_COUNT);
  if (at < 0) return false;
  const [count, ...since] = stockLog.slice(at);
  const come = onlyIn(now.stockLog, stockLog);
  const had = since.map((_, from) => stock - movedBy(since.slice(from)));
  had.push(stock, ...[count, ...since].map(({ after }) => after));
  return come.some((move, place) => {
    const found = move.after - move.delta;
    const alone = found - movedBy(come.slice(0, place));
    const knew = had.some((each) => isSame(each, found) || isSame(each, alone));
    // Whoever did not know of the count went on without it.
    if (knew || momentOf(move) > momentOf(count)) had.push(move.after);
    return !knew && move.delta !== 0 && momentOf(move) <= momentOf(count);
  });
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
