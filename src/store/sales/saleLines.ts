import { changeWhere } from "@/base/lists";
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
export function withCounterTax<T extends Pick<Sale, "lines" | "amount" | "tax" | "invoiceId">>(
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

type SoldLine = Pick<SaleLine, "productId" | "qty" | "batch" | "formerUnits" | keyof GoodsSource>;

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
  const sold = lines.flatMap((line) => {
    const { productId, qty, taken, moved = movedQty(products, line, qty, OUT_OF_STOCK) } = line;
    return productId && qty > 0 ? byBatch(productId, moved, taken) : [];
  });
  const goods = notMovedByNotes(sold, { notes, products }, INTO_STOCK);
  return backToGodown(goods, lines, sale.godownId).map((move) => ({ ...move, reason: "return", note: "Sale deleted" }));
}

/** What a restaurant cooks a sale from, by ingredient; nothing in any other trade. */
export function cookedFrom(
  { business, recipes }: Pick<BusinessDocument, "business" | "recipes">,
  lines: readonly SaleLine[] = [],
): Pick<Sale, "kitchen"> {
  if (business.workshop !== "restaurant") return {};
  const kitchen: Record<string, number> = {};
  for (const { productId, qty } of lines)
    for (const part of recipes[productId ?? ""] ?? [])
      kitchen[part.ingredientId] = (kitchen[part.ingredientId] ?? 0) + part.qty * qty;
  return { kitchen };
}

/** The ingredients after a sale was cooked, or, with -1, once it turns out to be none. */
export function ingredientsAfter(
  ingredients: BusinessDocument["ingredients"],
  { kitchen = {} }: Pick<Sale, "kitchen">,
  sign: 1 | -1 = 1,
): BusinessDocument["ingredients"] {
  return changeWhere(
    ingredients,
    ({ id }) => Boolean(kitchen[id]),
    (ingredient) => ({
      ...ingredient,
      stock: Math.round((ingredient.stock - sign * kitchen[ingredient.id]) * 1000) / 1000,
    }),
  );
}
