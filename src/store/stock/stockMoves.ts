import { clockTime, todayISO } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { sumOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { BatchTaken, GoodsSource } from "../records/sales";
import type { Batch, Godown, Product, StockMove } from "../records/stock";
import { byExpiry, isExpired, looseQty, stockIn } from "./inventory";
import { precisionOf, roundQty } from "./units";

/** The newest entries kept in a product's stock log. */
export const STOCK_LOG_LIMIT = 40;
const EMPTY_BATCH_LIMIT = 10;
const HAIR = 1e-9;

export interface StockMoveRequest {
  /** In the product's own unit; negative takes out. */
  delta: number;
  reason: string;
  note?: string;
  /** Default: now. */
  date?: string;
  time?: string;
  batch?: string;
  exp?: string;
  mrp?: number;
  /** Absent: the main stock. */
  godown?: string;
  /** Expired goods leave too, where nothing else is left. They are not sold, but thrown away or missing at a count. */
  takesExpired?: boolean;
  /** The goods go back to a godown that gave them: none of them has been sold. */
  wasThere?: boolean;
}

/** The fields of a product that a move changes. */
type MovedStock = Pick<Product, "stock" | "stockLog" | "stockAt" | "batches">;

/**
 * Moves goods of a product in or out: total, godown, batches and log together. `taken` tells which batches gave goods.
 * A named godown never falls below 0, though the total takes the whole move.
 */
export function applyMoveTaken(product: Product, request: StockMoveRequest): MovedStock & { taken?: BatchTaken[] } {
  const { reason, godown, batch, date = todayISO(), time = clockTime() } = request;
  const precision = precisionOf(product);
  const delta = roundQty(request.delta, precision);
  const stock = roundQty((product.stock || 0) + request.delta, precision);
  const note = inOneLine(request.note, batch && `Batch ${batch}`);

  const moved: MovedStock = {
    stock,
    stockLog: logged(product, { date, time, delta, reason, ...(note && { note }), after: stock }),
  };
  // Goods are often sold before their bill is entered: so many of those that come in are gone already.
  const goneOf = (known: number) => Math.min(Math.max(0, delta), Math.max(0, -(known || 0)));
  if (godown) {
    const here = product.stockAt?.[godown];
    // What an empty godown could not give was taken off the main stock, which gets it back from the next purchase.
    const hasSold = here !== undefined && reason === "purchase";
    const gone = here || request.wasThere ? 0 : goneOf(hasSold ? stockIn(product) : product.stock);
    const there = roundQty((here ?? 0) + request.delta - gone, precision);
    moved.stockAt = { ...product.stockAt, [godown]: Math.max(0, there) };
  }
  if (!product.batchTrack) return moved;

  const batches = product.batches ?? [];
  if (delta >= 0) {
    const filled = delta > 0 && batch ? fillBatch(batches, delta - goneOf(product.stock), precision, request) : batches;
    return { ...moved, batches: tidy(filled) };
  }
  const { left, taken } = takeBatches(product, -delta, { ...request, date });
  return { ...moved, batches: tidy(left), ...(taken.length > 0 && { taken }) };
}

/** Moves goods of a product in or out. */
export function applyMove(product: Product, request: StockMoveRequest): MovedStock {
  const { taken: _, ...moved } = applyMoveTaken(product, request);
  return moved;
}

function logged({ stockLog = [], recounts }: Product, entry: StockMove): StockMove[] {
  const counted = recounts ? { ...entry, formerUnits: recounts.length } : entry;
  return [...stockLog, counted].slice(-STOCK_LOG_LIMIT);
}

function fillBatch(batches: Batch[], qty: number, precision: number, request: StockMoveRequest): Batch[] {
  const { batch: no = "", exp, mrp } = request;
  const printed = { ...(exp && { exp }), ...(mrp && { mrp }) };
  const index = batches.findIndex((batch) => batch.no === no);
  if (index < 0) return [...batches, { no, ...printed, qty: roundQty(qty, precision) }];
  const old = batches[index];
  return batches.with(index, { ...old, ...printed, qty: roundQty(old.qty + qty, precision) });
}

/** Goods leave from the named batch, then from what lies in no batch, then from what expires first. */
function takeBatches(product: Product, qty: number, request: StockMoveRequest & { date: string }) {
  const { date, takesExpired, batch: named } = request;
  const precision = precisionOf(product);
  const batches = product.batches ?? [];
  const left = new Map<Batch, Batch>();
  const taken: BatchTaken[] = [];
  let rest = qty;

  const take = (batch: Batch) => {
    const part = roundQty(Math.min(batch.qty, rest), precision);
    if (part <= 0) return;
    left.set(batch, { ...batch, qty: roundQty(batch.qty - part, precision) });
    taken.push({ no: batch.no, qty: part });
    rest = roundQty(rest - part, precision);
  };

  const first = named ? batches.find((batch) => batch.no === named) : undefined;
  if (first) take(first);
  rest = roundQty(rest - Math.min(Math.max(0, looseQty(product)), rest), precision);
  const others = batches.filter((batch) => batch !== first && batch.qty > 0).sort(byExpiry);
  others.filter((batch) => !isExpired(batch, date)).forEach(take);
  if (takesExpired) others.filter((batch) => isExpired(batch, date)).forEach(take);

  return { left: batches.map((batch) => left.get(batch) ?? batch), taken };
}

/** Batches with goods, then the last empty ones: a return may fill them again. */
function tidy(batches: Batch[]): Batch[] {
  const empty = batches.filter((batch) => !(batch.qty > 0));
  return [...batches.filter((batch) => batch.qty > 0), ...empty.slice(-EMPTY_BATCH_LIMIT)];
}

/**
 * What the godowns still hold when goods leave from where they lie: the main stock gives first, as far as it has them.
 */
export function leftInGodowns(product: Product, qty: number): Record<string, number> {
  const precision = precisionOf(product);
  let rest = Math.max(0, roundQty(qty - Math.max(0, stockIn(product)), precision));
  const left = Object.entries(product.stockAt ?? {}).map(([id, there]) => {
    const part = Math.min(Math.max(0, there), rest);
    rest = roundQty(rest - part, precision);
    return [id, roundQty(there - part, precision)] as const;
  });
  return Object.fromEntries(left);
}

/** Moves goods between two godowns, an empty id being the main stock. Nothing when the source holds too little. */
export function transferMove(
  product: Product,
  from: string,
  to: string,
  quantity: number,
  names: ReadonlyMap<string, string>,
  date = todayISO(),
): Required<Pick<Product, "stockAt" | "stockLog">> | undefined {
  const precision = precisionOf(product);
  const qty = roundQty(quantity, precision);
  if (!(qty > 0) || from === to || qty > stockIn(product, from) + HAIR) return undefined;

  const stockAt = { ...product.stockAt };
  if (from) stockAt[from] = roundQty((stockAt[from] ?? 0) - qty, precision);
  if (to) stockAt[to] = roundQty((stockAt[to] ?? 0) + qty, precision);
  const note = `Transfer ${qty} ${names.get(from) ?? "Main"} → ${names.get(to) ?? "Main"}`;
  const entry = { date, time: clockTime(), delta: 0, reason: "adjust", note, after: product.stock };
  return { stockAt, stockLog: logged(product, entry) };
}

/** The godown, unless it is gone: then its goods belong to the main stock. */
export function knownGodown(godowns: readonly Godown[], id: string | undefined): string | undefined {
  return godowns.some((godown) => godown.id === id) ? id : undefined;
}

/** Goods hold stock, services don't. */
export const holdsStock = (product: Pick<Product, "kind">) => !product.kind || product.kind === "product";

export interface ProductMove extends StockMoveRequest {
  productId: string;
  /** What neither the godown nor the main stock has is taken from the other godowns: it was moved there. */
  leavesAnywhere?: boolean;
}

/** What the other godowns give of a move that took more from the main stock than there was. */
function givenByGodowns(was: Product, now: Product): Record<string, number> {
  const missing = Math.min(-stockIn(now), stockIn(was) - stockIn(now));
  if (!(missing > 0)) return {};
  const left = leftInGodowns(now, missing);
  const given = Object.entries(now.stockAt ?? {}).map(([id, qty]) => [id, roundQty(qty - left[id], 4)] as const);
  return Object.fromEntries(given.filter(([, qty]) => qty > 0));
}

/**
 * Moves the goods of a whole bill, line by line, each on the product as the lines before it left it. Services and
 * unknown products stay as they are; `sources` has an entry for every move.
 */
export function moveProducts(
  { products, godowns }: Pick<BusinessDocument, "products" | "godowns">,
  moves: readonly ProductMove[],
): { products: Product[]; sources: GoodsSource[] } {
  const wanted = new Set(moves.map((move) => move.productId));
  const places = new Map<string, number>();
  products.forEach((product, place) => {
    if (wanted.has(product.id) && holdsStock(product)) places.set(product.id, place);
  });
  if (places.size === 0) return { products, sources: moves.map(() => ({})) };

  const after = [...products];
  const sources = moves.map(({ productId, leavesAnywhere, ...request }): GoodsSource => {
    const place = places.get(productId);
    if (place === undefined) return {};
    const product = after[place];
    // Rounded first, so that the same quantity always moves the same and a delete can tell how much that was.
    const delta = roundQty(request.delta, precisionOf(product));
    const godown = knownGodown(godowns, request.godown);
    const { taken, ...stock } = applyMoveTaken(product, { ...request, delta, godown });
    const moved = { ...product, ...stock };
    const fromGodowns = leavesAnywhere ? givenByGodowns(product, moved) : {};
    const fromOthers = sumOf(Object.values(fromGodowns), (qty) => qty);
    const fromMain = godown ? roundQty(-delta - stockIn(product, godown) - fromOthers, precisionOf(product)) : 0;
    after[place] = fromOthers > 0 ? { ...moved, stockAt: leftInGodowns(moved, fromOthers) } : moved;
    return {
      ...(taken && { taken }),
      ...(fromMain > 0 && { fromMain }),
      ...(fromOthers > 0 && { fromGodowns }),
      ...(delta !== roundQty(request.delta, 4) && { moved: Math.abs(delta) }),
    };
  });
  return { products: after, sources };
}
