import { sumOf } from "@/base/lists";
import type { Cells } from "@/documents/sheets/grid";
import { parseDate, parseNum } from "@/documents/sheets/values";
import { UNIT_BY_ID } from "@/store/stock/units";
import { NO_PART } from "../columns/dueQuestions";
import { type ColumnMap, IMPORT_FIELDS, type ImportKind, nameColumn } from "../columns/fields";
import { DISCOUNT, pricesIn } from "../columns/madePrices";
import { mayHaveChanged, normHeader } from "../columns/matchColumns";
import { monthCalled } from "../columns/periods";
import { openCosts, NO_PRICE } from "../columns/priceQuestion";
import { CAME_BACK, PAID, parseDue } from "../columns/sides";
import { isStockOfPlace, runningSumOf, SUMMED } from "../columns/sumColumn";
import { inKnownWords, measureIn } from "../columns/words";
import { firstTexts } from "../firstOf";
import { settledBy } from "./settledRows";
import { sheetRow } from "./sheetRow";
import { valuationOf } from "./valuation";

/** Figures below these are no part of a stock, the last ones only where they do not name it. */
const NO_STOCK =
  /\b(?:amount|value|margin|profit)\b|^(?!.*\b(?:stock|qty)\b).*\b(?:discount|disc|pack|packing|case|box|ctn|carton|life|warranty|conversion)\b/;
const NO_CHANGE_OF_DUES = /\b(?:qty|overdue)\b/;
/** Such a bill may be paid by now, all or in part. */
const MAY_BE_PAID =
  /^(?:part\w*|half|cash|upi|online|bank|card|che(?:que|ck)|neft|rtgs|imps|g ?pay|google pay|phone ?pe|paytm|paid)(?: (?:paid|payment|sale|bill))?$/i;

const isSize = (heading: string) => {
  const { n, unit } = parseNum(heading);
  return n !== undefined && unit !== undefined;
};

/** Whether a bill comes in as one of which nothing is paid. */
export function isUnpaid(cells: Cells, map: ColumnMap): boolean {
  const { figure } = sheetRow(cells, "bills", map);
  return (figure("amount").n ?? 0) > 0 && !figure("paid").n;
}

/** What to say where columns that are not read may hold what is owed or in stock, or change it. */
export function unreadRemarks(headings: Cells, map: ColumnMap, kind: ImportKind, records: readonly Cells[]): string[] {
  const [sum] = SUMMED[kind];
  const nameAt = nameColumn(map, kind);
  if (nameAt === undefined) return [];
  // Beside an opening balance, debit and credit are what moved it.
  const { debit, credit, ...others } = map;
  const read = new Set(Object.values(map.balance === undefined ? map : others));
  const width = Math.max(headings.length, ...new Set(records.map(({ length }) => length)));
  const unread = Array.from({ length: width }, (_, column) => column).filter((column) => !read.has(column));
  const called = (column: number) => `"${headings[column]}"`;
  const figuresIn = (column: number) =>
    records.flatMap((cells) =>
      ["", "-"].includes(cells[column] ?? "") ? [] : [(kind === "items" ? parseNum : parseDue)(cells[column]).n],
    );
  const mayBePart = (column: number) => {
    const heading = headings[column] ?? "";
    const words = inKnownWords(normHeader(heading)) + (heading.includes("%") ? " %" : "");
    const figures = NO_PART.test(words) || (kind === "items" && NO_STOCK.test(words)) ? [] : figuresIn(column);
    // "Not stocked" may stand among the figures of a stock, but those of a column with words are mostly something else.
    const mayHoldWords = kind !== "items" || /\b(?:stock|qty|hand)\b/.test(words);
    // "1" in each row means yes.
    const isAnswer = figures.length > 1 && new Set(figures).size === 1;
    return figures.some(Boolean) && (mayHoldWords || !(isAnswer || figures.includes(undefined)));
  };

  const sumAt = map[sum] ?? debit ?? credit;
  const parts = sumAt === undefined ? unread.filter((column) => column > nameAt && mayBePart(column)) : [];
  if (parts.length > 0) {
    // Below "4 Ltr" stand the prices or the stock of one size.
    const areSizes = kind === "items" && parts.every((column) => isSize(headings[column] ?? ""));
    if (areSizes) return [`Not read: ${firstTexts(parts.map(called))}. Give each size a row of its own in the file.`];
    const { label } = IMPORT_FIELDS[kind].find(({ key }) => key === sum)!;
    const which = firstTexts(parts.filter((column) => headings[column]).map(called));
    const where = which
      ? `If it is one of these, pick it under Columns: ${which}`
      : "If the file has one, pick it under Columns";
    return [`No column is read for "${label}". ${where}.`];
  }
  if (sumAt === undefined && kind !== "items") {
    const settled = settledBy(records, map, headings);
    const tellsPaid = (column: number) =>
      settled.some((one) => one.column === column && records.some(one.isSettled)) ||
      records.some((cells) => PAID.test(cells[column] ?? "")) ||
      (monthCalled(normHeader(headings[column] ?? "")) > 0 && records.some((cells) => cells[column]));
    const ticked = unread.filter(tellsPaid).map(called);
    return ticked.length > 0 ? [`No dues come in: there are no amounts under ${firstTexts(ticked)}.`] : [];
  }
  // "Paid on" has a day only for those that are paid.
  const isPaidOn = (column: number, text: string) => {
    const words = inKnownWords(normHeader(headings[column] ?? ""));
    return CAME_BACK.test(words) && !/\bdue\b/.test(words) && parseDate(text) !== undefined;
  };
  const mayBePaid = (column: number) =>
    kind === "bills" &&
    records.some((cells) => {
      const text = cells[column] ?? "";
      return (MAY_BE_PAID.test(text) || isPaidOn(column, text)) && isUnpaid(cells, map);
    });
  // A bill is made of what stands before it, as its tax.
  const isChange = (column: number) =>
    column > sumAt! && !(kind !== "items" && NO_CHANGE_OF_DUES.test(normHeader(headings[column]))) && mayBePart(column);
  const named = unread.filter((column) => headings[column]);
  const changes =
    sumAt !== undefined && mayHaveChanged(headings[sumAt] ?? "", kind)
      ? named.filter((column) => mayBePaid(column) || (isChange(column) && !runningSumOf(records, column, nameAt)))
      : [];
  if (changes.length > 0)
    return [`${called(sumAt!)} is not what is left now. Not read: ${changes.map(called).join(", ")}.`];
  // "Godown" beside "Stock" may come on top, unless the places add up to it.
  const isPlace = (column: number) => isStockOfPlace(normHeader(headings[column])) && mayBePart(column);
  const places = kind === "items" && sumAt !== undefined ? named.filter(isPlace) : [];
  const sizeIn = (cells: Cells, column: number) => parseNum(cells[column] ?? "").n ?? 0;
  const isOpen = records.some((cells) => {
    const there = sumOf(places, (column) => sizeIn(cells, column));
    return there !== 0 && there !== sizeIn(cells, sumAt!);
  });
  return isOpen ? [`${called(sumAt!)} is taken for all of the stock. Not read: ${places.map(called).join(", ")}.`] : [];
}

