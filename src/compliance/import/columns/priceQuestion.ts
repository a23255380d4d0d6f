import { type Cells, sampleOf } from "@/documents/sheets/grid";
import { unitOf } from "@/documents/sheets/unitWords";
import { parseNum } from "@/documents/sheets/values";
import type { Product } from "@/store/records/stock";
import { normName } from "../rows/cells";
import type { ColumnQuestion } from "./columnQuestions";
import { TRADE_PRICE, valuedAt, withCosts } from "./costs";
import { type ColumnMap, readAs } from "./fields";
import { pricesIn } from "./madePrices";
import { matchColumns, normHeader } from "./matchColumns";
import { withPicked } from "./pickedColumn";
import { PLACE } from "./sumColumn";
import { inKnownWords, measureIn, withoutBrackets } from "./words";

const WE_PAY = "What we pay for them";
const WE_SELL = "What we sell them for";

/** A shop has a rate for what it buys, and one for what it sells. */
const RATE = /^(?:(?:new|current|unit) )?(?:rate|bhav|भाव|दर|रेट)(?![\p{L}\p{M}])|^(?:net|retailer) (?:rate|price)\b/iu;

/** A price that no word calls that of the shop's own sales: a supplier's "Our Rate" is what it pays. */
const OPEN_PRICE = /^(?!.*\b(?:[as]|sale|retail|customer|counter|online|regular|variant|mrp)\b).*\bprice\b/;

/** Whether a list has items for which the shop has noted what it pays. */
function areBought(rows: readonly Cells[], map: ColumnMap, products: readonly Product[]): boolean {
  const codes = products.flatMap(({ cost, name, sku, barcode }) => (cost ? [name, sku, barcode] : []));
  const bought = new Set(codes.flatMap((code) => (code ? [normName(code)] : [])));
  const columns = [map.name, map.sku, map.barcode].filter((column) => column !== undefined);
  return bought.size > 0 && rows.some((cells) => columns.some((column) => bought.has(normName(cells[column] ?? ""))));
}

/** Whether a price may be what the goods cost. */
function mayBeCost(heading: string, rows: readonly Cells[], map: ColumnMap, products: readonly Product[]): boolean {
  if (map.cost !== undefined) return false;
  // Without a stock, the rates of new items are those of the shop, but "Net Rate" is what remains of a list price.
  if (((map.stock ?? map.mrp) !== undefined || /^net/i.test(heading)) && RATE.test(heading)) return true;
  return OPEN_PRICE.test(inKnownWords(normHeader(heading))) && areBought(rows, map, products);
}

/** Whether the shop pays a price of the trade, or sells at it: then it is a second one beside a sale price. */
export function tradeQuestion(rows: readonly Cells[], map: ColumnMap, headings: readonly string[]): ColumnQuestion[] {
  const names = headings.map(normHeader);
  const isOfTrade = (column?: number) => column !== undefined && TRADE_PRICE.test(inKnownWords(names[column] ?? ""));
  const { price, cost, wholesale } = map;
  const hasBoth = price !== undefined && cost !== undefined && !isOfTrade(cost);
  // Any other cost is one because the user said so.
  const told = matchColumns(
    headings.map((heading) => withoutBrackets(heading) ?? heading),
    "items",
  );
  const only = price === undefined && cost === told.cost ? cost : undefined;
  const column = isOfTrade(wholesale) && !hasBoth ? wholesale : only;
  if (column === undefined || !isOfTrade(column) || column === valuedAt(rows, map)) return [];
  const answers = [
    { label: WE_PAY, map: withCosts(readAs(map, "cost", column), names, rows) },
    { label: WE_SELL, map: price === undefined ? readAs(map, "price", column) : map },
  ];
  return [{ label: `What is “${headings[column]}”?`, answers }];
}

const WITH_OR_WITHOUT = /\b(?:incl|excl|with)\w* .*\b(?:gst|tax)\b/;

/** Figures below such a heading are no prices, or not those of today. */
export const NO_PRICE =
  /%|\b(?:old|last|previous|opening|closing|disc\w*|margin|profit|amount|value|taxable|total|qty|stock|count\w*|min|max|days?|life|year|no|code|conversion|hsn|ean|isbn|weight|wt|size|inwards?|outwards?|sold|received|issued?)\b|^(?!.*\bprice\b).*\b(?:in|out)\b|(?<!\b(?:price|mrp|(?:incl|excl|with)\w*)\b.*)\b(?:pack\w*|case|box|[cs]?gst|tax|cess)\b/;
const NO_SALE_PRICE = /\b(?:purchase|cost|landing|wholesale)\b/;
const NO_COST = /^(?!.*\bcost\b).*\b(?:sale|retail|customer|wholesale|mrp|online|offer|special)\b/;
const COST = /\b(?:cost|landing|purchase per)\b|^(?=.*\bprice\b).*\bpurchase\b/;

const isOfStock = (name: string) => PLACE.test(name) || unitOf(name) !== undefined;

