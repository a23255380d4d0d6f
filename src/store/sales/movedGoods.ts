import type { DebitNote } from "../records/parties";
import type { CreditNote, InvoiceItem } from "../records/sales";
import { pieces, roundQty4 } from "./returns";
import { setOff } from "./setOff";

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
    .map((item) => ({ goods: item.productId ?? "", likeness: [firstBatch(item)], qty: pieces(item) }));
  const { left } = setOff(
    goods.map(({ productId, batch, qty }) => ({ goods: productId, likeness: [batch], qty })),
    moved,
  );
  return goods.flatMap((each, index) => {
    const qty = roundQty4(left[index]);
    return qty > 0 ? [{ ...each, qty }] : [];
  });
}
