import { priceFor } from "@/store/parties/pricing";
import { packOf, roundRate } from "@/store/stock/units";
import type { PriceTier } from "@/store/records/parties";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";

/** What the lines of one document are priced from. */
export interface LinePricing {
  products: readonly Product[];
  byId: ReadonlyMap<string | undefined, Product>;
  tier: PriceTier;
  /** The party's extra discount in per cent; 0 for none. */
  discPct: number;
  /** The price at which goods are bought; given when the document is a purchase. */
  rateOf?: (product: Product, pieces: number) => number;
  isJewellery: boolean;
  /** Lines carry no GST, as on the bills of a composition dealer. */
  noGst: boolean;
}

/** Goods sold in the ordinary way: percentage discounts and free goods are worked out anew after every change. */
export const hasLineRules = ({ rateOf, isJewellery }: LinePricing) => !rateOf && !isJewellery;

/** The price of one piece. */
export function priceOfPiece({ rateOf, tier }: LinePricing, product: Product, pieces: number): number {
  return rateOf ? rateOf(product, pieces) : priceFor(product, tier, pieces);
}

/** The price of one billed unit, which is a pack of `factor` pieces. A quantity not yet typed counts as 1. */
export function rateFor(pricing: LinePricing, product: Product, qty: number, factor: number): number {
  return roundRate(priceOfPiece(pricing, product, (qty || 1) * factor) * factor);
}

type Packing = Pick<InvoiceItem, "unit" | "packSize">;

/** What one of an item is called. */
export const ownUnit = ({ unit }: Product) => unit ?? "pcs";

/** How an item is counted in a unit that was chosen by hand; nothing when it does not come in that. */
export function packingIn(unit: string | undefined, product: Product): Packing | undefined {
  const pack = packOf(product);
  if (unit !== undefined && unit === pack?.unit) return { unit, packSize: pack.size };
  return unit === ownUnit(product) ? { unit: product.unit } : undefined;
}

/** How an item is counted on a new line: shops buy and sell to the trade in packs, to anyone else in pieces. */
export function usualPacking({ rateOf, tier }: LinePricing, product: Product): Packing {
  const pack = rateOf || tier !== "retail" ? packOf(product) : undefined;
  return pack ? { unit: pack.unit, packSize: pack.size } : { unit: product.unit };
}
