import { type Cells, sampleOf } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import { UNIT_BY_ID } from "@/store/stock/units";
import type { ColumnMap } from "../columns/fields";
import { DISCOUNT, pricesIn } from "../columns/madePrices";
import { normHeader } from "../columns/matchColumns";
import { NO_PRICE, openCosts } from "../columns/priceQuestion";
import { inKnownWords, measureIn } from "../columns/words";
import { firstTexts } from "../firstOf";
import { valuationOf } from "./valuation";

/** A list of items, with the columns of the prices that are read. */
interface PricedList {
  headings: Cells;
  /** The headings in known words. */
  names: Cells;
  map: ColumnMap;
  records: readonly Cells[];
  prices: readonly number[];
  madeOf: ReturnType<typeof pricesIn>;
}

/**
 * What to say where a list of items has a price, but none is read: known items would keep theirs without a word. And where
 * it has a discount that none of the prices contains, one more price, or the price of a quintal.
 */
export function unreadPrices(headings: Cells, map: ColumnMap, records: readonly Cells[]): string[] {
  const names = headings.map((heading) => inKnownWords(normHeader(heading)));
  const prices = [map.price, map.cost, map.wholesale].filter((column) => column !== undefined);
  const list: PricedList = { headings, names, map, records, prices, madeOf: pricesIn(records, names) };
  if (prices.length === 0 && map.mrp === undefined) {
    const unread = figuresBelow(list, /(?<!\b(?:[cs]?gst|cess) )\bprice\b/);
    return unread.length > 0 ? [`No price is read. Not read: ${unread.join(", ")}.`] : [];
  }
  // Else the value of the stock tells what it cost.
  const isOpen = map.stock === undefined || map.value === undefined || !valuationOf(records, map).isAtCost;
  const costs = isOpen ? openCosts(records, map, names) : [];
  const called = (columns: readonly number[]) => firstTexts(columns.map((column) => `"${headings[column]}"`));
  const discounts = unreadDiscounts(list);
  const others = otherPrices(list, costs);
  // Beside a column of units, each row tells its own.
  const foreign = map.unit === undefined && prices.find((price) => !UNIT_BY_ID[measureIn(headings[price]) ?? "pcs"]);
  return [
    discounts.length > 0 && `Not taken off the price: ${discounts.join(", ")}.`,
    costs.length > 0 && `No purchase price is read. If it is one of these, pick it under Columns: ${called(costs)}.`,
    others.length > 0 && `Other prices are not read: ${called(others)}.`,
    typeof foreign === "number" && `"${headings[foreign]}" is for a unit that the app does not have.`,
  ].filter((remark) => remark !== false);
}

/** The headings with such words that have figures below them and are not read. */
function figuresBelow({ headings, names, map, records }: PricedList, words: RegExp): string[] {
  const read = Object.values(map);
  return [...names.keys()]
    .filter((column) => !read.includes(column) && words.test(names[column]))
    .filter((column) => records.some((cells) => /[1-9]/.test(cells[column] ?? "")))
    .map((column) => `"${headings[column]}"`);
}

/** Those that none of the prices contains. "10+1" is a discount too. */
function unreadDiscounts(list: PricedList): string[] {
  const { names, prices, madeOf } = list;
  const isReduced = (price: number) =>
    /\bnet\b/.test(names[price] ?? "") || names.some((_, base) => madeOf(base, price)?.hasDiscount);
  return prices.some(isReduced) ? [] : figuresBelow(list, DISCOUNT);
}

/** "Dealer" and "Half" have prices too, which lie above the lowest that is read. */
function otherPrices({ names, map, records, prices, madeOf }: PricedList, costs: readonly number[]): number[] {
  const lowest = map.cost ?? map.price ?? -1;
  const priceIn = (cells: Cells, column: number) => parseNum(cells[column] ?? "").n ?? 0;
  const sample = sampleOf(records);
  function areLikePrices(column: number) {
    const both = sample.filter((cells) => priceIn(cells, lowest) > 0 && priceIn(cells, column) > 0);
    const likely = both.filter((cells) => {
      const [least, price] = [priceIn(cells, lowest), priceIn(cells, column)];
      return price >= least && price < 5 * least;
    });
    return names[column] !== "" && 2 * both.length > sample.length && 10 * likely.length >= 9 * both.length;
  }
  // Of two years, each may have the same headings.
  const told = [...Object.values(map), ...costs].map((column) => names[column]);
  return [...names.keys()].filter(
    (column) =>
      !NO_PRICE.test(names[column]) &&
      !told.includes(names[column]) &&
      (/\bprice\b/.test(names[column]) || areLikePrices(column)) &&
      !prices.some((price) => madeOf(column, price) ?? madeOf(price, column)) &&
      records.some((cells) => priceIn(cells, column)),
  );
}
