import { changeEach } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import type { Sale, SaleLine } from "../records/sales";
import { returnCost } from "./soldBill";

type Costed = Pick<BusinessDocument, "sales" | "products" | "creditNotes">;

/** Stored as 0. A record that has no cost at all was never meant to have one. */
const isZero = (cost: unknown) => cost !== undefined && Number(cost) === 0;

/**
 * Staff don't see what goods cost, but for those that they have just bought themselves: all else is sold and returned at
 * a cost of 0. The owner's device fills in what the items cost; `made` holds the ids of the sales and credit notes that
 * staff made, and `costWhenMade` tells what an item cost then, if that has changed.
 */
export function backfillSaleCosts<T extends Partial<Costed>>(
  document: T,
  made: ReadonlySet<string>,
  costWhenMade: (saleId: string, productId: string) => number | undefined = () => undefined,
): T {
  if (made.size === 0 || !Array.isArray(document?.sales)) return document;
  const { sales, products = [], creditNotes = [] } = document;

  const costs = new Map(products.map((product) => [product.id, Number(product.cost) || 0]));
  const costIn =
    ({ id }: Sale) =>
    (productId = "") =>
      costWhenMade(id, productId) ?? costs.get(productId) ?? 0;
  const costedSales = changeEach(sales, (sale) => (made.has(sale.id) ? costedSale(sale, costIn(sale)) : sale));

  const soldIn = (saleId?: string) => costedSales.find((sale) => sale.id === saleId);
  const costedNotes = changeEach(creditNotes, (note) => {
    if (!made.has(note.id) || !note.restock) return note;
    const sale = soldIn(note.saleId);
    // One that has a cost lacks some of it only if its sale did.
    if (!isZero(note.cost) && (!sale || sales.includes(sale))) return note;
    const cost = returnCost(note.items, sale, products);
    return cost === 0 ? note : { ...note, cost };
  });

  if (costedSales === sales && costedNotes === creditNotes) return document;
  return { ...document, sales: costedSales, ...(document.creditNotes && { creditNotes: costedNotes }) };
}

function costedSale(sale: Sale, costOf: (productId?: string) => number): Sale {
  if (!sale.lines?.length) {
    const cost = isZero(sale.cost) ? roundPaise(costOf(sale.productId) * (sale.qty ?? 1)) : 0;
    return cost === 0 ? sale : { ...sale, cost };
  }
  const lines = changeEach(sale.lines, (line): SaleLine => {
    const cost = isZero(line.cost) ? costOf(line.productId) : 0;
    return cost === 0 ? line : { ...line, cost };
  });
  const total = lines.reduce((sum, line) => sum + (line.qty || 0) * (line.cost || 0) * (line.packSize ?? 1), 0);
  return lines === sale.lines || total === 0 ? sale : { ...sale, lines, cost: roundPaise(total) };
}
