import { numberOf, type Typed } from "@/base/figures";
import { uid } from "@/base/ids";
import { round2 } from "@/base/money";
import { priceFor } from "@/store/parties/pricing";
import type { BusinessDocument } from "@/store/records/document";
import type { SaleLine } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import type { NewSale } from "@/store/sales/saleActions";
import { withCounterTax } from "@/store/sales/saleLines";
import { meantByCode } from "@/store/stock/inventory";
import { holdsStock } from "@/store/stock/stockMoves";
import { precisionOf, roundQty, unitShort } from "@/store/stock/units";

/** A line of the quick bill while it is typed. */
export interface NewSaleLine {
  key: string;
  /** None on a manual line, whose name and price are typed. */
  item?: Product;
  name: string;
  qty: Typed;
  price: Typed;
  /** What the plus adds. */
  step: number;
  /** Decimals of the quantity. */
  dec: number;
  unit: string;
  /** The scanned code that a manual line was made for. */
  code?: string;
}

type Lines = readonly NewSaleLine[];

/** The quantity that a line sells: rounded to what its goods are counted in. */
export const qtyOf = (line: NewSaleLine) => roundQty(numberOf(line.qty), line.dec);

/** The price of one: an item's own for so many of it, else the typed one. */
export const priceOf = (line: NewSaleLine) =>
  line.item ? priceFor(line.item, "retail", qtyOf(line)) : numberOf(line.price);

/** One step more or less. The minus stops at one piece, or at less if that stands there; loose goods go down to nothing. */
export function oneStep(line: NewSaleLine, direction: -1 | 1): NewSaleLine {
  const qty = roundQty(qtyOf(line) + direction * line.step, line.dec);
  const least = typeof line.qty === "number" ? Math.min(1, qtyOf(line)) : 1;
  return { ...line, qty: Math.max(qty, line.step < 1 ? 0 : least) };
}

/** The bill with one step more of a product. */
export function withProduct(lines: Lines, item: Product): Lines {
  const place = lines.findIndex((line) => line.item?.id === item.id);
  if (place >= 0) return lines.with(place, oneStep(lines[place], 1));
  const dec = precisionOf(item);
  const step = item.loose && dec > 0 ? 0.5 : 1;
  const unit = item.unit ? unitShort(item) : "";
  return [...lines, { ...manualLine(), item, name: item.name, qty: step, step, dec, unit }];
}

/** A line for something that is not in stock. */
export function manualLine(): NewSaleLine {
  return { key: uid("line"), name: "", qty: 1, price: undefined, step: 1, dec: 0, unit: "" };
}

/**
 * The bill with one more of a code that no product has, on a manual line of its own. A `name` from a catalogue is only
 * written on that line.
 */
export function withCode(lines: Lines, code: string, name?: string): Lines {
  const place = lines.findIndex((line) => line.code === code);
  if (place < 0) return [...lines, { ...manualLine(), name: name ?? `Item ${code.slice(-6)}`, code }];
  return lines.with(place, name === undefined ? oneStep(lines[place], 1) : { ...lines[place], name });
}

/** The first of the goods that has a code as its barcode or its SKU; archived ones come last. */
export function goodByCode(products: readonly Product[], code: string): Product | undefined {
  const hasCode = ({ barcode, sku }: Product) => barcode?.trim() === code || sku?.trim() === code;
  return meantByCode(products.filter((item) => holdsStock(item) && hasCode(item)))[0];
}

/** What a bill sells and comes to. A line without quantity, or with neither name nor price, is left out. */
export function soldGoods(typed: Lines) {
  const lines = typed.flatMap((line): SaleLine[] => {
    const { item } = line;
    const [name, qty, price] = [item ? line.name : line.name.trim(), qtyOf(line), priceOf(line)];
    if (qty <= 0 || !(item || name || price > 0)) return [];
    return [{ ...(item && { productId: item.id }), name: name || "Item", qty, price, cost: item?.cost ?? 0 }];
  });
  const sum = (of: (line: SaleLine) => number) => lines.reduce((all, line) => all + of(line), 0);
  const productId = lines.find((line) => line.productId)?.productId;
  return {
    ...(productId && { productId }),
    qty: roundQty(
      sum((line) => line.qty),
      4,
    ),
    lines,
    amount: round2(sum((line) => line.qty * line.price)),
    cost: round2(sum((line) => line.qty * (line.cost ?? 0))),
  } satisfies Partial<NewSale>;
}

/** What a bill earns, as the sale will show it: the GST inside its prices is not the shop's. */
export function earnedOn(goods: ReturnType<typeof soldGoods>, shop: Pick<BusinessDocument, "business" | "products">) {
  const { amount, cost, tax = 0 } = withCounterTax<typeof goods & { tax?: number }>(goods, shop);
  return round2(amount - tax - cost);
}
