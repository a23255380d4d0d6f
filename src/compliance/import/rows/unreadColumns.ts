import { sumOf } from "@/base/lists";
import type { Cells } from "@/documents/sheets/grid";
import { parseDate, parseNum } from "@/documents/sheets/values";
import { NO_PART } from "../columns/dueQuestions";
import { type ColumnMap, IMPORT_FIELDS, type ImportKind, nameColumn } from "../columns/fields";
import { mayHaveChanged, normHeader } from "../columns/matchColumns";
import { monthCalled } from "../columns/periods";
import { CAME_BACK, PAID, parseDue } from "../columns/sides";
import { isStockOfPlace, runningSumOf, SUMMED } from "../columns/sumColumn";
import { inKnownWords } from "../columns/words";
import { firstTexts } from "../firstOf";
import { settledBy } from "./settledRows";
import { sheetRow } from "./sheetRow";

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

/** A list with names, and the columns of it that are not read. */
interface OpenColumns {
  headings: Cells;
  kind: ImportKind;
  map: ColumnMap;
  records: readonly Cells[];
  unread: readonly number[];
}

/** What to say where columns that are not read may hold what is owed or in stock, or change it. */
export function unreadRemarks(headings: Cells, map: ColumnMap, kind: ImportKind, records: readonly Cells[]): string[] {
  const nameAt = nameColumn(map, kind);
  if (nameAt === undefined) return [];
  // Beside an opening balance, debit and credit are what moved it.
  const { debit, credit, ...others } = map;
  const read = new Set(Object.values(map.balance === undefined ? map : others));
  const width = Math.max(headings.length, ...new Set(records.map(({ length }) => length)));
  const unread = Array.from({ length: width }, (_, column) => column).filter((column) => !read.has(column));
  const list: OpenColumns = { headings, kind, map, records, unread };
  const sumAt = map[SUMMED[kind][0]] ?? debit ?? credit;
  if (sumAt === undefined) {
    const parts = unread.filter((column) => column > nameAt && mayBePart(list, column));
    return parts.length > 0 ? [noSum(list, parts)] : onlyTicks(list);
  }
  const named = { ...list, unread: unread.filter((column) => headings[column]) };
  const changes = changesSince(named, sumAt, nameAt);
  if (changes.length > 0)
    return [`"${headings[sumAt]}" is not what is left now. Not read: ${calledIn(headings, changes).join(", ")}.`];
  return kind === "items" ? otherPlaces(named, sumAt) : [];
}

const calledIn = (headings: Cells, columns: readonly number[]) => columns.map((column) => `"${headings[column]}"`);

/** Whether a column has figures that may be a part of what is owed or in stock. */
function mayBePart({ headings, kind, records }: OpenColumns, column: number): boolean {
  const heading = headings[column] ?? "";
  const words = inKnownWords(normHeader(heading)) + (heading.includes("%") ? " %" : "");
  if (NO_PART.test(words) || (kind === "items" && NO_STOCK.test(words))) return false;
  const filled = records.flatMap((cells) => (["", "-"].includes(cells[column] ?? "") ? [] : [cells[column]]));
  const figures = filled.map((text) => (kind === "items" ? parseNum : parseDue)(text).n);
  // "Not stocked" may stand among the figures of a stock, but those of a column with words are mostly something else.
  const mayHoldWords = kind !== "items" || /\b(?:stock|qty|hand)\b/.test(words);
  // "1" in each row means yes.
  const isAnswer = figures.length > 1 && new Set(figures).size === 1;
  return figures.some(Boolean) && (mayHoldWords || !(isAnswer || figures.includes(undefined)));
}

/** What to say where no column is read for the dues or the stock, but these may have them. */
function noSum({ headings, kind }: OpenColumns, parts: readonly number[]): string {
  // Below "4 Ltr" stand the prices or the stock of one size.
  if (kind === "items" && parts.every((column) => isSize(headings[column] ?? "")))
    return `Not read: ${firstTexts(calledIn(headings, parts))}. Give each size a row of its own in the file.`;
  const { label } = IMPORT_FIELDS[kind].find(({ key }) => key === SUMMED[kind][0])!;
  const named = parts.filter((column) => headings[column]);
  const where =
    named.length > 0
      ? `If it is one of these, pick it under Columns: ${firstTexts(calledIn(headings, named))}`
      : "If the file has one, pick it under Columns";
  return `No column is read for "${label}". ${where}.`;
}

/** What to say where a list has no amounts, but tells who has paid. */
function onlyTicks({ headings, kind, map, records, unread }: OpenColumns): string[] {
  if (kind === "items") return [];
  const settled = settledBy(records, map, headings);
  const tellsPaid = (column: number) =>
    settled.some((one) => one.column === column && records.some(one.isSettled)) ||
    records.some((cells) => PAID.test(cells[column] ?? "")) ||
    (monthCalled(normHeader(headings[column] ?? "")) > 0 && records.some((cells) => cells[column]));
  const ticked = calledIn(headings, unread.filter(tellsPaid));
  return ticked.length > 0 ? [`No dues come in: there are no amounts under ${firstTexts(ticked)}.`] : [];
}

/** The columns that may have changed the dues or the stock since. */
function changesSince(list: OpenColumns, sumAt: number, nameAt: number): number[] {
  const { headings, kind, map, records, unread } = list;
  if (!mayHaveChanged(headings[sumAt] ?? "", kind)) return [];
  // "Paid on" has a day only for those that are paid.
  const isPaidOn = (column: number, text: string) => {
    const words = inKnownWords(normHeader(headings[column]));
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
    column > sumAt &&
    (kind === "items" || !NO_CHANGE_OF_DUES.test(normHeader(headings[column]))) &&
    mayBePart(list, column) &&
    !runningSumOf(records, column, nameAt);
  return unread.filter((column) => mayBePaid(column) || isChange(column));
}

/** "Godown" beside "Stock" may come on top, unless the places add up to it. */
function otherPlaces(list: OpenColumns, stockAt: number): string[] {
  const { headings, records, unread } = list;
  const places = unread.filter((column) => isStockOfPlace(normHeader(headings[column])) && mayBePart(list, column));
  const stockIn = (cells: Cells, column: number) => parseNum(cells[column] ?? "").n ?? 0;
  const isOpen = records.some((cells) => {
    const there = sumOf(places, (column) => stockIn(cells, column));
    return there !== 0 && there !== stockIn(cells, stockAt);
  });
  return isOpen
    ? [`"${headings[stockAt]}" is taken for all of the stock. Not read: ${calledIn(headings, places).join(", ")}.`]
    : [];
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
