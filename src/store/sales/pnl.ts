import { onDates } from "@/base/onDates";
import { emptyPnl, finishPnl, taxIndex, pnlAdd, type PnlTotals } from "../gst/profit";
import type { BusinessDocument } from "../records/document";
import { countedNotes } from "./countedNotes";

type ProfitBooks = Pick<BusinessDocument, "sales" | "expenses" | "invoices"> &
  Partial<Pick<BusinessDocument, "creditNotes" | "jewellerySales" | "products" | "business">>;

/** Profit and loss over the dates that `within` accepts. */
export function pnl({ creditNotes = [], ...books }: ProfitBooks, within: (date: string) => boolean): PnlTotals {
  const totals = emptyPnl();
  const invoices = taxIndex(books);
  for (const sale of onDates(books.sales, within)) pnlAdd.sale(totals, sale, invoices);
  for (const note of countedNotes({ ...books, creditNotes }, within)) pnlAdd.note(totals, note);
  for (const expense of onDates(books.expenses, within)) pnlAdd.expense(totals, expense);
  return finishPnl(totals);
}
