import { indexById } from "@/base/lists";
import { onDates } from "@/base/onDates";
import { indexInvoices } from "@/store/gst/profit";
import type { Business } from "@/store/records/business";
import type { JewellerySale } from "@/store/records/jewellery";
import type { CreditNote, Invoice, Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { doubledInvoices } from "@/store/sales/crossedInvoices";
import { untaxedInvoices } from "./buyer";
import { counterBills, taxedLines } from "./filedLines";
import { filedNotes } from "./filedNotes";

export interface TaxBooks {
  invoices: readonly Invoice[];
  creditNotes: readonly CreditNote[];
  sales: readonly Sale[];
  jewellerySales: readonly JewellerySale[];
  products: readonly Product[];
  business: Pick<Business, "gstStatus">;
}

/** What was billed and what came back on some dates: all that GSTR-1, the GST report and the Tally files are made of. */
export function taxPapers(books: TaxBooks, within: (date: string) => boolean) {
  const { business, creditNotes, sales } = books;
  const [invoicesById, products] = [indexInvoices(books.invoices), indexById(books.products)];
  const tables = { invoices: invoicesById, products, business };
  const doubled = doubledInvoices(books);
  const untaxed = untaxedInvoices({ ...books, doubled });
  const issued = onDates(books.invoices, within);
  const counter = counterBills(onDates(sales, within), tables);
  return {
    issued,
    /** Those of them by which something was supplied. */
    invoices: issued.filter(({ id }) => !untaxed.has(id)),
    untaxed,
    doubled,
    counter,
    counterLines: taxedLines(counter, business),
    notes: filedNotes({ ...tables, creditNotes, sales, allInvoices: books.invoices }, within),
    /** Of any date. */
    invoicesById,
    products,
  };
}
