import { roundPaise } from "@/base/money";
import { lineFactor, roundQty } from "../stock/units";
import { nameKey } from "../parties/matching";
import type { DebitNote } from "../records/parties";
import type { CreditNote, InvoiceItem } from "../records/sales";

/** Goods are sold with up to four decimals, such as 0.125 kg. */
export const roundQty4 = (qty: number) => roundQty(qty, 4);
/** The quantity of a line in base units. */
export const pieces = (line: InvoiceItem) => (line.qty || 0) * lineFactor(line);

/** Names goods whatever their packing; free goods are told apart, since they come back without money. */
export const goodsKey = (line: Pick<InvoiceItem, "productId" | "name" | "free">) =>
  `${line.productId || nameKey(line.name)}${line.free ? "|free" : ""}`;

interface Amount {
  /** Only the same goods are set off against one another. */
  goods: string;
  /** Where several would do, the one of the same kind (packing, batch) goes first. */
  kind: string | number | undefined;
  qty: number;
}

/** Sets quantities that came back off those that went out. Returns what is left of each that went out. */
function setOff(out: readonly Amount[], back: readonly Amount[]): number[] {
  const left = out.map((amount) => amount.qty);
  const open = back.map((amount) => amount.qty);
  for (const sameKind of [true, false])
    back.forEach((amount, from) => {
      out.forEach((other, to) => {
        if (other.goods !== amount.goods || (sameKind && other.kind !== amount.kind)) return;
        const qty = Math.max(0, Math.min(left[to], open[from]));
        left[to] -= qty;
        open[from] -= qty;
      });
    });
  return left;
}

type Lines = { items: readonly InvoiceItem[] };

/** The pieces of each sold line that have not come back. What is too little to be returned counts as nothing. */
export function piecesLeft(sold: readonly InvoiceItem[], notes: readonly Lines[]): number[] {
  const amount = (line: InvoiceItem): Amount => ({ goods: goodsKey(line), kind: lineFactor(line), qty: pieces(line) });
  const left = setOff(
    sold.map(amount),
    notes.flatMap((note) => note.items.map(amount)),
  );
  return left.map((qty, index) => (roundQty4(qty / lineFactor(sold[index])) > 0 ? qty : 0));
}

/** How much of each sold line can still be returned after earlier returns, in the line's own unit. */
export function returnableQty(sold: readonly InvoiceItem[], notes: readonly Lines[]): number[] {
  return piecesLeft(sold, notes).map((left, index) => roundQty4(left / lineFactor(sold[index])));
}

/** Cuts the lines of a return to what can still be returned; lines with nothing left are dropped. */
export function clampReturn<T extends InvoiceItem>(
  sold: readonly InvoiceItem[],
  notes: readonly Lines[],
  wanted: readonly T[],
): T[] {
  const left = new Map<string, number>();
  piecesLeft(sold, notes).forEach((qty, index) => {
    const key = goodsKey(sold[index]);
    left.set(key, (left.get(key) ?? 0) + qty);
  });
  return wanted.flatMap((line) => {
    const available = left.get(goodsKey(line)) ?? 0;
    const qty = Math.min(line.qty, roundQty4(available / lineFactor(line)));
    if (!(qty > 0)) return [];
    left.set(goodsKey(line), available - qty * lineFactor(line));
    return [qty === line.qty ? line : { ...line, qty, ...shareOfDiscount(line, qty / line.qty) }];
  });
}

/** The part of a line's discount that belongs to a part of its goods. */
export const shareOfDiscount = (line: InvoiceItem, share: number) =>
  line.discount ? { discount: roundPaise(line.discount * share) } : {};

/** Pieces of an item that a bill moves into or out of stock, of one batch where that is known. */
export interface MovedGoods {
  productId: string;
  qty: number;
  batch?: string;
}

/** The first batch that a line names; a bill lists them as "B1, B2". */
export const firstBatch = (line: Pick<InvoiceItem, "batch">) => line.batch?.split(",")[0].trim() || undefined;

/**
 * The goods that deleting a sale or purchase bill still has to move: what its notes moved already stays where it is.
 * A credit note that put nothing back into stock has moved nothing.
 */
export function notMovedByNotes<T extends MovedGoods>(
  goods: readonly T[],
  notes: readonly (CreditNote | DebitNote)[],
): T[] {
  const moved = notes
    .filter((note) => !("restock" in note) || note.restock)
    .flatMap((note) => note.items)
    .map((item) => ({ goods: item.productId ?? "", kind: firstBatch(item), qty: pieces(item) }));
  const left = setOff(
    goods.map(({ productId, batch, qty }) => ({ goods: productId, kind: batch, qty })),
    moved,
  );
  return goods.flatMap((each, index) => {
    const qty = roundQty4(left[index]);
    return qty > 0 ? [{ ...each, qty }] : [];
  });
}