/**
 * What to say where a list of items has a price, but none is read: known items would keep theirs without a word. And where
 * it has a discount that none of the prices contains, one more price, or the price of a quintal.
 */
export function unreadPrices(headings: Cells, map: ColumnMap, records: readonly Cells[]): string[] {
  const names = headings.map((heading) => inKnownWords(normHeader(heading)));
  const read = Object.values(map);
  const prices = [map.price, map.cost, map.wholesale].filter((column) => column !== undefined);
  const filledBelow = (words: RegExp, figure: RegExp) =>
    [...names.keys()]
      .filter((column) => !read.includes(column) && words.test(names[column]))
      .filter((column) => records.some((cells) => figure.test(cells[column] ?? "")))
      .map((column) => `"${headings[column]}"`)
      .join(", ");
  if (prices.length === 0 && map.mrp === undefined) {
    const unread = filledBelow(/(?<!\b(?:[cs]?gst|cess) )\bprice\b/, /[1-9]/);
    return unread ? [`No price is read. Not read: ${unread}.`] : [];
  }
  // Else the value of the stock tells what it cost.
  const isOpen = map.stock === undefined || map.value === undefined || !valuationOf(records, map).isAtCost;
  const called = (columns: number[]) => firstTexts(columns.map((column) => `"${headings[column]}"`));
  const paid = isOpen ? openCosts(records, map, names) : [];
  const madeOf = pricesIn(records, names);
  const isReduced = (price: number) =>
    /\bnet\b/.test(names[price] ?? "") || names.some((_, base) => madeOf(base, price)?.hasDiscount);
  // "10+1" is a discount too.
  const discounts = prices.some(isReduced) ? "" : filledBelow(DISCOUNT, /[1-9]/);
  const remarks = discounts ? [`Not taken off the price: ${discounts}.`] : [];
  if (paid.length > 0)
    remarks.push(`No purchase price is read. If it is one of these, pick it under Columns: ${called(paid)}.`);
  // "Dealer" and "Half" have prices too, which lie above the lowest that is read.
  const lowest = map.cost ?? map.price ?? -1;
  function areLikePrices(column: number) {
    const figures = records.map((cells) => [lowest, column].map((at) => parseNum(cells[at] ?? "").n ?? 0));
    const both = figures.filter((pair) => pair.every((n) => n > 0));
    const likely = both.filter(([least, price]) => price >= least && price < 5 * least);
    return names[column] !== "" && 2 * both.length > records.length && 10 * likely.length >= 9 * both.length;
  }
  // Of two years, each may have the same headings.
  const told = [...read, ...paid].map((column) => names[column]);
  const isOther = (column: number) =>
    (/\bprice\b/.test(names[column]) || areLikePrices(column)) &&
    !NO_PRICE.test(names[column]) &&
    !told.includes(names[column]) &&
    !prices.some((price) => madeOf(column, price) ?? madeOf(price, column)) &&
    records.some((cells) => parseNum(cells[column] ?? "").n);
  const others = [...names.keys()].filter(isOther);
  if (others.length > 0) remarks.push(`Other prices are not read: ${called(others)}.`);
  // Beside a column of units, each row tells its own.
  const foreign = prices.find((price) => !UNIT_BY_ID[measureIn(headings[price]) ?? "pcs"]);
  if (foreign !== undefined && map.unit === undefined)
    remarks.push(`"${headings[foreign]}" is for a unit that the app does not have.`);
  return remarks;
}

/** What a spreadsheet makes of "10-12" or "1/2", in a workbook and in a CSV file. */
const MADE_DATE = /^(?:\d{4}-\d\d-\d\d|\d{1,2}-[A-Z][a-z]{2})$/;

/** What to say where sizes have become dates. Nobody can tell "1/2" from "1-2" then. */
export const datesForSizes = (headings: Cells, { name, size }: ColumnMap, records: readonly Cells[]): string[] =>
  [name, size].flatMap((column = -1) => {
    const date = records.map((cells) => cells[column] ?? "").find((text) => MADE_DATE.test(text));
    return date
      ? [`"${date}" under "${headings[column]}": Excel made a date of a size. Put it right in the file.`]
      : [];
  });
