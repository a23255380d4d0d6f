import { todayISO } from "@/base/dates";
import { uid } from "@/base/ids";
import { changeById, dropById } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { noteCredit, owingAgain } from "../parties/dues";
import type { CreditNote, ReturnedItem, Sale } from "../records/sales";
import type { Product } from "../records/stock";
import type { Slice } from "../slice";
import { moveForBill } from "../stock/billMoves";
import { productsOf } from "../stock/inventory";
import type { ProductMove } from "../stock/stockMoves";
import { paidOnInvoice } from "./invoiceSale";
import { firstBatch, INTO_STOCK, movedBy, withMoves } from "./movedGoods";
import { deviceSeries, nextDocNo } from "./numbering";
import { priceReturn } from "./returns";
import { returnCost, soldBill } from "./soldBill";

/** Goods that a customer returns, of an invoice or of a sale. */
export interface SaleReturn {
  date: string;
  invoiceId?: string;
  saleId?: string;
  items: ReturnedItem[];
  /** Whether the goods go back into stock. */
  restock: boolean;
  refundMode?: string;
  reason?: string;
}

export interface CreditNoteActions {
  /** Takes goods back. Returns the note's id, or "" when nothing of the bill can still be returned. */
  addCreditNote(wanted: SaleReturn): string;
  /** Undoes a return: restocked goods leave again and the party owes what it owed before. */
  deleteCreditNote(id: string): void;
}

export const creditNoteActions = ({ get, set, scheduleSave, platform }: Slice): CreditNoteActions => {
  const log = (verb: "create" | "delete", entityId: string, summary: string) =>
    get().addAuditLog({ action: `creditnote.${verb}`, module: "sales", entityType: "creditnote", entityId, summary });

  return {
    addCreditNote(wanted) {
      const { creditNotes, products, activeBizId, invoiceSeqBy } = get();
      const bill = soldBill(get(), wanted);
      if (!bill) return "";
      const { items, total, credited, refund } = priceReturn(bill, wanted.items);
      if (items.length === 0) return "";

      const { invoice, sale, deletedSaleId, taxType } = bill;
      const saleId = sale?.id ?? deletedSaleId;
      const restock = wanted.restock && !deletedSaleId;
      const custId = sale?.custId ?? invoice?.custId;
      const custPhone = invoice?.billPhone || sale?.custPhone;
      const numbers = creditNotes.map((note) => note.no);
      const note: CreditNote = {
        id: uid("cn"),
        no: nextDocNo("CN-", numbers, deviceSeries(platform.storage, activeBizId), invoiceSeqBy),
        date: wanted.date,
        ...(saleId && { saleId }),
        ...(invoice && { invoiceId: invoice.id }),
        ...(custId && { custId }),
        customer: invoice?.billTo || sale?.customer || "",
        ...(custPhone && { custPhone }),
        ...(invoice?.billGstin && { custGstin: invoice.billGstin }),
        taxType,
        items: restock ? withMoves(bill, items, INTO_STOCK) : items,
        total,
        ...(credited !== total && { credited }),
        cost: restock ? returnCost(items, sale, products) : 0,
        restock,
        refund,
        ...(refund > 0 && { refundMode: wanted.refundMode || "cash" }),
        ...(wanted.reason?.trim() && { reason: wanted.reason.trim() }),
      };
      const move = { reason: "return", note: `Return ${note.no}`, date: note.date, godown: sale?.godownId };

      set((state) => ({
        ...moveForBill(state, { kind: "return", ...billIdsOf(note) }, movesOf(note, products, 1, move)),
        creditNotes: [note, ...state.creditNotes],
        sales: sale ? changeById(state.sales, sale.id, () => withReturn(sale, credited, refund)) : state.sales,
      }));
      const back = refund > 0 ? `, ₹${refund} refunded` : "";
      log("create", note.id, `Credit note ${note.no} of ₹${total} for ${note.customer}${back}`);
      scheduleSave();
      return note.id;
    },

    deleteCreditNote(id) {
      const note = get().creditNotes.find((other) => other.id === id);
      if (!note) return;
      const { saleId, total } = note;
      const sale = get().sales.find((other) => other.id === saleId);
      const move = {
        reason: "adjust",
        note: `Credit note ${note.no} deleted`,
        date: todayISO(),
        godown: sale?.godownId,
      };
      // Deleting the sale left the returned goods in stock for good, so without it nothing leaves again.
      const isDropped = saleId && !sale;
      const moves = isDropped ? [] : movesOf(note, get().products, -1, move);
      const after = sale && withoutReturn(sale, note);

      set((state) => ({
        ...moveForBill(state, { kind: isDropped ? "returnDropped" : "returnDeleted", ...billIdsOf(note) }, moves),
        creditNotes: dropById(state.creditNotes, id),
        ...(after && {
          sales: changeById(state.sales, after.id, () => after),
          invoices: paidOnInvoice(state.invoices, after),
        }),
      }));
      log("delete", id, `Deleted credit note ${note.no} of ₹${total}`);
      scheduleSave();
    },
  };
};

const billIdsOf = ({ id, saleId, invoiceId }: CreditNote) => ({ billId: saleId ?? invoiceId ?? id, noteId: id });

/** The sale with more goods returned and money paid back, or less of both. */
function withReturn(sale: Sale, returned: number, refunded: number): Sale {
  const sum = (before: number | undefined, change: number) => Math.max(0, roundPaise((before ?? 0) + change));
  return { ...sale, returned: sum(sale.returned, returned), refunded: sum(sale.refunded, refunded) };
}

/** The sale without one of its returns: what that took off the balance is owed again, also after it was closed. */
function withoutReturn(sale: Sale, note: CreditNote): Sale {
  const [credited, refund] = [noteCredit(note), note.refund ?? 0];
  return withReturn(credited > refund ? owingAgain(sale, note.id) : sale, -credited, -refund);
}

/** The goods of a restocked return on their way into stock (1) or out again (-1). */
function movesOf(
  note: CreditNote,
  stock: readonly Product[],
  direction: 1 | -1,
  move: Omit<ProductMove, "productId" | "delta">,
): ProductMove[] {
  if (!note.restock) return [];
  const products = productsOf(stock, note.items);
  return note.items.flatMap((item) => {
    if (!item.productId) return [];
    const delta = direction * movedBy(products, item, INTO_STOCK);
    return delta ? [{ ...move, productId: item.productId, delta, batch: firstBatch(item), exp: item.exp }] : [];
  });
}
