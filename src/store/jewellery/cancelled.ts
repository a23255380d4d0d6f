import type { BusinessDocument } from "../records/document";
import type { JewellerySale } from "../records/jewellery";

type Bills = Pick<BusinessDocument, "jewellerySales" | "invoices" | "creditNotes">;

/** Whether money is still to come on a jewellery bill. */
export const isOwed = ({ status }: JewellerySale) => status === "unpaid" || status === "partial";

/** A cancelled jewellery bill earned nothing. So its invoice charges no tax, and a credit note against that takes nothing back. */
export function withoutCancelled<Books extends Bills>(books: Books): Books {
  const cancelled = books.jewellerySales.filter(({ status }) => status === "cancelled");
  if (cancelled.length === 0) return books;
  const invoiceIds = new Set(cancelled.map(({ invoiceId }) => invoiceId));
  return {
    ...books,
    jewellerySales: books.jewellerySales.filter(({ status }) => status !== "cancelled"),
    invoices: books.invoices.filter(({ id }) => !invoiceIds.has(id)),
    creditNotes: books.creditNotes.filter(({ invoiceId }) => !invoiceId || !invoiceIds.has(invoiceId)),
  };
}
