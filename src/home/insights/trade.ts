import { groupBy, sumOf } from "@/base/lists";
import { round2 } from "@/base/money";
import { inOneGo } from "@/base/steps";
import { type Books, createBooks } from "@/store/books/createBooks";
import type { Ageing } from "@/store/parties/collections";
import { saleNet, taxIndex } from "@/store/gst/profit";
import { partyFinder } from "@/store/parties/matching";
import { pnl } from "@/store/sales/pnl";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact, PurchaseBill } from "@/store/records/parties";
import type { InvoiceItem, Sale, SaleLine } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { lineNets } from "@/store/sales/lineNets";
import { holdsStock } from "@/store/stock/stockMoves";
import { countsToday, lineFactor, roundRate } from "@/store/stock/units";
import { whole } from "./figures";

/** Books that sort only the sales that a question needs. */
export function booksOver(state: BusinessDocument, isNeeded: (sale: Sale) => unknown): Books {
  const narrowed = { ...state, sales: state.sales.filter(isNeeded) };
  return createBooks(() => narrowed);
}

/** The catalogue without what was archived. */
export const activeItems = (products: readonly Product[]) => products.filter(({ status }) => status !== "archived");

/** The active items that are kept in stock. */
export const activeGoods = (products: readonly Product[]) => activeItems(products).filter(holdsStock);

/** The lines of a sale. One from before there were lines has a single line, named by `nameOf`. */
export function linesOf(sale: Sale, nameOf?: (productId: string) => string | undefined): readonly SaleLine[] {
  if (sale.lines?.length) return sale.lines;
  const { productId, qty, amount, cost } = sale;
  const name = nameOf?.(productId ?? "") ?? "Item";
  return [{ productId, name, qty: qty ?? 1, price: amount / (qty || 1), cost: cost / (qty || 1) }];
}

/** The lines of some sales, each with what it brought in without GST and discount. */
export function earningLines(sales: readonly Sale[], books: BusinessDocument, nameOf?: Parameters<typeof linesOf>[1]) {
  const taxes = taxIndex(books);
  return sales.flatMap((sale) => {
    const nets = sale.lines?.length ? lineNets(sale, taxes) : [saleNet(sale, taxes)];
    return linesOf(sale, nameOf).map((line, at) => ({ ...line, net: nets[at] }));
  });
}

/** What some lines sold, brought in and earned. */
export const soldOn = (lines: ReturnType<typeof earningLines>) => ({
  qty: round2(sumOf(lines, (line) => line.qty)),
  sales: whole(sumOf(lines, (line) => line.qty * line.price)),
  profit: whole(sumOf(lines, (line) => line.net - line.qty * (line.cost || 0))),
});

/** Sales by their buyer. One who is not in the register is named as on the first of them. */
export function byBuyer(sales: readonly Sale[], parties: readonly Contact[]): { name: string; own: Sale[] }[] {
  const partyOf = partyFinder(parties);
  const nameOf = (sale: Sale) => (sale.customer || "Walk-in").trim();
  const groups = groupBy(sales, (sale) => partyOf(sale) ?? sale.custId ?? nameOf(sale).toLowerCase());
  return [...groups].map(([buyer, own]) => ({ name: typeof buyer === "string" ? nameOf(own[0]) : buyer.name, own }));
}

/** The profit and loss of some dates in whole rupees. */
export function compactPnl(state: BusinessDocument, within: (date: string) => boolean) {
  const { revenue, profit, cost, expense, gst, bills } = pnl(state, within);
  return {
    sales: whole(revenue),
    profit: whole(profit),
    cost: whole(cost),
    expense: whole(expense),
    gst: whole(gst),
    bills,
  };
}

/** The sales from one date to another, without GST and returns. */
export const netSales = (state: BusinessDocument, from: string, to = from): number =>
  pnl({ ...state, expenses: [] }, (date) => date >= from && date <= to).revenue;

/** Money owed by its age in days. */
export const ageingDays = ({ d0_30, d31_60, d61_90, d90p }: Ageing) => ({
  "0-30": whole(d0_30),
  "31-60": whole(d31_60),
  "61-90": whole(d61_90),
  "90+": whole(d90p),
});

/** Each item's line on the newest bill that charges for it: what came free has no rate. */
export const lastPurchases = (bills: readonly PurchaseBill[]) => inOneGo(findingPurchases(bills));

/** The same, a bill at a time. */
export function* findingPurchases(bills: readonly PurchaseBill[]) {
  const last = new Map<string, { bill: PurchaseBill; line: InvoiceItem }>();
  for (const bill of bills) {
    for (const line of bill.items ?? []) {
      if (!line.productId || line.free) continue;
      const known = last.get(line.productId);
      if (!known || bill.date > known.bill.date) last.set(line.productId, { bill, line });
    }
    yield;
  }
  return last;
}

/** What one piece of an item, as it is counted today, cost on a line that may be priced by the pack. */
export const pieceRate = (line: InvoiceItem, item: Product): number | undefined =>
  Number.isFinite(line.rate) ? roundRate(line.rate / lineFactor(line) / countsToday(item, line)) : undefined;
