import type { InvoiceItem } from "../records/sales";
import type { Slice } from "../slice";

/** Goods to be returned to a supplier. */
export interface PurchaseReturn {
  date: string;
  billId: string;
  items: InvoiceItem[];
  refundMode?: string;
  reason?: string;
}

export interface DebitNoteActions {
  /** Returns goods of a purchase bill. Returns the note's id, or "" when nothing of it can still be returned. */
  addDebitNote(wanted: PurchaseReturn): string;
  /** Undoes a purchase return: the goods come back into stock. */
  deleteDebitNote(id: string): void;
}

export const debitNoteActions = (_: Slice): DebitNoteActions => ({}) as DebitNoteActions;
