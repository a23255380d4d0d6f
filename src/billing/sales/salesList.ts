import { roundPaise } from "@/base/money";
import { saleBalance } from "@/store/parties/dues";
import type { Product } from "@/store/records/stock";
import type { CreditNote, Sale } from "@/store/records/sales";

const NEWEST = 60;

/** What the page of sales lists: the newest sales, all that are still owed, and the sum of each. Services stay out. */
export function listSales(sales: readonly Sale[], products: readonly Product[]) {
  const services = new Set(products.filter(({ kind }) => kind === "service").map(({ id }) => id));
  const newest: Sale[] = [];
  const credits: Sale[] = [];
  let total = 0;
  let owed = 0;
  for (const sale of sales) {
    if (sale.productId && services.has(sale.productId)) continue;
    total += sale.amount;
    if (newest.length < NEWEST) newest.push(sale);
    const balance = saleBalance(sale);
    if (balance <= 0) continue;
    owed += balance;
    credits.push(sale);
  }
  return { newest, credits, total: roundPaise(total), owed: roundPaise(owed) };
}

/** Whether goods of a sale came back, by a note on the sale itself or on its invoice. */
export function hasReturn({ id, invoiceId }: Sale, notes: readonly CreditNote[]): boolean {
  return notes.some((note) => note.saleId === id || (invoiceId && note.invoiceId === invoiceId));
}
