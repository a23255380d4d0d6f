import { differences, indexById, sumOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Product, StockMove } from "../records/stock";
import { STOCK_LOG_LIMIT } from "./stockMoves";
import { precisionOf, roundQty } from "./units";

/** The lines that only the first of two stock logs has. */
export function onlyIn(log: StockMove[] = [], other: StockMove[] = []): StockMove[] {
  const known = other.map((move) => JSON.stringify(move));
  return log.filter((move) => {
    const at = known.indexOf(JSON.stringify(move));
    if (at >= 0) known.splice(at, 1);
    return at < 0;
  });
}

export const isSame = (one: number, other: number) => Math.abs(one - other) < 0.001;

/** Whether the stock of an item does not follow from its moves and its units: somebody did not know of a change of unit. */
function isMiscounted(was: Product, now: Product): boolean {
  const [known, all] = [was.recounts ?? [], now.recounts ?? []];
  const { stockLog = [] } = now;
  if (all.length === 0) return false;
  if (known.some(({ by }, at) => all[at]?.by !== by)) return true;
  const come = onlyIn(stockLog, was.stockLog);
  if (come.some(({ formerUnits = 0 }) => formerUnits < known.length)) return true;

  // A full log has lost its oldest lines.
  const isFull = stockLog.length >= STOCK_LOG_LIMIT;
  if (isFull && come.length === stockLog.length) return false;
  const gone = isFull ? [] : onlyIn(was.stockLog, stockLog);
  const movedIn = (moves: StockMove[], unit: number) =>
    sumOf(moves, ({ formerUnits = 0, delta }) => (formerUnits === unit ? delta : 0));
  let { stock } = was;
  for (let unit = known.length; unit <= all.length; unit++) {
    stock += movedIn(come, unit) - movedIn(gone, unit);
    const next = all[unit];
    if (!isSame(stock, next ? next.stock : now.stock)) return true;
    if (next) stock = roundQty(next.stock * next.by, precisionOf(all[unit + 1] ?? now));
  }
  return false;
}

/** What the owner has to hear when an item got another unit while another device worked with it: the stock may be of both. */
export function crossedUnits(before: object, after: object): string[] {
  const { products: former = [] }: Partial<BusinessDocument> = before;
  const { products = [] }: Partial<BusinessDocument> = after;
  const { gone, come } = differences(former, products);
  const known = indexById(gone);
  const crossed = come.filter((item) => known.has(item.id) && isMiscounted(known.get(item.id)!, item));
  return crossed.map(({ name }) => `${name} got another unit while another device worked with it. Count its stock.`);
}
