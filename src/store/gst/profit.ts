import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import { noteCredit } from "../parties/dues";
import type { BusinessDocument } from "../records/document";
import type { Expense } from "../records/money";
import type { CreditNote, Invoice, Sale, SaleLine } from "../records/sales";
import { invoiceTotals, lineTotals, type PricedDocument } from "./gst";

export interface PnlTotals {
  /** Without GST, returns taken off. */
  revenue: number;
  gst: number;
  /** Cost of the goods sold. */
  cost: number;
  /** Running expenses. */
  expense: number;
  /** Expenses that bought stock. They lower the profit only when the goods are sold. */
  stockBought: number;
  profit: number;
  /** Number of sales. */
  bills: number;
}

export type InvoiceIndex = Pick<ReadonlyMap<string, Invoice>, "get" | "has">;

/** The tax inside an amount that includes it, not rounded. */
export function inclusiveTax(amount: number, rate: number): number {
  return rate > 0 ? (amount * rate) / (100 + rate) : 0;
}

/** The GST inside a counter bill. A discount on the whole bill is spread over its lines. */
export function counterSaleTax(lines: readonly Pick<SaleLine, "qty" | "price" | "gst">[], total: number): number {
  const values = lines.map((line) => line.qty * line.price || 0);
  const value = values.reduce((sum, each) => sum + each, 0);
  if (!(value > 0)) return 0;
  const scale = total / value;
  return round2(lines.reduce((tax, line, index) => tax + inclusiveTax(values[index] * scale, line.gst ?? 0), 0));
}

/** All GST and cess of an invoice. */
export function invoiceTax(invoice: PricedDocument): number {
  const { cgst, sgst, igst, cess } = invoiceTotals(invoice);
  return round2(cgst + sgst + igst + cess);
}

const indexes = new WeakMap<readonly Invoice[], InvoiceIndex>();

/** Invoices by id, made once for a list, at the first question: most sales know their own tax and ask none. */
export function indexInvoices(invoices: readonly Invoice[]): InvoiceIndex {
  let byId: Map<string, Invoice> | undefined;
  const index = () => (byId ??= indexById(invoices));
  if (!indexes.has(invoices)) indexes.set(invoices, { get: (id) => index().get(id), has: (id) => index().has(id) });
  return indexes.get(invoices)!;
}

function saleTax(sale: Sale, invoices?: InvoiceIndex): number {
  if (typeof sale.tax === "number") return sale.tax;
  const invoice = sale.invoiceId ? invoices?.get(sale.invoiceId) : undefined;
  return invoice ? invoiceTax(invoice) : 0;
}

/** What a sale brings in without its GST. */
export function saleNet(sale: Sale, invoices?: InvoiceIndex): number {
  return round2(sale.amount - saleTax(sale, invoices));
}

/** What a sale earns after tax and the cost of its goods. */
export function saleProfit(sale: Sale, invoices?: InvoiceIndex): number {
  return round2(saleNet(sale, invoices) - (sale.cost || 0));
}

/** What a return takes back without its GST. Goods sold at the counter still have it inside their price. */
export function noteNet(note: CreditNote): number {
  if (note.tax !== undefined) return round2(noteCredit(note) - note.tax);
  const net = (note.items ?? []).reduce((sum, item) => {
    const { taxable } = lineTotals(item, note.taxType);
    return sum + taxable - inclusiveTax(taxable, item.soldGst ?? 0);
  }, 0);
  // What an invoice came to above its counter sale was never revenue.
  return round2(net - (note.total - noteCredit(note) || 0));
}

/** Tells whether an expense bought goods to sell. */
export function isStockExpense(expense: Pick<Expense, "category">): boolean {
  return (expense.category ?? "").trim().toLowerCase() === "stock";
}

/** The start of a profit and loss account. */
export function emptyPnl(): PnlTotals {
  return { revenue: 0, gst: 0, cost: 0, expense: 0, stockBought: 0, profit: 0, bills: 0 };
}

/** Adds one record to a running account, in place. Returns go through `countedNotes` first. */
export const pnlAdd = {
  sale(totals: PnlTotals, sale: Sale, invoices?: InvoiceIndex) {
    const tax = saleTax(sale, invoices);
    totals.revenue += (sale.amount || 0) - tax;
    totals.gst += tax;
    totals.cost += sale.cost || 0;
    totals.bills += 1;
  },
  note(totals: PnlTotals, note: CreditNote) {
    const net = noteNet(note);
    totals.revenue -= net;
    totals.gst -= (noteCredit(note) || 0) - net;
    totals.cost -= note.cost || 0;
  },
  expense(totals: PnlTotals, expense: Expense) {
    totals[isStockExpense(expense) ? "stockBought" : "expense"] += expense.amount || 0;
  },
};

/** Closes a running account: rounds it and works out the profit. */
export function finishPnl(totals: PnlTotals): PnlTotals {
  return {
    revenue: round2(totals.revenue),
    gst: round2(totals.gst),
    cost: round2(totals.cost),
    expense: round2(totals.expense),
    stockBought: round2(totals.stockBought),
    profit: round2(totals.revenue - totals.cost - totals.expense),
    bills: totals.bills,
  };
}

/** The returns that count in a profit figure: that of a deleted sale has gone with it. */
export function countedNotes(
  notes: readonly CreditNote[],
  sales: readonly Sale[],
  invoices: InvoiceIndex,
): CreditNote[] {
  const missing = new Set(notes.flatMap((note) => note.saleId || []));
  const own = new Map<string, Sale>();
  // The sales of recent returns are among the first.
  for (let place = 0; missing.size > 0 && place < sales.length; place++)
    if (missing.delete(sales[place].id)) own.set(sales[place].id, sales[place]);
  return notes.flatMap((note) => {
    if (!note.saleId) return note;
    const sale = own.get(note.saleId);
    return sale ? withTaxOf(sale, note, invoices) : [];
  });
}

/**
 * A sale that had no GST at the counter has that of its invoice. A return that was made before that invoice, or stays
 * after it is deleted, has another.
 */
function withTaxOf(sale: Sale, note: CreditNote, invoices: InvoiceIndex): CreditNote {
  const isBilled = (invoiceId?: string) => Boolean(invoiceId && invoices.has(invoiceId));
  if (typeof sale.tax === "number" || !sale.amount) return note;
  if (note.invoiceId ? isBilled(note.invoiceId) : !isBilled(sale.invoiceId)) return note;
  return { ...note, tax: round2((noteCredit(note) * saleTax(sale, invoices)) / sale.amount) };
}

/** Profit and loss over the dates that `within` accepts. */
export function pnl(
  books: Pick<BusinessDocument, "sales" | "expenses" | "invoices"> & Partial<Pick<BusinessDocument, "creditNotes">>,
  within: (date: string) => boolean,
): PnlTotals {
  const totals = emptyPnl();
  const invoices = indexInvoices(books.invoices);
  for (const sale of books.sales) if (within(sale.date)) pnlAdd.sale(totals, sale, invoices);
  const notes = (books.creditNotes ?? []).filter((note) => within(note.date));
  for (const note of countedNotes(notes, books.sales, invoices)) pnlAdd.note(totals, note);
  for (const expense of books.expenses) if (within(expense.date)) pnlAdd.expense(totals, expense);
  return finishPnl(totals);
}
