import { roundPaise } from "@/base/money";
import { isOldDebt, saleProfit, taxIndex } from "@/store/gst/profit";
import { saleBalance } from "@/store/parties/dues";
import type { Product } from "@/store/records/stock";
import type { CreditNote, Sale } from "@/store/records/sales";

/** What the page of sales lists, the newest first: all sales, those that are still owed, and the sum of each. Services stay out. */
export function listSales(sales: readonly Sale[], products: readonly Product[]) {
  const services = new Set(products.filter(({ kind }) => kind === "service").map(({ id }) => id));
  // The counter can sell a service and goods on one bill, which is named after the first of them.
  const isService = ({ productId = "", lines = [] }: Sale) =>
    services.has(productId) && lines.every((line) => services.has(line.productId ?? ""));
  const goods: Sale[] = [];
  const credits: Sale[] = [];
  let total = 0;
  let owed = 0;
  for (const sale of sales) {
    if (isService(sale)) continue;
    if (!isOldDebt(sale)) total += sale.amount;
    goods.push(sale);
    const balance = saleBalance(sale);
    if (balance <= 0) continue;
    owed += balance;
    credits.push(sale);
  }
  return { goods, credits, total: roundPaise(total), owed: roundPaise(owed) };
}

/** Tells what a sale earned. */
export function profitsWith(books: Parameters<typeof taxIndex>[0]): (sale: Sale) => number {
  const taxes = taxIndex(books);
  return (sale) => saleProfit(sale, taxes);
}

/** Whether goods of a sale came back, by a note on the sale itself or on its invoice. */
export function hasReturn({ id, invoiceId }: Sale, notes: readonly CreditNote[]): boolean {
  return notes.some((note) => note.saleId === id || (invoiceId && note.invoiceId === invoiceId));
}