/** The columns that may be the purchase price where none is read: by name, or as each figure is a little below the price. */
export function openCosts(rows: readonly Cells[], { cost, ...others }: ColumnMap, names: readonly string[]): number[] {
  const price = others.price ?? others.mrp;
  if (price === undefined || cost !== undefined) return [];
  const read = Object.values(others);
  const figureIn = (cells: readonly string[], column: number) => parseNum(cells[column] ?? "").n ?? 0;
  const sample = sampleOf(rows).filter((cells) => figureIn(cells, price) > 0);
  const isBelow = (column: number) => (cells: readonly string[]) => {
    const [paid, sold] = [figureIn(cells, column), figureIn(cells, price)];
    return paid > 0 && (COST.test(names[column]) || (paid < sold && sold < 5 * paid));
  };
  const madeOf = pricesIn(rows, names);
  const mayBe = (column: number) =>
    names[column] &&
    !isOfStock(names[column]) &&
    // "Half Kg" has the price of another pack.
    (COST.test(names[column]) || measureIn(names[column]) === undefined) &&
    ![NO_PRICE, NO_COST].some((words) => words.test(names[column])) &&
    // The price without the GST is one of a sale too.
    !madeOf(column, price);
  return [...names.keys()].filter(
    (column) =>
      !read.includes(column) &&
      mayBe(column) &&
      sample.length > 0 &&
      10 * sample.filter(isBelow(column)).length >= 9 * sample.length,
  );
}

/**
 * The columns that may be the sale price where none is read: by name, or as each figure lies between the cost, or else the
 * wholesale price, and the MRP.
 */
function openPrices(rows: readonly Cells[], map: ColumnMap, names: readonly string[]): number[] {
  const { mrp, stock, cost = map.wholesale } = map;
  const isLikely = (column: number) => (cells: readonly string[]) => {
    const [sold, paid, most] = [column, cost, mrp].map((at) => parseNum(cells[at ?? -1] ?? "").n ?? 0);
    return sold > 0 && sold >= paid && sold <= (most || 1e7);
  };
  const sample = sampleOf(rows);
  const columns = [...names.keys()].filter(
    (column) =>
      !Object.values(map).includes(column) &&
      !NO_PRICE.test(names[column]) &&
      !NO_SALE_PRICE.test(names[column]) &&
      10 * sample.filter(isLikely(column)).length >= 9 * sample.length,
  );
  const named = columns.filter((column) => /\b(?:price|mrp)\b/.test(names[column]));
  // Beside a stock, other figures are mostly parts of it, and before a name they are its number.
  const isOpen = cost !== undefined || (mrp ?? stock) === undefined;
  if (named.length > 0 || !isOpen) return named;
  return columns.filter((column) => column > (map.name ?? 0) && names[column] && !isOfStock(names[column]));
}

/** The columns that may be the sale price: also that without the GST in it, or with the discount taken off. */
function salePrices(rows: readonly Cells[], { price, ...others }: ColumnMap, headings: readonly string[]): number[] {
  const read = Object.values(others);
  const names = headings.map((heading) => inKnownWords(normHeader(heading)));
  const madeOf = pricesIn(rows, names);
  const isTold = (heading: string) =>
    WITH_OR_WITHOUT.test(normHeader(heading)) && matchColumns([heading], "items").price === 0;
  const isMade = (column: number) =>
    price !== undefined && (madeOf(column, price)?.hasTax || madeOf(price, column)?.hasDiscount);
  const like = [...headings.keys()].filter(
    (column) => column !== price && !read.includes(column) && (isTold(headings[column]) || isMade(column)),
  );
  if (price !== undefined) return [price, ...like];
  // Without another one, many sell at the MRP.
  return [...new Set([...like, ...openPrices(rows, others, names), ...(others.mrp === undefined ? [] : [others.mrp])])];
}

/** Which of several prices is that of a sale, and whether the only one is what the goods cost. */
export function priceQuestion(
  rows: readonly Cells[],
  map: ColumnMap,
  headings: readonly string[],
  products: readonly Product[],
): ColumnQuestion[] {
  const { price: _, ...others } = map;
  const prices = salePrices(rows, map, headings);
  const called = (column: number) => `“${headings[column]}”`;
  // Then a bare "Sale" beside it is the other price.
  const names = headings.map(normHeader);
  const asCost = (cost: number) => withCosts({ ...others, cost }, names, rows);
  // So is a bare "Purchase", but what he calls his sale price stays it.
  const asPrice = (price: number) => {
    const picked = withPicked(map, "price", price);
    const priced = withCosts(picked, names, rows);
    return priced.price === price ? priced : picked;
  };
  const isOpen = prices.some((column) => mayBeCost(headings[column] ?? "", rows, map, products));
  if (prices.length > (map.price === undefined ? 0 : 1)) {
    const sold = prices.map((price) => ({ label: called(price), map: asPrice(price) }));
    const bought = isOpen
      ? prices.map((cost) => ({ label: `None: we pay ${called(cost)}`, map: asCost(cost) }))
      : [{ label: "None of these", map: others }];
    return [{ about: "prices", label: "Which is your sale price?", answers: [...sold, ...bought] }];
  }
  if (!isOpen) return [];
  const answers = [
    { label: WE_PAY, map: asCost(prices[0]) },
    { label: WE_SELL, map },
  ];
  // The list of a maker has what customers pay at most.
  if (map.mrp === undefined && /^(?:new |list )?price\b/i.test(headings[prices[0]]))
    answers.push({ label: "The MRP", map: { ...others, mrp: prices[0] } });
  return [{ about: "prices", label: `What is ${called(prices[0])}?`, answers }];
}
