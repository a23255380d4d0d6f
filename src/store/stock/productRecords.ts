import { clockTime, todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { buyingRate } from "../purchases/unitCost";
import type { Product, StockMove } from "../records/stock";
import { looseQty } from "./inventory";
import { recounted, recountOf } from "./recounts";
import { applyMove } from "./stockMoves";
import { countsToday, precisionOf, roundQty } from "./units";

const COST_HISTORY_LIMIT = 12;

/** A new item, with its opening stock as the first entry of its log. */
export function newProduct(fields: Omit<Product, "id">, now: Date): Product {
  const { stock } = fields;
  const opening: StockMove = {
    date: todayISO(now),
    time: clockTime(now),
    delta: stock,
    reason: "opening",
    after: stock,
  };
  return {
    ...fields,
    id: uid("p"),
    createdDate: now.toISOString(),
    updatedDate: now.toISOString(),
    stockLog: stock > 0 ? [opening] : [],
  };
}

/**
 * An item after the user edited it: a new cost joins the cost history, a new stock the stock log. In a new unit, what he
 * left alone is counted anew. `answer` is what he says of how much one of the former unit is in that.
 */
export function editProduct(product: Product, patch: Partial<Product>, answer?: number): Product {
  const keepsBatches = patch.batchTrack && !product.batchTrack;
  const former = keepsBatches ? withoutSoldBatches(product) : product;
  const by = recountOf(product, patch, answer);
  const { stock, ...others } = patch;
  const isCounted = stock !== undefined && !(by && stock === product.stock);
  const before = by ? recounted(former, others, by) : { ...former, ...others };
  const edited = {
    ...withStock(before, isCounted ? { stock } : {}, "Edited in inventory"),
    updatedDate: new Date().toISOString(),
  };
  const { cost } = edited;
  if (typeof cost !== "number" || cost === product.cost) return edited;
  // What the supplier asks before a GST that is a part of the cost is counted anew with it.
  const rate = by && patch.cost === undefined ? roundQty(buyingRate(product) / by, 6) : cost;
  const change = { date: todayISO(), cost, ...(rate !== cost && { rate }) };
  return { ...edited, costHistory: [...(product.costHistory ?? []), change].slice(-COST_HISTORY_LIMIT) };
}

/** An item whose batches were not kept for a while: what was sold meanwhile leaves those that expire first. */
function withoutSoldBatches(product: Product): Product {
  const sold = -looseQty(product);
  if (sold <= 0) return product;
  const before = { ...product, batchTrack: true, stock: product.stock + sold };
  return { ...product, batches: applyMove(before, { delta: -sold, reason: "sale", takesExpired: true }).batches };
}

/** An item with new fields. A new stock is only logged: batches and godowns stay as they are. */
export function withStock(product: Product, patch: Partial<Product>, note: string): Product {
  const delta = stockChange(product, patch);
  if (!delta) return { ...product, ...patch };
  // The new stock counts as it was typed, also in a unit that comes with it.
  const { stockLog } = applyMove({ ...product, unitPrecision: 4 }, { delta, reason: "adjust", note });
  return { ...product, ...patch, stockLog };
}

/** How much new fields add to the stock of goods. */
export function stockChange(product: Product, patch: Partial<Product>): number {
  return product.kind === "product" && typeof patch.stock === "number" ? patch.stock - (product.stock || 0) : 0;
}

/** An item as the undo of an import remembers it. Photo and stock log are most of an item, and the item itself keeps them. */
export function withoutLog({ image: _, ...product }: Product): Product {
  const { stockLog, ...rest } = product;
  return stockLog?.length ? rest : product;
}

/**
 * An item as it was before an import that moved its stock by `moved`. Goods sold or bought since then stay moved, at what
 * they cost: only the import's own change is taken back.
 */
export function beforeImport(remembered: Product, current: Product, movedThen: number, wasBought: boolean): Product {
  const { was, now, moved } = inOneUnit(remembered, current, movedThen);
  const { recounts, image } = now;
  // An import by staff remembers the cost of then, sealed: the owner may have bought since.
  const sealed = was._o === now._o ? was : { ...was, _o: now._o };
  const old = { ...sealed, image, ...(recounts && { recounts }) };
  const imported = withStock(old, moved ? { stock: old.stock + moved } : {}, "Import");
  if (sameMoves(imported.stockLog, now.stockLog)) return old;

  const hasNewCost = now.costHistory && JSON.stringify(now.costHistory) !== JSON.stringify(old.costHistory);
  const restored = {
    ...old,
    ...((wasBought || hasNewCost) && { cost: now.cost }),
    ...(hasNewCost && { costHistory: now.costHistory }),
    ...(now.batches && { batches: now.batches }),
    ...(now.stockAt && { stockAt: now.stockAt }),
    ...(now.voided && { voided: now.voided }),
  };
  const isLastMove = sameMoves(imported.stockLog?.slice(-1), now.stockLog?.slice(-1));
  if (moved && isLastMove && now.stock === imported.stock) return { ...restored, stockLog: now.stockLog?.slice(0, -1) };

  const stock = moved ? roundQty(now.stock - moved, precisionOf(now)) : now.stock;
  return { ...restored, stock, stockLog: withStock(now, { stock }, "Import undone").stockLog };
}

/**
 * An item as an import remembers it and as it is now, counted alike: in the unit of then, unless the stock of now is no
 * number of that, such as five pieces of what came in boxes.
 */
function inOneUnit(was: Product, now: Product, moved: number) {
  const by = countsToday(now, { formerUnits: was.recounts?.length });
  if (by === 1) return { was, now, moved };
  const { unit, unitPrecision } = was;
  const before = recounted(now, { unit, unitPrecision }, 1 / by);
  if (Math.abs(roundQty(before.stock, precisionOf(was)) * by - now.stock) < 0.001) return { was, now: before, moved };
  return { was: recounted(was, { unit: now.unit, unitPrecision: now.unitPrecision }, by), now, moved: moved * by };
}

function sameMoves(a: StockMove[] = [], b: StockMove[] = []): boolean {
  const same = (one: StockMove, other: StockMove) =>
    one.delta === other.delta && one.after === other.after && one.reason === other.reason && one.note === other.note;
  return a.length === b.length && a.every((move, index) => same(move, b[index]));
}
