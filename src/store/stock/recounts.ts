import { sumOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Product } from "../records/stock";
import { countsToday, precisionOf, roundQty, roundRate, UNIT_BY_ID, unitFactor } from "./units";

const unitOf = ({ unit }: Pick<Product, "unit">) => unit ?? "pcs";

/**
 * How much one of the former unit is in the new one, where the units, the packing or an earlier change tell: 12 from the box
 * to the piece.
 */
function factorOf(item: Product, patch: Partial<Product>): number | undefined {
  const after = { ...item, ...patch };
  const [from, to] = [unitOf(item), unitOf(after)];
  if (from === to) return undefined;
  if (after.pack?.unit === from) return after.pack.size;
  if (item.pack?.unit === to) return 1 / item.pack.size;
  const formerUnits = item.recounts?.findLastIndex((former) => unitOf(former) === to) ?? -1;
  return unitFactor(from, to) ?? (formerUnits < 0 ? undefined : 1 / countsToday(item, { formerUnits }));
}

/** How often the new figure of a change has the old one; nothing where either is 0 or stays. */
const ratioOf = (before = 0, after = before) =>
  before && before !== after && after / before > 0 ? after / before : undefined;

/** How many times as much the new figures say that the goods are, each by itself: 12 for 2 boxes that become 24 pieces. */
const told = (item: Product, patch: Partial<Product>) =>
  [ratioOf(item.stock, patch.stock), ratioOf(patch.price ?? item.price, item.price)].filter(
    (ratio) => ratio !== undefined,
  );

const isNearer = (ratio: number, by: number) => Math.abs(Math.log(ratio / by)) < Math.abs(Math.log(ratio));

/**
 * How much one of an item's former unit is in its new one; nothing where only the name of the unit was wrong. `answer` is
 * what the user says of it.
 */
export function recountOf(item: Product, patch: Partial<Product>, answer?: number): number | undefined {
  const by = answer ?? factorOf(item, patch);
  const isMeant = by && (answer || told(item, patch).some((ratio) => isNearer(ratio, by)));
  return isMeant && by !== 1 ? by : undefined;
}

/** Two units of which the user has to say how many of one are in the other. */
export interface UnitQuestion {
  larger: string;
  smaller: string;
  /** The factor that an answer stands for. */
  factor(answer: number): number;
}

/** What to ask about a new unit, where neither the units nor the packing tell, and a figure changes with it. */
export function unitQuestion(item: Product, patch: Partial<Product>): UnitQuestion | undefined {
  const [from, to] = [unitOf(item), unitOf({ ...item, ...patch })];
  const changes = (["stock", "price"] as const).some((key) => key in patch && patch[key] !== item[key]);
  if (from === to || !changes || factorOf(item, patch)) return undefined;
  const sizes = Object.keys(UNIT_BY_ID);
  // Where the figures do not tell, the list of units has the larger ones of a kind last.
  const times = sumOf(told(item, patch), Math.log) || sizes.indexOf(from) - sizes.indexOf(to);
  return times < 0
    ? { larger: to, smaller: from, factor: (answer) => 1 / answer }
    : { larger: from, smaller: to, factor: (answer) => answer };
}

/** Whether a bill or an order names an item: then its former unit still counts. Staff do not see what was bought. */
export function isOnPaper({ sales, invoices, purchaseBills, salesOrders }: BusinessDocument, item: Product): boolean {
  const names = ({ productId }: { productId?: string }) => productId === item.id;
  return (
    item.stockLog?.some(({ reason }) => reason === "purchase") ||
    sales.some((sale) => names(sale) || sale.lines?.some(names)) ||
    [invoices, purchaseBills, salesOrders].some((papers) => papers.some(({ items }) => items.some(names)))
  );
}

/** The prices of an item for the new unit, unless the user has typed a selling price that is for the former one. */
function pricesFor(item: Product, { price }: Partial<Product>, by: number): Partial<Product> {
  const ratio = ratioOf(price, item.price);
  if (price !== undefined && !(ratio && isNearer(ratio, by))) return {};
  const { mrp, offerPrice, prices, slabs } = item;
  const each = (old: number) => roundRate(old / by);
  const tiers = Object.entries(prices ?? {}).map(([tier, old]) => [tier, old && each(old)]);
  return {
    price: each(item.price),
    ...(mrp && { mrp: each(mrp) }),
    ...(offerPrice && { offerPrice: each(offerPrice) }),
    ...(prices && { prices: Object.fromEntries(tiers) as Product["prices"] }),
    ...(slabs && { slabs: slabs.map((slab) => ({ minQty: roundQty(slab.minQty * by, 4), price: each(slab.price) })) }),
  };
}

/** The decimals of an item in its new unit. In a larger one they hold what it has in the former: 79 pieces are 6.583 dozen. */
function decimalsIn(item: Product, renamed: Partial<Product>, by: number): number {
  const step = by / 10 ** precisionOf(item);
  const needed = by < 1 ? ([0, 1, 2].find((decimals) => Math.abs(roundQty(step, decimals) - step) < 1e-9) ?? 3) : 0;
  return Math.max(precisionOf(renamed), needed);
}

/** An item with all that it has in the unit of some new fields; one of its former units is `by` of these. */
export function recounted(item: Product, patch: Partial<Product>, by: number): Product {
  const { stock, stockAt, batches, cost, lowAt, pack, unit, recounts = [] } = item;
  const renamed = { loose: item.loose, ...patch };
  const unitPrecision = decimalsIn(item, renamed, by);
  const counted = (qty: number) => roundQty(qty * by, unitPrecision);
  // A pack of its own unit tells what is in that, and stays: a box of 12.
  const size = pack && (pack.unit === unitOf(item) ? pack.size : roundQty(pack.size * by, 4));
  return {
    ...item,
    ...pricesFor(item, patch, by),
    ...(cost && { cost: roundQty(cost / by, 6) }),
    ...(lowAt && { lowAt: counted(lowAt) }),
    ...(pack && { pack: size! > 1 ? { ...pack, size: size! } : undefined }),
    ...patch,
    unitPrecision,
    stock: counted(stock),
    ...(stockAt && { stockAt: Object.fromEntries(Object.entries(stockAt).map(([id, qty]) => [id, counted(qty)])) }),
    ...(batches && { batches: batches.map((batch) => ({ ...batch, qty: counted(batch.qty) })) }),
    recounts: [...recounts, { ...(unit && { unit }), unitPrecision: precisionOf(item), by, stock }],
  };
}
