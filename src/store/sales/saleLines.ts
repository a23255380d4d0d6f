import { showGstOnDocs } from "../gst/gst";
import { counterSaleTax } from "../gst/profit";
import { productsOf } from "../stock/inventory";
import type { ProductMove } from "../stock/stockMoves";
import type { BusinessDocument } from "../records/document";
import type { CreditNote, GoodsSource, Sale, SaleLine } from "../records/sales";
import type { Product } from "../records/stock";
import { backToGodown, byBatch, INTO_STOCK, movedQty, notMovedByNotes, OUT_OF_STOCK } from "./movedGoods";

/** How the activity log names a sale. */
export const saleRef = (id: string) => `#${id.slice(-6)}`;

/**
 * A counter bill with the GST rate and the HSN code of each line, and the tax inside its total. Exempt goods keep their
 * 0 %: an item may be taxed, or deleted, before the return of the month is made.
 */
export function withCounterTax<T extends Omit<Sale, "id">>(
  sale: T,
  { business, products }: Pick<BusinessDocument, "business" | "products">,
): T {
  if (sale.invoiceId || sale.tax !== undefined || !sale.lines?.length || !showGstOnDocs(business)) return sale;
  const known = productsOf(products, sale.lines);
  const lines = sale.lines.map((line) => {
    const { gstRate, hsn } = known.get(line.productId) ?? {};
    const isRated = line.gst === undefined && typeof gstRate === "number";
    return { ...line, ...(isRated && { gst: gstRate }), ...(hsn && { hsn }) };
  });
  const tax = counterSaleTax(lines, sale.amount);
  return { ...sale, lines, ...(tax > 0 && { tax }) };
}

type SoldLine = Pick<SaleLine, "productId" | "qty" | "batch" | keyof GoodsSource>;

/** What a bill sold: its lines, or the one product of a bill from before there were lines. */
function soldLines({ lines, productId, qty = 0 }: Omit<Sale, "id">): SoldLine[] {
  return lines?.length ? lines : [{ productId, qty }];
}

/** Takes the goods of a sale out of stock, one move for each line. */
export function saleMoves(sale: Sale): ProductMove[] {
  const { customer, date, time, godownId } = sale;
  const note = customer && customer !== "Walk-in" ? customer : undefined;
  return soldLines(sale).map(({ productId = "", qty, batch }) => ({
    productId: qty > 0 ? productId : "",
    delta: -qty,
    reason: "sale",
    note,
    date,
    time,
    batch,
    godown: godownId,
  }));
}

/** Puts the goods of a deleted sale back: each quantity into its batch, without what its returns put back already. */
export function saleReturnMoves(sale: Sale, notes: readonly CreditNote[], stock: readonly Product[]): ProductMove[] {
  const lines = soldLines(sale);
  const products = productsOf(stock, lines);
  const sold = lines.flatMap(({ productId, qty, taken, moved }) =>
    productId && qty > 0 ? byBatch(productId, moved ?? movedQty(products, productId, qty, OUT_OF_STOCK), taken) : [],
  );
  const goods = notMovedByNotes(sold, { notes, products }, INTO_STOCK);
  return backToGodown(goods, lines, sale.godownId).map((move) => ({ ...move, reason: "return", note: "Sale deleted" }));
}

/** What a restaurant still has after cooking what it sold, or, with -1, once the sale turns out to be none. */
export function ingredientsAfter(
  { business, ingredients, recipes }: Pick<BusinessDocument, "business" | "ingredients" | "recipes">,
  lines: readonly SaleLine[] = [],
  sign: 1 | -1 = 1,
): BusinessDocument["ingredients"] {
  if (business.workshop !== "restaurant") return ingredients;
  const needs = new Map<string, number>();
  for (const { productId, qty } of lines)
    for (const part of recipes[productId ?? ""] ?? [])
      needs.set(part.ingredientId, (needs.get(part.ingredientId) ?? 0) + sign * part.qty * qty);

  if (needs.size === 0) return ingredients;
  return ingredients.map((ingredient) => {
    const need = needs.get(ingredient.id);
    return need ? { ...ingredient, stock: Math.round((ingredient.stock - need) * 1000) / 1000 } : ingredient;
  });
}
