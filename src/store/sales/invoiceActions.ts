import type { Invoice } from "../records/sales";
import type { Slice } from "../slice";

export type NewInvoice = Omit<Invoice, "id" | "no">;

/** How the bill was paid, when it is to count as a sale too. */
export interface InvoiceSaleOptions {
  /** "credit" for udhar; any other mode is paid in full. */
  mode: string;
  /** Paid at once on a credit bill. */
  paidNow?: number;
  /** Default "cash". */
  paidMode?: string;
  godownId?: string;
}

export interface InvoiceActions {
  /** Numbers and stores an invoice; with options it also records the sale behind it. */
  addInvoice(invoice: NewInvoice, options?: InvoiceSaleOptions): Invoice;
  /** Removes an invoice, and on request its sale with it. Numbers are never used again. */
  deleteInvoice(id: string, withSale?: boolean): void;
  /** Takes back the making of an invoice: a sale that was there before it stays. */
  undoInvoice(id: string): void;
  /** Keeps the numbers of an e-way bill or e-invoice. */
  setInvoiceEDoc(id: string, patch: Partial<Invoice>): void;
}

export const invoiceActions = (_: Slice): InvoiceActions => ({}) as InvoiceActions;
