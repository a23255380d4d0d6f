import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { dropById } from "@/base/lists";
import type { DebitNote } from "../records/parties";
import type { ReturnedItem } from "../records/sales";
import { deviceSeries, nextDocNo } from "../sales/numbering";
import { priceReturn } from "../sales/returns";
import type { Slice } from "../slice";
import { moveProducts, type ProductMove } from "../stock/stockMoves";
import { lineFactor } from "../stock/units";
import { boughtBill } from "./boughtBill";

/** Goods to be returned to a supplier. */
export interface PurchaseReturn {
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
      const { debitNotes, activeBizId } = get();
      const bill = boughtBill(get(), billId);
      if (!bill) return "";
      const { items, total, refund } = priceReturn(bill, wanted);
      if (items.length === 0) return "";

      const { purchase, supplier } = bill;
      const numbers = debitNotes.map((note) => note.no);
      const note: DebitNote = {
        id: uid("dn"),
        no: nextDocNo("DN-", numbers, deviceSeries(platform.storage, activeBizId)),
        date,
        supplierId: purchase.supplierId,
        billId,
        items,
        total,
        refund,
        ...(refund > 0 && { refundMode: refundMode || "cash" }),
        ...(reason?.trim() && { reason: reason.trim() }),
      };
      const moves = movesOf(note, -1, { reason: "return", note: `Purchase return ${note.no}`, date });
      set((state) => ({
        products: moveProducts(
          state,
          moves.map((move) => ({ ...move, godown: purchase.godownId })),
        ).products,
        debitNotes: [note, ...state.debitNotes],
      }));
      const back = refund > 0 ? `, ₹${refund} to be refunded` : "";
      log("create", note.id, `Debit note ${note.no} of ₹${total} to ${supplier?.name || "supplier"}${back}`);
      scheduleSave();
      return note.id;
    },

    deleteDebitNote(id) {
      const note = get().debitNotes.find((other) => other.id === id);
      if (!note) return;
      // Deleting the bill left the returned goods out of stock for good, so without it nothing comes back.
      const bill = get().purchaseBills.find((other) => other.id === note.billId);
      const undone = { reason: "adjust", note: `Debit note ${note.no} deleted`, date: todayISO() };
      const moves = bill ? movesOf(note, 1, { ...undone, godown: bill.godownId }) : [];
      set((state) => ({
        products: moveProducts(state, moves).products,
        debitNotes: dropById(state.debitNotes, id),
      }));
      log("delete", id, `Deleted debit note ${note.no} of ₹${note.total}`);
      scheduleSave();
    },
  };
};

/** The goods of a note on their way out of stock (-1) or back in (1). */
function movesOf(note: DebitNote, direction: 1 | -1, move: Omit<ProductMove, "productId" | "delta">): ProductMove[] {
  return note.items.flatMap((item) =>
    item.productId
      ? [
          {
            ...move,
            productId: item.productId,
            delta: direction * item.qty * lineFactor(item),
            batch: item.batch?.trim() || undefined,
            ...(direction > 0 && { exp: item.exp }),
          },
        ]
      : [],
  );
}
