import type { Product } from "../records/stock";

interface GuessedUnit {
  unit?: string;
  unitPrecision?: number;
}

const SIZES: readonly [RegExp, GuessedUnit][] = [
  [/\bkg\b|kilogram|\bg\b|gram/, { unit: "kg", unitPrecision: 3 }],
  [/\bl\b|(?<!milli)lit(re|er)/, { unit: "l", unitPrecision: 2 }],
  [/\bml\b|millilit/, { unit: "l", unitPrecision: 3 }],
  [/\b(pc|pcs|pack|packet|btl|bottle|can|jar|box|strip|dozen|unit)s?\b/, { unit: "pcs", unitPrecision: 0 }],
];

/** The stock unit that the size of a pack speaks of; nothing when it names none. */
export function guessUnit(size: string): GuessedUnit {
  const text = size.toLowerCase();
  return SIZES.find(([words]) => words.test(text))?.[1] ?? {};
}

/** A selling price for a new item, from what the business earns on its others; nothing when they tell too little. */
export function suggestPrice(items: readonly Pick<Product, "price" | "cost">[]): number | undefined {
  const earning = items.filter(({ price, cost = 0 }) => cost > 0 && price > cost);
  if (earning.length < 2) return undefined;
  const cost = median(earning.map((item) => item.cost!));
  const margin = median(earning.map((item) => (item.price - item.cost!) / item.price));
  if (!(margin > 0.02 && margin < 1)) return undefined;

  const price = cost / (1 - margin);
  if (!(Number.isFinite(price) && price > 0)) return undefined;
  const step = price <= 100 ? 1 : price <= 1000 ? 5 : 10;
  return Math.round(price / step) * step;
}

function median(values: readonly number[]): number {
  const sorted = values.toSorted((one, other) => one - other);
  const middle = Math.floor(sorted.length / 2);
  return sorted.length % 2 === 1 ? sorted[middle] : (sorted[middle - 1] + sorted[middle]) / 2;
}
