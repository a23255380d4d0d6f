import type { GoodsSource, InvoiceItem, MovedItem, ReturnedItem } from "../records/sales";
import { holdsStock } from "../stock/stockMoves";
import { countsToday, precisionOf, roundQty } from "../stock/units";
import { pieces, roundQty4, type ReturnableBill } from "./returns";
import { setOff } from "./setOff";

/** Pieces of an item that a bill moves into or out of stock, of one batch where that is known. */
export interface MovedGoods {
  productId: string;
  qty: number;
  batch?: string;
  exp?: string;
}

export const INTO_STOCK = 1;
export const OUT_OF_STOCK = -1;
type Way = typeof INTO_STOCK | typeof OUT_OF_STOCK;
type Products = ReturnableBill["products"];

/** The first batch that a line names; a bill lists them as "B1, B2". */
export const firstBatch = (line: Pick<InvoiceItem, "batch">) => line.batch?.split(",")[0].trim() || undefined;

/** What a quantity really moved. Stock is kept in the item's own steps: 2.5 pieces go out as 2 and come in as 3. */
export function movedQty(
  products: Products,
  line: Pick<MovedItem, "productId" | "formerUnits">,
  qty: number,
  way: Way,
) {
  const product = products.get(line.productId);
  // Half a kilogram is no half gram: what is counted in another unit since is rounded as it moves.
  return product && holdsStock(product) && countsToday(product, line) === 1
    ? Math.abs(roundQty(way * qty, precisionOf(product)))
    : qty;
}

/** What a line of a bill or a note moved. */
export const movedBy = (products: Products, item: MovedItem, way: Way) =>
  item.moved ?? movedQty(products, item, pieces(item), way);

/** The lines of the notes that moved goods: a credit note that put nothing back into stock has moved nothing. */
const movingLines = (notes: ReturnableBill["notes"]) =>
  notes.filter((note) => note.restock !== false).flatMap((note) => note.items);

/**
 * The lines of a return that moves goods this `way`. Where stock cannot hold their quantity, they note what moves, so
 * that all returns together move back just what the bill had moved.
 */
export function withMoves({ lines, notes, products }: ReturnableBill, items: ReturnedItem[], way: Way): ReturnedItem[] {
  const back = movingLines(notes);
  return items.map((item) => {
    const sum = (all: readonly MovedItem[], qtyOf: (line: MovedItem) => number) =>
      roundQty4(all.reduce((total, line) => (line.productId === item.productId ? total + qtyOf(line) : total), 0));
    const asBilled = (qty: number) => movedQty(products, item, qty, -way as Way);

    const billed = sum(lines, (line) => line.moved ?? asBilled(pieces(line)));
    const returned = sum([...back, item], pieces);
    const inAll = returned >= sum(lines, pieces) ? billed : Math.min(billed, asBilled(returned));
    const moved = Math.max(0, roundQty4(inAll - sum(back, (line) => movedBy(products, line, way))));
    const line = moved === roundQty4(pieces(item)) ? item : { ...item, moved };
    back.push(line);
    return line;
  });
}

/** The goods that deleting a sale or purchase bill still has to move this `way`: its notes moved the others already. */
export function notMovedByNotes<T extends MovedGoods>(
  goods: readonly T[],
  { notes, products }: Pick<ReturnableBill, "notes" | "products">,
  way: Way,
): T[] {
  const { left } = setOff(
    goods.map(({ productId, batch, qty }) => ({ goods: productId, likeness: [batch], qty })),
    movingLines(notes).map((item) => ({
      goods: item.productId ?? "",
      likeness: [firstBatch(item)],
      qty: movedBy(products, item, way),
    })),
  );
  return goods.map((each, place) => ({ ...each, qty: roundQty4(left[place]) })).filter(({ qty }) => qty > 0);
}

/** Where goods came from, in a unit of which one is `size` of theirs. */
export function inUnit(source: GoodsSource, size: number): GoodsSource {
  if (size === 1) return source;
  const { taken, fromMain, fromGodowns, moved } = source;
  const godowns = Object.entries(fromGodowns ?? {}).map(([id, qty]) => [id, qty / size]);
  return {
    ...(taken && { taken: taken.map(({ no, qty }) => ({ no, qty: qty / size })) }),
    ...(fromMain && { fromMain: fromMain / size }),
    ...(fromGodowns && { fromGodowns: Object.fromEntries(godowns) as Record<string, number> }),
    ...(moved !== undefined && { moved: moved / size }),
  };
}

/** Goods that left the stock, by the batches that gave them; the rest lay in none. */
export function byBatch(productId: string, qty: number, taken: GoodsSource["taken"] = []): MovedGoods[] {
  const loose = roundQty4(taken.reduce((rest, batch) => rest - batch.qty, qty));
  return [
    ...taken.map(({ no, qty }) => ({ productId, qty, batch: no })),
    ...(loose > 0 ? [{ productId, qty: loose }] : []),
  ];
}

/**
 * Sends goods back to the godown of their bill, but for those that its `lines` had to take from elsewhere. These come
 * first, and what lay in no batch before the rest: so they make up for what was sold above the stock.
 */
export function backToGodown(
  goods: readonly MovedGoods[],
  lines: readonly (GoodsSource & { productId?: string })[],
  godown: string | undefined,
): (Omit<MovedGoods, "qty"> & { delta: number; godown?: string; wasThere: true })[] {
  const looseFirst = goods.toSorted((a, b) => Number(Boolean(a.batch)) - Number(Boolean(b.batch)));
  const elsewhere = lines.flatMap(({ productId = "", fromMain = 0, fromGodowns }) =>
    Object.entries({ "": fromMain, ...fromGodowns }).map(([from, qty]) => ({
      goods: productId,
      likeness: [],
      qty,
      from,
    })),
  );
  const { left, shares } = setOff(
    looseFirst.map(({ productId, qty }) => ({ goods: productId, likeness: [], qty })),
    elsewhere,
  );
  const backTo = (godownId: string | undefined, place: number, delta: number) => {
    const { qty: _, ...each } = looseFirst[place];
    return { ...each, delta: roundQty4(delta), godown: godownId, wasThere: true as const };
  };
  return [
    ...shares.map(({ from, to, qty }) => backTo(elsewhere[from].from, to, qty)),
    ...left.map((qty, place) => backTo(godown, place, qty)),
  ].filter(({ delta }) => delta > 0);
}
