import { type Cells, sampleOf } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import { type ColumnMap, readAs } from "./fields";
import { isOpening } from "./periods";
import { coreOf, inKnownWords } from "./words";

/** The price to the dealer or retailer is the cost of his shop, and the sale price of who supplies it. */
export const TRADE_PRICE = /\b(?:p ?t ?[rs]|d ?p|dealer|distributor|stockist|trade|price to retailer)\b/;

/** A price that no word calls that of a sale. */
const MAY_BE_COST =
  /^(?!.*\b(?:sale|retail|mrp)\b)(?:.*\b(?:purchase|cost|landing|average|value|opening|op|closing|cl|balance|p)\b|(?:(?:net|unit|basic) )?price(?: rs| inr)?$)/;

export const sizeIn = (text = "") => Math.abs(parseNum(text).n ?? 0);

/**
 * The column whose price makes the value of the stock, whatever it is called. Only a purchase price that does so is the
 * cost: a stock that is valued at its MRP tells none. Screws may have the price of 100.
 */
export function valuedAt(rows: readonly Cells[], { stock, value, cost }: ColumnMap, pricedFor = 1): number | undefined {
  if (stock === undefined || value === undefined) return undefined;
  const valued = sampleOf(rows).filter((cells) => sizeIn(cells[stock]) && sizeIn(cells[value]));
  const isMadeWith = (column: number) => (cells: readonly string[]) => {
    const [qty, worth, price] = [stock, value, column].map((at) => sizeIn(cells[at]));
    // An average price is rounded to paise, and many write the value in whole rupees.
    const rounding = qty * 0.005 + (Number.isInteger(worth) ? 0.5 : 0.005);
    return price > 0 && Math.abs((qty * price) / pricedFor - worth) <= rounding;
  };
  const width = Math.max(0, ...valued.map(({ length }) => length));
  const prices = Array.from({ length: width }, (_, column) => column).filter(
    (column) => column !== stock && column !== value && 2 * valued.filter(isMadeWith(column)).length > valued.length,
  );
  // A register has a rate for what came in, what went out, and what is left: each stands before its value.
  return prices.find((column) => column === cost) ?? prices.findLast((column) => column < value) ?? prices[0];
}

/** These are called a stock or make a value with the price, too, but are not what is there now. */
const NOT_HERE =
  /\b(?:sales?|sold|purchased?|bought|order\w*|issued?|received?|receipts?|used|return\w*|required?|in(?:wards?)?|out(?:wards?)?|transit|opening|old|last|previous|min|max|low|reorder|safety|dead|damaged?|expired)\b/;

/**
 * Where no heading says just "stock", it is the only one that speaks of it, as "Copies in Stock", or that which makes the
 * value with the price. An "Amount" may be that of a sale.
 */
function withStock(map: ColumnMap, names: readonly string[], rows: readonly Cells[]): ColumnMap {
  if (map.stock !== undefined) return map;
  const called = (column: number) => inKnownWords(names[column] ?? "");
  const isFree = (column: number) => !Object.values(map).includes(column) && !NOT_HERE.test(called(column));
  const holdsCounts = (column: number) => {
    const texts = sampleOf(rows).flatMap((cells) => cells[column] || []);
    return new Set(texts).size > 1 && texts.every((text) => parseNum(text).n !== undefined);
  };
  const stocks = [...names.keys()].filter((column) => /\bstock\b/.test(called(column)) && isFree(column));
  if (stocks.length === 1 && called(stocks[0]).endsWith("stock") && holdsCounts(stocks[0]))
    return { ...map, stock: stocks[0] };

  const { value = -1 } = map;
  const price = map.cost ?? map.price;
  if (price === undefined || !/\bvalue\b/.test(called(value))) return map;
  const made = { stock: price, value };
  const counted = valuedAt(rows, made) ?? valuedAt(rows, made, 100);
  return counted !== undefined && isFree(counted) ? { ...map, stock: counted } : map;
}

/** The columns of items with those that only their figures show to be prices, or the stock. */
export function withCosts(read: ColumnMap, names: readonly string[], rows: readonly Cells[]): ColumnMap {
  const map = withStock(read, names, rows);
  if (map.cost !== undefined && map.price !== undefined) return map;
  const columnCalled = (word: string) => {
    const column = names.findIndex((name) => coreOf(name, "items") === word);
    return column < 0 ? undefined : column;
  };
  // The rate at which a stock is valued is what it cost, and no sale price.
  const rate = valuedAt(rows, map);
  const isOfTrade = (column = -1) => TRADE_PRICE.test(inKnownWords(names[column] ?? ""));
  const mayBeCost = isOfTrade(rate) || MAY_BE_COST.test(inKnownWords(names[rate ?? -1] ?? ""));
  if (map.cost === undefined && rate !== undefined && mayBeCost)
    return withCosts(readAs(map, "cost", rate), names, rows);
  // Who pays the PTS sells at the PTR.
  const isSold = map.cost !== undefined && map.cost === rate && isOfTrade(map.wholesale);
  if (isSold && columnCalled("sale") === undefined) return readAs(map, "price", map.wholesale!);

  // "Purchase" and "Sale" are prices where most items have both, and nearly each of these sells for a little more.
  // Quantities never do. But a service costs nothing, and eggs may sell at the "market rate".
  const [cost, price] = [map.cost ?? columnCalled("purchase"), map.price ?? columnCalled("sale")];
  const dearer = price ?? map.mrp;
  if (cost === undefined || dearer === undefined || names.some(isOpening)) return map;
  const priced = rows
    .map((cells) => [cost, dearer].map((column) => sizeIn(cells[column])))
    .filter((pair) => pair.some(Boolean));
  const pairs = priced.filter((pair) => pair.every(Boolean));
  const likely = pairs.filter(([paid, sold]) => sold >= paid && sold < 5 * paid);
  const areLikely = 10 * likely.length >= 9 * pairs.length && likely.some(([paid, sold]) => sold > paid);
  return areLikely && 4 * pairs.length >= 3 * priced.length
    ? { ...map, cost, ...(price !== undefined && { price }) }
    : map;
}
