import type { Cells } from "@/documents/sheets/grid";
import { sizeIn, valuedAt } from "../columns/costs";
import type { ColumnMap } from "../columns/fields";
import { measureIn } from "../columns/words";

/** What the value of the stock says of the prices in a list of items. */
export interface Valuation {
  /** The value is what the stock cost. */
  isAtCost: boolean;
  /** Most prices are those of 100, as many write them for screws. */
  isForHundreds: boolean;
}

export function valuationOf(records: readonly Cells[], map: ColumnMap): Valuation {
  const at = valuedAt(records, map);
  const isForHundreds = at === undefined && map.per === undefined && valuedAt(records, map, 100) !== undefined;
  return { isAtCost: at === undefined || at === map.cost, isForHundreds };
}

/** What to say where stock and price come to another value than the file has, far beyond any tax or margin. */
export function farFromValue(records: readonly Cells[], map: ColumnMap, headings: readonly string[]): string[] {
  const { stock, value, per } = map;
  const price = map.cost ?? map.price;
  if (stock === undefined || value === undefined || price === undefined || per !== undefined) return [];
  // "Rate/doz" tells why.
  if (measureIn(headings[price]) || valuationOf(records, map).isForHundreds) return [];
  const ratios = records.flatMap((cells) => {
    const [qty, rate, worth] = [stock, price, value].map((column) => sizeIn(cells[column]));
    return qty && rate && worth ? (qty * rate) / worth : [];
  });
  const farOff = ratios.filter((ratio) => ratio > 5 || ratio < 1 / 5);
  if (2 * farOff.length <= ratios.length) return [];
  const called = (column: number) => `"${headings[column]}"`;
  return [`${called(stock)} × ${called(price)} is far from ${called(value)}. Is one of them for another unit?`];
}
