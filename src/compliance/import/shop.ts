import type { Books } from "@/store/books/createBooks";
import { showGstOnDocs } from "@/store/gst/gst";
import type { Named } from "@/store/parties/matching";
import type { BusinessDocument } from "@/store/records/document";
import type { Supplier } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";

/** What an import is compared with, and an export is made from. */
export interface Shop extends ReturnType<typeof listsOf> {
  books: Books;
  /** Staff see neither costs nor the suppliers' bills and payments. */
  seesCosts: boolean;
}

/** The lists of a business that import and export read. */
export function listsOf(document: BusinessDocument) {
  const { products, contacts, suppliers, sales, invoices, purchaseBills, supplierPayments, debitNotes } = document;
  const isTaxed = showGstOnDocs(document.business);
  return { products, contacts, suppliers, sales, invoices, purchaseBills, supplierPayments, debitNotes, isTaxed };
}

/** What the business owes a supplier; an advance counts as 0. */
export const owedTo = (supplier: Supplier, { books }: Shop) =>
  Math.max(0, books.supplierLedger(supplier).at(-1)?.balance ?? 0);

/** The name that the buyer of a bill has today. It may have changed, or he may be one with another customer. */
export const buyerToday = (bill: Named, { books }: Shop) => books.partiesOf(bill).at(0)?.name ?? bill.customer ?? "";

/** The note of a bill that was brought in from a file. */
export const oldBillNote = (billNo?: string) => (billNo ? `Old bill ${billNo}` : "Old bill");

/** Tells the number by which a sale is known outside: that of its invoice, else its note. Empty when it has none. */
export function billNumbers({ invoices }: Shop): (sale: Sale) => string {
  const numbers = new Map<string | undefined, string>();
  for (const { id, no } of invoices) numbers.set(id, no);
  return (sale) => numbers.get(sale.invoiceId) || (sale.note ?? "").replace(/^Old bill ?/, "");
}
