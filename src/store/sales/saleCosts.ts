import { changeEach, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { CreditNote, Sale, SaleLine } from "../records/sales";
import type { Product } from "../records/stock";
import { returnCost } from "./soldBill";

/** A line of a sale, or a whole sale from before bills had lines. */
export type SoldGoods = Pick<SaleLine, "productId" | "cost" | "costLater" | "formerUnits">;

/** What is known of the cost of one unit. */
type Told = Pick<SaleLine, "costLater"> & { cost: number };

/** Stored as 0. A record that has no cost at all was never meant to have one. */
const isZero = (cost: unknown) => cost !== undefined && Number(cost) === 0;

/** Whether nobody has told yet what some goods cost. What was never in stock has no cost. */
export const isUncosted = ({ productId, cost }: SoldGoods) => Boolean(productId) && isZero(cost);

/** A sale with what `tell` knows of its goods; the same one where that is nothing new. */
export function costedSale(sale: Sale, tell: (goods: SoldGoods) => Told | undefined): Sale {
  const { lines, qty = 1 } = sale;
  if (!lines?.length) {
    const told = tell(sale);
    return withCost(sale, told && { ...told, cost: roundPaise(told.cost * qty) });
  }
  const told = new Map(lines.map((line) => [line, tell(line)]));
  if (![...told.values()].some(Boolean)) return sale;
  const costed = changeEach(lines, (line) => withCost(line, told.get(line)));
  const cost = roundPaise(sumOf(costed, (line) => line.qty * (line.cost ?? 0) * (line.packSize ?? 1)));
  // Of two devices, one may have sent the lines last and the other the sum.
  return costed === lines && cost === sale.cost ? sale : { ...sale, lines: costed, cost };
}

function withCost<T extends SoldGoods>(goods: T, told: Told | undefined): T {
  const isNews = told && (told.cost !== goods.cost || told.costLater !== goods.costLater);
  return isNews ? { ...goods, ...told } : goods;
}

/** A return that put goods back into stock, at what they cost on its sale. */
export function costedNote(
  note: CreditNote,
  sale: Sale | undefined,
  products: readonly Pick<Product, "id" | "cost">[],
): CreditNote {
  const cost = note.restock ? returnCost(note.items, sale, products) : note.cost;
  return cost === note.cost ? note : { ...note, cost };
}
