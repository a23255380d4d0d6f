import type { InvoiceItem } from "../records/sales";
import type { Slice } from "../slice";

/** Goods that a customer returns, of an invoice or of a sale. */
export interface SaleReturn {
  date: string;
  invoiceId?: string;
  saleId?: string;
  items: InvoiceItem[];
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

export const creditNoteActions = (_: Slice): CreditNoteActions => ({}) as CreditNoteActions;
