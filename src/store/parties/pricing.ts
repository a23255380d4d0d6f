import { roundPaise } from "@/base/money";
import type { PriceTier } from "../records/parties";
import type { InvoiceItem } from "../records/sales";
import type { Product } from "../records/stock";
import { productsOf } from "../stock/inventory";
import { lineFactor, roundRate } from "../stock/units";

/** The price of one unit for a kind of party, lowered by the quantity bought. */
export function priceFor(product: Product, tier: PriceTier = "retail", qty = 1): number {
  const price = (tier !== "retail" && product.prices?.[tier]) || product.price;
  const slabs = (product.slabs ?? []).filter((slab) => slab.minQty <= qty && slab.price > 0);
  return Math.min(price, ...slabs.map((slab) => slab.price));
}

/** Prices the lines of a bill anew, for a party's price list and extra discount. */
export function priceLines(
  lines: readonly InvoiceItem[],
  products: readonly Product[],
  tier: PriceTier = "retail",
  extraDiscount = 0,
): InvoiceItem[] {
  const known = productsOf(products, lines);
  const priced = lines.map((line) => {
    const product = line.free ? undefined : known.get(line.productId);
    if (!product) return line;
    const pack = lineFactor(line);
    const rate = roundRate(pack * priceFor(product, tier, (line.qty || 1) * pack));
    const { discPct, discount, ...rest } = line;
    if (extraDiscount > 0) return { ...rest, rate, discPct: extraDiscount };
    return discPct || discount === undefined ? { ...rest, rate } : { ...rest, rate, discount };
  });
  return applyLineRules(priced, products);
}

/** What earlier deliveries brought of an item. */
export interface Delivered {
  /** Paid for. */
  units: number;
  /** Given free by its scheme. */
  free: number;
  /** Paid for on invoices that were deleted since, and whatever these gave free with them. */
  back: number;
}

/**
 * Works out percentage discounts and adds the goods that schemes give free. Run again, it gives the same lines. What
 * earlier deliveries brought of each item (`before`) counts towards the next free piece.
 */
export function applyLineRules(
  lines: readonly InvoiceItem[],
  products: readonly Product[],
  before?: ReadonlyMap<string, Delivered>,
): InvoiceItem[] {
  const kept = lines
    .filter((line) => !line.scheme)
    .map((line) => {
      if (!line.discPct || line.free) return line;
      const discount = roundPaise(((line.qty || 0) * (line.rate || 0) * line.discPct) / 100);
      return discount === line.discount ? line : { ...line, discount };
    });

  const bought = new Map<string, { first: InvoiceItem; units: number }>();
  for (const line of kept) {
    if (!line.productId || line.free || !(line.rate > 0) || !(line.qty > 0)) continue;
    const { first = line, units = 0 } = bought.get(line.productId) ?? {};
    bought.set(line.productId, { first, units: units + line.qty * lineFactor(line) });
  }
  if (bought.size === 0) return kept;

  const known = productsOf(products, kept);
  const free = [...bought].flatMap(([productId, { first, units }]) =>
    freeGoods(known.get(productId), first, units, before?.get(productId)),
  );
  return [...kept, ...free];
}

/** What a scheme such as 10+1 gives for the units bought. */
function freeGoods(
  product: Product | undefined,
  line: InvoiceItem,
  units: number,
  before: Delivered = { units: 0, free: 0, back: 0 },
): InvoiceItem[] {
  const { buy = 0, free = 0 } = product?.scheme ?? {};
  if (!product || !(buy > 0) || !(free > 0)) return [];
  // The tiny addition keeps sums such as 0.1 + 0.2 from falling just short of a full step.
  const due = (bought: number) => Math.floor(bought / buy + 1e-9) * free;
  // What went out before there was this scheme earns nothing now. But a free piece that was taken back is due again.
  const takenBack = Math.ceil(before.back / buy - 1e-9) * free;
  const qty = due(before.units + units) - Math.max(due(before.units) - takenBack, before.free);
  if (!(qty > 0)) return [];
  return [
    {
      name: `${line.name} (free, ${buy}+${free})`,
      hsn: line.hsn,
      gstRate: line.gstRate,
      qty,
      rate: 0,
      unit: product.unit,
      productId: product.id,
      free: true,
      scheme: true,
    },
  ];
}
