import type { ColumnMap, FieldKey } from "../columns/fields";
import { parseNum } from "./cells";

/** "1,200", "₹ 1,00,000.50" or "(12,345,678) Cr". */
const GROUPED = /^(?:[(₹ -]|rs\.?)*(?:[1-9]\d{0,2}(?:,\d{3})+|[1-9]\d?(?:,\d{2})+,\d{3})(?:\.\d+)?[^\d,]*$/i;
/** No amount has more commas. */
const MOST_COMMAS = 6;

const FIGURES: readonly FieldKey[] = [
  ...(["cost", "wholesale", "mrp", "price", "stock", "lowAt", "value"] as const),
  ...(["debit", "credit", "balance", "creditLimit", "amount", "paid"] as const),
];

/**
 * Puts the amounts of a row together that were cut at their own commas, so that its cells fill the columns of the
 * heading. Nothing when that cannot be done in exactly one way.
 */
export function withWholeAmounts(cells: readonly string[], width: number, map: ColumnMap): string[] | undefined {
  const fields = new Map(Object.entries(map).map(([key, column]) => [column, key as FieldKey]));
  const fits = (text: string, column: number) => {
    const field = fields.get(column);
    if (!field || !FIGURES.includes(field)) return !field || !GROUPED.test(text);
    return ["", "-"].includes(text) || (parseNum(text).n !== undefined && !/^0\d/.test(text));
  };

  const known = new Map<string, string[][]>();
  /** The ways to fill the columns from one on. Two are as good as many. */
  const waysFrom = (at: number, column: number): string[][] => {
    if (column === width) return cells.slice(at).some(Boolean) ? [] : [[]];
    const place = `${at} ${column}`;
    const ways = known.get(place) ?? [];
    if (known.has(place)) return ways;
    known.set(place, ways);
    for (let end = at + 1; end <= Math.min(cells.length, at + 1 + MOST_COMMAS) && ways.length < 2; end++) {
      const text = cells.slice(at, end).join(",");
      if ((end === at + 1 || GROUPED.test(text)) && fits(text, column))
        ways.push(...waysFrom(end, column + 1).map((others) => [text, ...others]));
    }
    return ways;
  };
  const [whole, another] = waysFrom(0, 0);
  return another ? undefined : whole;
}
