import { roundPaise } from "@/base/money";
import type { InvoiceItem, SaleLine } from "../records/sales";
import type { Product } from "../records/stock";

interface StockUnit {
  id: string;
  /** Shown after quantities. */
  short: string;
  /** Shown in pickers. */
  label: string;
  /** Decimals kept. */
  precision: number;
  group: "count" | "weight" | "volume" | "length";
}

/** The units in which goods are counted. A dozen is only a name: nothing is multiplied by 12. */
export const UNITS: readonly StockUnit[] = [
  { id: "pcs", short: "pcs", label: "Pieces", precision: 0, group: "count" },
  { id: "packet", short: "pkt", label: "Packet", precision: 0, group: "count" },
  { id: "box", short: "box", label: "Box", precision: 0, group: "count" },
  { id: "dozen", short: "dz", label: "Dozen (12)", precision: 3, group: "count" },
  { id: "case", short: "case", label: "Case / Peti", precision: 0, group: "count" },
  { id: "bag", short: "bag", label: "Bag / Bori", precision: 0, group: "count" },
  { id: "kg", short: "KG", label: "Kilogram", precision: 3, group: "weight" },
  { id: "g", short: "g", label: "Gram", precision: 0, group: "weight" },
  { id: "l", short: "L", label: "Litre", precision: 3, group: "volume" },
  { id: "ml", short: "ml", label: "Millilitre", precision: 0, group: "volume" },
  { id: "m", short: "m", label: "Metre", precision: 2, group: "length" },
  { id: "ft", short: "ft", label: "Feet", precision: 2, group: "length" },
];

export const UNIT_BY_ID: Readonly<Partial<Record<string, StockUnit>>> = Object.fromEntries(
  UNITS.map((unit) => [unit.id, unit]),
);

const unitsOf = (group: StockUnit["group"]) => UNITS.filter((unit) => unit.group === group);

/** The units by what they measure, for pickers. */
export const UNIT_GROUPS = [
  { id: "count", label: "Count", units: unitsOf("count") },
  { id: "weight", label: "Weight", units: unitsOf("weight") },
  { id: "volume", label: "Volume", units: unitsOf("volume") },
  { id: "length", label: "Length", units: unitsOf("length") },
] as const;

type Measured = Pick<Product, "unit" | "unitPrecision" | "loose">;

const unitOf = (product: Measured) => UNIT_BY_ID[product.unit ?? ""];

/** Decimals in which an item is counted, 0 to 4. */
export function precisionOf(product: Measured): number {
  if (typeof product.unitPrecision === "number") return Math.min(Math.max(product.unitPrecision, 0), 4);
  return unitOf(product)?.precision ?? (product.loose ? 3 : 0);
}

/** Weights in grams, volumes in millilitres, lengths in metres. */
const SIZES: Partial<Record<string, number>> = { kg: 1000, g: 1, l: 1000, ml: 1, m: 1, ft: 0.3048 };

/** How much one of a unit is in another: 0.001 from g to kg. Nothing where that depends on the goods. */
export function unitFactor(from = "", to = ""): number | undefined {
  const [size, other] = [SIZES[from], SIZES[to]];
  return size && other && from !== to && UNIT_BY_ID[from]?.group === UNIT_BY_ID[to]?.group ? size / other : undefined;
}

/** What tells in which unit of an item something was counted. */
export type CountedThen = Pick<InvoiceItem, "formerUnits">;

const unitsSince = (item: Pick<Product, "recounts"> | undefined, { formerUnits = 0 }: CountedThen) =>
  item?.recounts?.slice(formerUnits) ?? [];

/** How much one unit of an item, as a bill or a move counted it, is in the unit of today: 1000 where kg are g now. */
export const countsToday = (item: Pick<Product, "recounts"> | undefined, then: CountedThen): number =>
  unitsSince(item, then).reduce((factor, { by }) => factor * by, 1);

/** What a bill or a move counted an item in: the item itself, unless that has got another unit since. */
export function measuredThen<T extends Measured & Pick<Product, "recounts">>(item: T, then: CountedThen): Measured {
  const [former] = unitsSince(item, then);
  return former ? { unit: former.unit, unitPrecision: former.unitPrecision, loose: item.loose } : item;
}

/** A line of a sale in its item's unit of today. */
export function soldToday<T extends Pick<SaleLine, "qty" | "price" | "cost" | "formerUnits">>(
  line: T,
  item: Pick<Product, "recounts"> | undefined,
): T {
  const by = countsToday(item, line);
  return by === 1 ? line : { ...line, qty: line.qty * by, price: line.price / by, cost: (line.cost ?? 0) / by };
}

/** The unit as written after a quantity. */
export function unitShort(product: Measured): string {
  return unitOf(product)?.short ?? (product.loose ? "unit" : "pcs");
}

/** A quantity rounded to some decimals; what is no number counts as 0. */
export function roundQty(qty: number, decimals: number): number {
  if (!Number.isFinite(qty)) return 0;
  const scale = 10 ** decimals;
  return Math.round((qty + Number.EPSILON) * scale) / scale || 0;
}

/** What one unit costs. In whole paise, a box of 1,000 screws at ₹125 would be worth ₹130. */
export const roundRate = (rate: number): number => (rate < 1 ? roundQty(rate, 4) : roundPaise(rate));

const formats = [0, 1, 2, 3, 4].map((digits) => new Intl.NumberFormat("en-IN", { maximumFractionDigits: digits }));

/** A quantity with its unit: "1,234.5 KG". */
export function fmtQty(qty: number, product: Measured): string {
  const precision = precisionOf(product);
  const format = formats[Math.round(precision)] ?? formats[0];
  return `${format.format(roundQty(qty, precision))} ${unitShort(product)}`;
}

/** The pack in which an item is also counted, if any. What one of its own unit holds is only noted: a box of 12 is one box. */
export const packOf = ({ pack, unit = "pcs" }: Pick<Product, "pack" | "unit">) =>
  pack && pack.size > 1 && pack.unit !== unit ? pack : undefined;

/** A quantity in whole packs and the rest: "3 box + 2 pcs". */
export function fmtPacks(qty: number, product: Measured & Pick<Product, "pack">): string {
  const pack = packOf(product);
  const size = Math.abs(qty);
  if (!pack || !(size >= pack.size)) return fmtQty(qty, product);

  const packs = Math.floor(size / pack.size);
  const rest = roundQty(size - packs * pack.size, precisionOf(product));
  const text = `${qty < 0 ? "-" : ""}${packs} ${UNIT_BY_ID[pack.unit]?.short ?? pack.unit}`;
  return rest === 0 ? text : `${text} + ${fmtQty(rest, product)}`;
}

/** Base units in one billed unit of a line. */
export function lineFactor(line: Pick<InvoiceItem, "packSize">): number {
  return line.packSize && line.packSize > 0 ? line.packSize : 1;
}
