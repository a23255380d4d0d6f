import { indexById } from "@/base/lists";
import { round2 } from "@/base/money";
import { oncePer } from "@/base/remembered";
import { noteCredit } from "../parties/dues";
import type { Business } from "../records/business";
import type { Expense } from "../records/money";
import type { CreditNote, CreditNoteItem, Invoice, Sale, SaleLine, TaxType } from "../records/sales";
import type { Product } from "../records/stock";
import { invoiceTotals, itemsTotal, lineTotals, type PricedDocument, sellerWhenSold, showGstOnDocs } from "./gst";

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

/**
 * Invoices by id, made once for a list. It reads no further than it is asked for: most sales know their own tax, and the
 * invoices of recent ones are among the first.
 */
export const indexInvoices = oncePer((invoices: readonly Invoice[]): InvoiceIndex => {
  const byId = new Map<string, Invoice>();
  let read = 0;
  const get = (id: string) => {
    for (; id && !byId.has(id) && read < invoices.length; read++) byId.set(invoices[read].id, invoices[read]);
    return byId.get(id);
  };
  return { get, has: (id) => get(id) !== undefined };
});

/** What tells the tax of a sale besides itself. */
export interface TaxIndex extends InvoiceIndex {
  /** Absent: each has the tax with which it was sold. */
  taxed?(sale: Sale): Sale;
}

interface TaxBooks {
  invoices: readonly Invoice[];
  products?: readonly Product[];
  business?: Pick<Business, "gstStatus">;
}

/**
 * The invoices by id, and the rates of the items. A counter sale may have got its invoice only later, or one of its items
 * the rate: the tax tables then count the GST of these, and so does the profit.
 */
export function taxIndex({ invoices, products = [], business = {} }: TaxBooks): TaxIndex {
  const index = indexInvoices(invoices);
  let items: ReadonlyMap<string, Product> | undefined;
  const rateOf = ({ productId = "" }: SaleLine) => (items ??= indexById(products)).get(productId)?.gstRate;
  const isUnrated = ({ gst, billed }: SaleLine) => gst === undefined && !billed;
  return {
    ...index,
    taxed(sale) {
      const { lines = [], tax, invoiceId, madeWith } = sale;
      // Most sales were made with their invoice, and have its tax.
      if (invoiceId && invoiceId === madeWith) return sale;
      const invoice = invoiceId && index.get(invoiceId);
      if (invoice) return { ...sale, tax: invoiceTax(invoice) };
      // A tax that no rate of its lines tells was not worked out from them.
      const isGiven = tax !== undefined && !lines.some(({ gst }) => gst);
      if (isGiven || !lines.some(isUnrated) || !showGstOnDocs(sellerWhenSold(sale, business))) return sale;
      const rated = lines.map((line) => (isUnrated(line) ? { ...line, gst: rateOf(line) } : line));
      return { ...sale, lines: rated, tax: counterSaleTax(rated, sale.amount) };
    },
  };
}

/** A sale with the rates and the tax that count today. */
export const asTaxed = (sale: Sale, index?: TaxIndex): Sale => index?.taxed?.(sale) ?? sale;

/** The tax in a sale as it counts today: its own, else that of its invoice. */
export function saleTax(sale: Sale, invoices?: TaxIndex): number {
  const { tax, invoiceId } = asTaxed(sale, invoices);
  if (typeof tax === "number") return tax;
  const invoice = invoiceId ? invoices?.get(invoiceId) : undefined;
  return invoice ? invoiceTax(invoice) : 0;
}

/** Whether a bill is only owed here. What it earned stands in the former books, unless it is invoiced anew in these. */
export const isOldDebt = ({ broughtForward, invoiceId }: Sale): boolean => Boolean(broughtForward && !invoiceId);

/** What a sale brings in without its GST. */
export function saleNet(sale: Sale, invoices?: TaxIndex): number {
  return isOldDebt(sale) ? 0 : round2(sale.amount - saleTax(sale, invoices));
}

/** What a sale earns after tax and the cost of its goods. */
export function saleProfit(sale: Sale, invoices?: TaxIndex): number {
  return round2(saleNet(sale, invoices) - (sale.cost || 0));
}

/** The tax in what a line comes to. Goods sold at the counter have it inside their price. */
export function lineTax(item: CreditNoteItem, taxType?: TaxType): number {
  const { taxable, total } = lineTotals(item, taxType);
  return total - taxable + inclusiveTax(taxable, item.soldGst ?? 0);
}

/** A return with the part of its sale's tax that it takes back, where it has a sale. */
export type CountedNote = CreditNote & { tax?: number };

/** What a return takes back without its tax. */
export function noteNet(note: CountedNote): number {
  const { tax, taxType } = note;
  if (tax !== undefined) return round2(noteCredit(note) - tax);
  const items = note.items ?? [];
  return round2(itemsTotal(items, taxType) - items.reduce((sum, item) => sum + lineTax(item, taxType), 0));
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
  sale(totals: PnlTotals, sale: Sale, invoices?: TaxIndex) {
    if (isOldDebt(sale)) return;
    const tax = saleTax(sale, invoices);
    totals.revenue += (sale.amount || 0) - tax;
    totals.gst += tax;
    totals.cost += sale.cost || 0;
    totals.bills += 1;
  },
  note(totals: PnlTotals, note: CountedNote) {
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
