import { roundPaise } from "@/base/money";
import { noteCredit } from "@/store/parties/dues";
import { isRestoredNote } from "@/store/records/deletedRecords";
import type { CreditNote } from "@/store/records/sales";
import type { BillMove, GoodsMoved } from "@/store/records/stock";
import { movesThatCount } from "@/store/stock/billMoves";
import { applyChange } from "./applyChange";
import type { Draft } from "./draft";
import { type Fields, type JournalOp, isFields } from "./journalOps";
import { findItem } from "./lateGoods";
import { emptyLostGodowns } from "./lostGodowns";
import { notesIn } from "./notesIn";
import { changeInvoicesOf, saleIdOf, showPaidOn } from "./paidAmounts";

const listOf = <T>(draft: Draft, key: string) => (draft.get(key) ?? []) as T[];

/** Where the records were whose deletion a move notes, by its kind. */
const DELETED_FROM: Record<BillMove["kind"], string | null> = {
  return: null,
  returnDeleted: "creditNotes",
  returnDropped: "creditNotes",
  saleDeleted: null,
  purchaseDeleted: null,
  invoiceDeleted: "invoices",
  importUndone: null,
};

/** A move that this release can judge. One of a kind that only a newer release knows stays in the stock as it is. */
const isMove = (move: BillMove) =>
  isFields(move?.goods) &&
  Object.hasOwn(DELETED_FROM, move.kind) &&
  Object.values(move.goods).every(isFields) &&
  Array.isArray(move.seen ?? []);

/** The bill that a change is about. */
function billOf({ k, id, v }: JournalOp): unknown {
  if (k === "sales") return id;
  if (!isFields(v)) return undefined;
  return k === "billMoves" ? v.billId : k === "invoices" || k === "creditNotes" ? saleIdOf(v) : undefined;
}

/** The item with these goods moved once more, or with that undone. */
function withGoods(product: Fields, goods: GoodsMoved, counts: boolean): Fields {
  const none: Fields = {
    stock: 0,
    stockAt: Object.fromEntries(Object.keys(goods.stockAt ?? {}).map((id) => [id, 0])),
    batches: [goods.batches ?? []].flat().map((batch) => ({ ...batch, qty: 0 })),
    stockLog: [],
  };
  const changed = { ...product };
  for (const field of Object.keys(none)) {
    const moved = goods[field as keyof GoodsMoved];
    const [was, v] = counts ? [none[field], moved] : [moved, none[field]];
    if (moved) changed[field] = applyChange({ was, v, now: product[field] }, { counted: false, ahead: false }, field);
  }
  return changed;
}

/** Takes a move out of its items' stock, or puts it back. Each item knows which are out. True when any changed. */
function setCounted(draft: Draft, move: BillMove, counts: boolean): boolean {
  let hasChanged = false;
  for (const [productId, goods] of Object.entries(move.goods)) {
    const { list, at, record } = findItem(draft, productId);
    const { voided: was, ...product } = record ?? {};
    const out: unknown[] = Array.isArray(was) ? was : [];
    if (!record || out.includes(move.id) !== counts) continue;
    const voided = counts ? out.filter((id) => id !== move.id) : [...out, move.id];
    draft.replace(list, at, { ...withGoods(product, goods, counts), ...(voided.length > 0 && { voided }) });
    hasChanged = true;
  }
  return hasChanged;
}

/** Writes into a sale what the returns that stand have credited and paid back. */
function showReturned(draft: Draft, saleId: string) {
  const { at, record: sale } = draft.find("sales", saleId);
  if (!sale) return;
  const notes = listOf<CreditNote>(draft, "creditNotes").filter((note) => note?.saleId === saleId);
  const sum = (of: (note: CreditNote) => number) => roundPaise(notes.reduce((all, note) => all + (of(note) || 0), 0));
  const [returned, refunded] = [sum(noteCredit), sum(({ refund = 0 }) => refund)];
  if (sale.returned !== returned || sale.refunded !== refunded)
    draft.replace("sales", at, { ...sale, returned, refunded });
}

/** An invoice names its sale as standing or as deleted, whichever it is. */
function linked(draft: Draft, invoice: Fields): Fields {
  const { saleId, deletedSaleId, ...rest } = invoice;
  const id = saleIdOf(invoice) as string;
  if (draft.find("sales", id).record) return deletedSaleId ? { ...rest, saleId: id } : invoice;
  return saleId ? { ...rest, deletedSaleId: id } : invoice;
}

/**
 * An invoice that was deleted without its sale stays deleted, and so does a return: a change of it came too late, mostly
 * money on the sale, or what the returned goods cost, which the owner's PC fills in by itself.
 */
export function dropDeleted(draft: Draft, moves: BillMove[]) {
  for (const { kind, noteId } of moves) {
    const list = DELETED_FROM[kind];
    if (!list || typeof noteId !== "string") continue;
    const { at, record } = draft.find(list, noteId);
    if (record) draft.remove(list, at);
  }
}

/**
 * Puts right what deletions and returns on the bills of these changes have moved twice. It goes by the books alone, so
 * every device comes to the same, however often. See "A deletion that must not count" in docs/merging.md.
 */
export function* settlingBills(draft: Draft, ops: JournalOp[]): Generator<void> {
  const touched = new Set(ops.map(billOf));
  const byBill = new Map<string, BillMove[]>();
  for (const move of listOf<BillMove>(draft, "billMoves"))
    if (touched.has(move?.billId) && isMove(move)) byBill.set(move.billId, [...(byBill.get(move.billId) ?? []), move]);

  // A restored file takes away returns whose bills others' work brings back, and has some of which others tell once more.
  const wasRestored = notesIn(draft).all().some(isRestoredNote);
  const isReturned = (id: unknown): id is string =>
    typeof id === "string" && Boolean(draft.find("sales", id).record?.returned);
  const recounted = new Set<string>(wasRestored ? [...touched].filter(isReturned) : []);
  const deleted = new Set<unknown>();
  let hasMoved = false;
  for (const [billId, moves] of byBill) {
    const wasDeleted = moves.some(({ kind }) => kind === "saleDeleted");
    const isBack = wasDeleted && Boolean(draft.find("sales", billId).record);
    dropDeleted(draft, moves);
    const counting = movesThatCount(moves, isBack);
    for (const move of moves) if (setCounted(draft, move, counting.includes(move.id))) hasMoved = true;
    if (wasDeleted) deleted.add(billId);
    const undone = moves.filter(({ kind }) => kind === "returnDeleted" || kind === "returnDropped");
    if (wasRestored || isBack || new Set(undone.map(({ noteId }) => noteId)).size < undone.length)
      recounted.add(billId);
    yield;
  }
  for (const billId of recounted) showReturned(draft, billId);
  changeInvoicesOf(draft, deleted, (invoice) => linked(draft, invoice));
  showPaidOn(draft, recounted);
  if (hasMoved) emptyLostGodowns(draft);
}
