import type { BusinessDocument } from "../records/document";
import type { JewellerySale } from "../records/jewellery";

type Bills = Pick<BusinessDocument, "jewellerySales" | "creditNotes">;

/** Whether money is still to come on a jewellery bill. */
export const isOwed = ({ status }: JewellerySale) => status === "unpaid" || status === "partial";

/** A cancelled jewellery bill earned nothing, so a credit note against its invoice takes nothing back either. */
export function withoutCancelled<Books extends Bills>(books: Books): Books {
  const cancelled = books.jewellerySales.filter(({ status }) => status === "cancelled");
  if (cancelled.length === 0) return books;
  const invoiceIds = new Set(cancelled.map(({ invoiceId }) => invoiceId));
  return {
    ...books,
    jewellerySales: books.jewellerySales.filter(({ status }) => status !== "cancelled"),
    creditNotes: books.creditNotes.filter(({ invoiceId }) => !invoiceId || !invoiceIds.has(invoiceId)),
  };
}
