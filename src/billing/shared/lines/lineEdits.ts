import { monthOf, type TypedMonth } from "@/base/months";
import { DEFAULT_GST } from "@/store/gst/gst";
import { nameKey } from "@/store/parties/matching";
import { applyLineRules } from "@/store/parties/pricing";
import { firstMatches, hasName } from "@/store/parties/typedName";
import type { InvoiceItem } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { meantByCode } from "@/store/stock/inventory";
import { lineFactor, packOf } from "@/store/stock/units";
import { type DraftLine, typedOver, withoutUnread, withUnread } from "./draftLine";
import { hasLineRules, type LinePricing, ownUnit, packingIn, rateFor, usualPacking } from "./pricing";

/** The GST rates to choose from; a line with another rate keeps it. */
export const GST_RATES: readonly number[] = [0, 0.25, 1.5, 3, 5, 12, 18, 28, 40];

/** A line on which nothing stands yet. */
export function blankInvoiceLine({ isJewellery, noGst }: Partial<LinePricing> = {}): InvoiceItem {
  const line = { name: "", hsn: "", qty: 1, rate: 0 };
  if (isJewellery) return { ...line, hsn: "7113", gstRate: noGst ? 0 : 3, unit: "pc", metal: "Gold", purity: "22K" };
  return { ...line, gstRate: noGst ? 0 : DEFAULT_GST };
}

/** A line as a business bills it that shows no GST. */
export function withoutGst(line: InvoiceItem): InvoiceItem {
  if (line.gstRate === 0 && !line.cessRate) return line;
  const { cessRate: _, ...rest } = line;
  return { ...rest, gstRate: 0 };
}

/** What an edited list becomes: without tax where there is none, and with its discounts and free goods worked out. */
export function finishLines(lines: readonly InvoiceItem[], pricing: LinePricing): InvoiceItem[] {
  const taxed = pricing.noGst ? lines.map(withoutGst) : [...lines];
  return hasLineRules(pricing) ? applyLineRules(taxed, pricing.products) : taxed;
}

/** Types a name. The line is then no longer the catalogue's item, until the name is that of its `former` one again. */
export function named({ productId: _, ...line }: InvoiceItem, name: string, former?: Product): InvoiceItem {
  const isBack = former && nameKey(name) === nameKey(former.name) && isCountedAs(former, line);
  return { ...withoutUnread(line, "mrp", "exp"), name, ...(isBack && { productId: former.id }) };
}

/** Whether stock understands the unit of a line. */
const isCountedAs = (item: Product, { unit, packSize }: InvoiceItem) =>
  packSize ? packSize === packOf(item)?.size : unit === item.unit;

/**
 * Links a line whose name was typed in full but not picked, unless two items share the name. Else its goods would stay
 * in stock. A price that was typed first stays, and the goods are counted as they were.
 */
export function linkedByName(line: DraftLine, former: Product | undefined, pricing: LinePricing): DraftLine {
  const key = nameKey(line.name);
  if (line.productId || !key || pricing.isJewellery) return line;
  const meant = pricing.products.filter(({ name, status }) => status !== "archived" && nameKey(name) === key);
  if (meant.length !== 1) return line;
  const [item] = meant;
  if (former || !(line.rate > 0 || line.free)) return linked(line, item, pricing);
  // The quantity belongs to that price: 120 pieces at ₹7 are no 120 boxes.
  const unit = packingIn(line.unit, item) ? line.unit : ownUnit(item);
  const goods = linked(typedOver(line, { unit }), item, pricing);
  return line.free ? goods : typedOver(goods, { rate: line.rate });
}

/** Puts a catalogue item on a line, at its price for the line's quantity. Of its tax and discount, what was typed stays. */
export function linked(line: DraftLine, product: Product, pricing: LinePricing): DraftLine {
  const { packSize: _, typed: { rate: _rate, ...typed } = {}, ...rest } = withoutUnread(line, "rate", "mrp", "exp");
  const tax = { ...blankInvoiceLine(pricing), ...typed };
  const packing = packingIn(typed.unit, product) ?? usualPacking(pricing, product);
  // A batch of the item that stood here before is none of this one.
  const keepsBatch = pricing.rateOf || product.batches?.some(({ no }) => no === line.batch);
  const hsn = product.hsn || tax.hsn;
  const item = {
    ...(keepsBatch ? rest : withoutBatch(rest)),
    // A gift box is not of gold.
    ...(pricing.isJewellery && !hsn?.startsWith("71") && { metal: undefined, purity: undefined }),
    ...packing,
    name: product.name,
    productId: product.id,
    rate: line.free ? 0 : rateFor(pricing, product, line.qty, lineFactor(packing)),
    hsn,
    gstRate: product.gstRate ?? tax.gstRate,
    typed,
  };
  return line.free ? item : withDiscount(item, pricing);
}

const withoutBatch = ({ batch: _batch, exp: _exp, mrp: _mrp, ...line }: InvoiceItem): InvoiceItem => line;

const partyDiscount = (pricing: LinePricing) =>
  hasLineRules(pricing) && pricing.discPct > 0 ? { discPct: pricing.discPct } : {};

/** The line with the discount that was typed on it, else with the party's. */
function withDiscount({ discount: _, discPct: _percent, ...line }: DraftLine, pricing: LinePricing): DraftLine {
  const discount = line.typed?.discount;
  return { ...line, ...(discount === undefined ? partyDiscount(pricing) : { discount }) };
}

