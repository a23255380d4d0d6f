import { uid } from "@/base/ids";
import { indexById } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { BillMove, GoodsMoved, Product } from "../records/stock";
import { type ProductMove, moveProducts } from "./stockMoves";
import { countsToday, roundQty } from "./units";

/** Whether the move is the deletion of the sale or purchase itself, or the undo of an import. */
export const deletesBill = ({ kind }: BillMove) =>
  kind === "saleDeleted" || kind === "purchaseDeleted" || kind === "importUndone";

/** Notes that an invoice was deleted and its sale stays, so that no change from another device brings it back. */
export const invoiceDeleted = (saleId: string, invoiceId: string): BillMove => ({
  id: uid("mv"),
  kind: "invoiceDeleted",
  billId: saleId,
  noteId: invoiceId,
  goods: {},
});

/** Every device picks the same one. */
const latest = (moves: BillMove[]) => moves.toSorted((a, b) => (a.id < b.id ? -1 : 1)).at(-1);

/**
 * The ids of those moves of one bill that belong in stock, whichever devices made them and in whatever order. Only a
 * sale can come back after its deletion. See "A deletion that must not count" in docs/merging.md.
 */
export function movesThatCount(moves: BillMove[], isBack: boolean): string[] {
  const deletion = isBack ? undefined : latest(moves.filter(deletesBill));
  if (deletion) return [deletion.id, ...(deletion.seen ?? [])];
  return [...new Set(moves.flatMap(({ noteId }) => noteId ?? []))].flatMap((noteId) => {
    const ofNote = (kind: BillMove["kind"]) => moves.filter((move) => move.noteId === noteId && move.kind === kind);
    const undone = latest(ofNote("returnDeleted"));
    if (!undone && ofNote("returnDropped").length > 0) return [];
    return [...ofNote("return"), ...(undone ? [undone] : [])].map(({ id }) => id);
  });
}

function goodsMoved(was: Product, now: Product): GoodsMoved {
  const by = (from = 0, to = 0) => roundQty(to - from, 3);
  const stockAt = Object.entries(now.stockAt ?? {})
    .map(([id, qty]) => [id, by(was.stockAt?.[id], qty)] as const)
    .filter(([, qty]) => qty !== 0);
  const inBatch = ({ batches }: Product, no: string) => batches?.find((batch) => batch.no === no)?.qty;
  const batches = [...new Set([was, now].flatMap((product) => product.batches ?? []).map(({ no }) => no))]
    .map((no) => ({ no, qty: by(inBatch(was, no), inBatch(now, no)) }))
    .filter(({ qty }) => qty !== 0);
  return {
    stock: by(was.stock, now.stock),
    ...(stockAt.length > 0 && { stockAt: Object.fromEntries(stockAt) }),
    ...(batches.length > 0 && { batches }),
    stockLog: (now.stockLog ?? []).filter((line) => !was.stockLog?.includes(line)),
  };
}

/** Notes what the undo of an import has moved: another device may undo it too. */
export function importUndone(importId: string, before: readonly Product[], products: readonly Product[]): BillMove[] {
  const former = indexById(before);
  const goods = products.flatMap((product) => {
    const was = former.get(product.id);
    return was && was.stock !== product.stock ? [[product.id, goodsMoved(was, product)] as const] : [];
  });
  if (goods.length === 0) return [];
  return [{ id: uid("mv"), kind: "importUndone", billId: importId, goods: Object.fromEntries(goods) }];
}

type Bills = Pick<BusinessDocument, "sales" | "purchaseBills" | "invoices">;

/**
 * How much one unit of each item, as a bill counted it, is in the item's unit of today: its returns and its deletion count
 * as the bill does.
 */
export function billUnits(
  { sales, purchaseBills, invoices, products }: Bills & Pick<BusinessDocument, "products">,
  billId: string,
): (productId: string) => number {
  const isMeant = ({ id }: { id: string }) => id === billId;
  const lines = sales.find(isMeant)?.lines ?? (purchaseBills.find(isMeant) ?? invoices.find(isMeant))?.items;
  return (productId) =>
    countsToday(
      products.find(({ id }) => id === productId),
      lines?.find((line) => line.productId === productId) ?? {},
    );
}

/**
 * Moves the goods of a return or a deletion, and notes what moved, in case another device's work crosses it. `notes` are
 * the returns that a bill's deletion has allowed for, and `ingredients` what the kitchen has after it.
 */
export function moveForBill(
  books: Bills & Pick<BusinessDocument, "products" | "godowns" | "billMoves" | "ingredients">,
  what: Pick<BillMove, "kind" | "billId" | "noteId">,
  moves: readonly ProductMove[],
  notes: readonly { id: string }[] = [],
  ingredients = books.ingredients,
): Pick<BusinessDocument, "products" | "billMoves" | "ingredients"> {
  const unitOn = billUnits(books, what.billId);
  const today = moves.map((each) => ({ ...each, delta: each.delta * unitOn(each.productId) }));
  const { products } = moveProducts(books, today);
  const move: BillMove = { id: uid("mv"), ...what, goods: {} };
  products.forEach((product, at) => {
    if (product !== books.products[at]) move.goods[product.id] = goodsMoved(books.products[at], product);
  });
  ingredients.forEach(({ id, stock }, at) => {
    const by = roundQty(stock - books.ingredients[at].stock, 3);
    if (by !== 0) move.goods[id] = { stock: by };
  });
  const earlier = deletesBill(move) ? books.billMoves.filter(({ billId }) => billId === what.billId) : [];
  // Staff know the goods of the owner's debit notes, but not the notes.
  const known = new Set<unknown>(notes.map(({ id }) => id));
  for (const { kind, noteId } of earlier) if (kind === "returnDeleted") known.add(noteId);
  const seen = movesThatCount(
    earlier.filter(({ noteId }) => known.has(noteId)),
    true,
  );
  if (seen.length > 0) move.seen = seen;
  return { products, ingredients, billMoves: [...books.billMoves, move] };
}
