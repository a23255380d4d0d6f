import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropById } from "@/base/lists";
import type { DebitNote } from "../records/parties";
import type { ReturnedItem } from "../records/sales";
import { backToGodown, byBatch, inUnit, movedBy, OUT_OF_STOCK, withMoves } from "../sales/movedGoods";
import { deviceSeries, nextDebitNoteNo } from "../sales/numbering";
import { priceReturn } from "../sales/returns";
import type { Slice } from "../slice";
import { billUnits, moveForBill } from "../stock/billMoves";
import { moveProducts, type ProductMove } from "../stock/stockMoves";
import { boughtBill, type BoughtBill } from "./boughtBill";

/** Goods to be returned to a supplier. */
interface PurchaseReturn {
  date: string;
  billId: string;
  items: ReturnedItem[];
  refundMode?: string;
  reason?: string;
}

export interface DebitNoteActions {
  /** Returns goods of a purchase bill. Returns the note's id, or "" when nothing of it can still be returned. */
  addDebitNote(wanted: PurchaseReturn): string;
  /** Undoes a purchase return: the goods come back into stock. */
  deleteDebitNote(id: string): void;
}

export const debitNoteActions = ({ get, set, scheduleSave, platform }: Slice): DebitNoteActions => {
  const log = (verb: "create" | "delete", entityId: string, summary: string) =>
    get().addAuditLog({ action: `debitnote.${verb}`, module: "inventory", entityType: "debitnote", entityId, summary });

  return {
    addDebitNote({ date, billId, items: wanted, refundMode, reason }) {
      const { debitNotes, invoiceSeqBy, activeBizId } = get();
      const bill = boughtBill(get(), billId);
      if (!bill) return "";
      const { items, total, refund } = priceReturn(bill, wanted);
      if (items.length === 0) return "";

      const { purchase, supplier } = bill;
      const { no, counter } = nextDebitNoteNo(get(), deviceSeries(platform.storage, activeBizId));
      const lines = withMoves(bill, items, OUT_OF_STOCK);
      const moves = movesOut(bill, lines, `Purchase return ${no}`, date);
      const unitOn = billUnits(get(), billId);
      const today = moves.map((move) => ({ ...move, delta: move.delta * unitOn(move.productId) }));
      const { sources } = moveProducts(get(), today);
      const note: DebitNote = {
        id: uid("dn"),
        no,
        date,
        supplierId: purchase.supplierId,
        billId,
        items: lines.map((line, place) => ({
          ...line,
          ...(bill.products.get(line.productId)?.batchTrack && { taken: [] }),
          // In the unit of the bill, as the line itself.
          ...inUnit(sources[place], unitOn(line.productId ?? "")),
        })),
        total,
        refund,
        ...(refund > 0 && { refundMode: refundMode || "cash" }),
        ...(reason?.trim() && { reason: reason.trim() }),
      };
      set({
        ...moveForBill(get(), { kind: "return", billId, noteId: note.id }, moves),
        debitNotes: [note, ...debitNotes],
        invoiceSeqBy: { ...invoiceSeqBy, ...counter },
      });
      const back = refund > 0 ? `, ₹${refund} to be refunded` : "";
      log("create", note.id, `Debit note ${note.no} of ₹${total} to ${supplier?.name || "supplier"}${back}`);
      scheduleSave();
      return note.id;
    },

    deleteDebitNote(id) {
      const note = get().debitNotes.find((other) => other.id === id);
      if (!note) return;
      // Deleting the bill left the returned goods out of stock for good, so without it nothing comes back.
      const { billId = id } = note;
      const bill = boughtBill(get(), billId);
      const moves = bill ? movesBack(bill, note) : [];
      set((state) => ({
        ...moveForBill(state, { kind: bill ? "returnDeleted" : "returnDropped", billId, noteId: id }, moves),
        debitNotes: dropById(state.debitNotes, id),
      }));
      log("delete", id, `Deleted debit note ${note.no} of ₹${note.total}`);
      scheduleSave();
    },
  };
};

const trimmedBatch = (item: ReturnedItem) => item.batch?.trim() || undefined;

/** Takes the goods of a return out of stock, one move for each line. */
function movesOut(
  { products, purchase }: BoughtBill,
  items: ReturnedItem[],
  note: string,
  date: string,
): ProductMove[] {
  return items.map((item) => ({
    productId: item.productId ?? "",
    delta: -movedBy(products, item, OUT_OF_STOCK),
    reason: "return",
    note,
    date,
    batch: trimmedBatch(item),
    godown: purchase.godownId,
    leavesAnywhere: true,
  }));
}

/** Puts the goods of a deleted return back where they were taken from. */
function movesBack({ products, purchase }: BoughtBill, note: DebitNote): ProductMove[] {
  const undone = { reason: "adjust", note: `Debit note ${note.no} deleted`, date: todayISO() };
  const goods = note.items.flatMap((item) => {
    const [named, qty] = [trimmedBatch(item), movedBy(products, item, OUT_OF_STOCK)];
    // A note that does not tell which batches gave its goods has them from the one that it names.
    const parts = byBatch(item.productId ?? "", qty, item.taken ?? (named ? [{ no: named, qty }] : []));
    return parts.map((part) => (part.batch === named ? { ...part, exp: item.exp } : part));
  });
  return backToGodown(goods, note.items, purchase.godownId).map((move) => ({ ...move, ...undone }));
}