/** The catalogue item whose price a line follows: none once a rate was typed, or while it is free. */
const followedProduct = ({ byId }: LinePricing, { productId, free, typed }: DraftLine) =>
  free || typed?.rate !== undefined ? undefined : byId.get(productId);

/** Types a quantity. The catalogue's price follows it. */
export function withQty(line: DraftLine, qty: number, pricing: LinePricing): DraftLine {
  const product = followedProduct(pricing, line);
  return { ...line, qty, ...(product && { rate: rateFor(pricing, product, qty, lineFactor(line)) }) };
}

/** Counts a line in packs or in single units, by hand; the number stays, so 2 pieces become 2 packs. */
export function packed(line: DraftLine, inPacks: boolean, pricing: LinePricing): DraftLine {
  const item = pricing.byId.get(line.productId);
  if (!item) return line;
  const { packSize: _, ...rest } = line;
  const pack = inPacks ? packOf(item) : undefined;
  const packing = pack ? { unit: pack.unit, packSize: pack.size } : { unit: item.unit };
  const rate = followedProduct(pricing, line) ? rateFor(pricing, item, line.qty, lineFactor(packing)) : line.rate;
  return { ...typedOver(rest, { unit: pack?.unit ?? ownUnit(item) }), ...packing, rate };
}

/** Gives a line that is no catalogue item its unit. The pack of the item that stood there before goes. */
export function inUnit({ packSize: _, ...line }: InvoiceItem, unit: string): InvoiceItem {
  return typedOver(line, { unit: unit || undefined });
}

/** Types an expiry month. A text that is none keeps the bill from being saved. */
export const expiring = (line: DraftLine, month: TypedMonth): DraftLine => ({
  ...withUnread(line, "exp", month),
  exp: monthOf(month),
});

/** Types a rate. What has a price is not free. */
export function priced(line: DraftLine, rate: number, pricing: LinePricing): DraftLine {
  if (!line.free) return typedOver(line, { rate });
  return rate > 0 ? givenFree(typedOver(line, { rate }), false, pricing) : line;
}

/** Types a discount in rupees, which no percentage changes any more. */
export function discounted({ discPct: _, ...line }: DraftLine, discount: number): DraftLine {
  return typedOver(line, { discount });
}

/** Gives a line free of charge, or charges for it again as if it had never been free. */
export function givenFree(line: DraftLine, free: boolean, pricing: LinePricing): DraftLine {
  if (free) {
    const { discount: _discount, discPct: _pct, ...rest } = withoutUnread(line, "rate", "discount");
    return { ...rest, rate: 0, free };
  }
  const { free: _, ...rest } = line;
  const product = pricing.byId.get(line.productId);
  const usual = product ? rateFor(pricing, product, line.qty, lineFactor(line)) : line.rate;
  return withDiscount({ ...rest, rate: line.typed?.rate ?? usual }, pricing);
}

/**
 * Adds what a scanned code stands for: one more on the line that has the item, else a line of its own. Gives the list
 * before its rules run, and where the new line stands; nothing when no item has the code.
 */
export function scanned(
  lines: readonly InvoiceItem[],
  code: string,
  pricing: LinePricing,
): { lines: InvoiceItem[]; added?: number } | undefined {
  const itemsBy = (kind: "barcode" | "sku") =>
    meantByCode(pricing.products.filter((item) => item[kind]?.trim() === code.trim()));
  const [product] = [...itemsBy("barcode"), ...itemsBy("sku")];
  if (!product) return undefined;
  const name = nameKey(product.name);
  const place = lines.findIndex(
    (line) =>
      // Goods given free were not scanned for sale.
      !line.free && (line.productId ? line.productId === product.id : nameKey(line.name) === name),
  );
  if (place >= 0) return { lines: lines.with(place, withQty(lines[place], lines[place].qty + 1, pricing)) };
  return appended(lines, linked(blankInvoiceLine(pricing), product, pricing));
}

/** The lines after a scan, its new one in the place of one on which nothing stands yet. */
export function onEmptyLine({ lines, added }: NonNullable<ReturnType<typeof scanned>>): InvoiceItem[] {
  const empty = lines.findIndex(({ name, productId, rate }) => !name.trim() && !productId && !rate);
  return added === undefined || empty < 0 ? lines : lines.with(empty, lines[added]).toSpliced(added, 1);
}

/** Adds a line after the last one, before the free goods of schemes. */
export function appended(lines: readonly InvoiceItem[], line: InvoiceItem): { lines: InvoiceItem[]; added: number } {
  const added = lines.findLastIndex((other) => !other.scheme) + 1;
  return { lines: lines.toSpliced(added, 0, line), added };
}

/** The catalogue items that a typed text may mean, in the order of the catalogue; a barcode has to be whole. */
export function findItems(products: readonly Product[], typed: string, limit: number): Product[] {
  const text = nameKey(typed);
  if (!text) return products.filter(hasName).slice(0, limit);
  return firstMatches(products, text, limit, (product) => {
    const { name, sku, barcode, status } = product;
    if (status === "archived" || !hasName(product)) return false;
    return nameKey(name).includes(text) || nameKey(sku).includes(text) || nameKey(barcode) === text;
  });
}
