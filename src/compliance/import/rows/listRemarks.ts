import type { Cells, Grid } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import { GUESSED_GST } from "@/store/sales/orders";
import { type ColumnMap, type ImportKind, textsOfKind, nameColumn } from "../columns/fields";
import { calledAlike, wholeHeadings } from "../columns/headings";
import { matchColumns, normHeader } from "../columns/matchColumns";
import { asSide, kindCalled } from "../columns/partyKinds";
import { firstOf } from "../firstOf";
import { gstRateIn } from "./cells";
import type { ListRows } from "./listRows";
import { summedIn } from "./records";
import type { Settled } from "./settledRows";
import { sheetRow } from "./sheetRow";
import { datesForSizes, unreadRemarks } from "./unreadColumns";
import { unreadPrices } from "./unreadPrices";
import { farFromValue } from "./valuation";

export interface ReadList {
  grid: Grid;
  headerRow: number;
  kind: ImportKind;
  map: ColumnMap;
  /** The rows below the heading. */
  rows: readonly Cells[];
  /** Those of them that have a name and are no sums. */
  records: readonly Cells[];
  /** The columns that say in words what is paid. */
  settled: readonly Settled[];
}

type LeftOut = Pick<ListRows, "end" | "hasOtherSide" | "guessed">;

/** What to say above the import button of a list as a whole. */
export function listRemarks(list: ReadList, left: LeftOut): string[] {
  const { grid, headerRow, kind, map, records } = list;
  const headings = wholeHeadings(grid, headerRow);
  return [
    ...leftOut(list, left),
    ...unclearTypes(list),
    ...doubtfulHeading(list),
    ...unreadRemarks(headings, map, kind, records),
    ...(kind === "items"
      ? [
          ...unreadPrices(headings, map, records),
          ...farFromValue(records, map, headings),
          ...datesForSizes(headings, map, records),
          ...unreadGst(list),
        ]
      : []),
    ...unclearlyPaid(list),
    ...inThousands(list),
    ...keyToColours(list),
  ];
}

function leftOut({ grid, headerRow, kind, map }: ReadList, { end, hasOtherSide, guessed = [] }: LeftOut) {
  const remarks: string[] = [];
  if (end !== undefined)
    remarks.push(`Another list begins in row ${end + 1}. It is not read: put it into a file of its own.`);
  if (hasOtherSide) {
    const { label } = textsOfKind(kind === "suppliers" ? "parties" : "suppliers");
    remarks.push(`The file has ${label.toLowerCase()} too, left out here. Choose ${label} above to import them.`);
  }
  if (guessed.length > 0)
    remarks.push(`Bills without a name are taken for those of the name above them: ${firstOf(guessed)}.`);
  const read = Object.values(map);
  // A list in two halves, side by side, or what was given and came back in each month.
  const repeated = [nameColumn(map, kind) ?? -1, map.debit ?? map.price ?? -1].find((column) =>
    calledAlike(grid, headerRow, column).some((other) => !read.includes(other)),
  );
  if (repeated !== undefined)
    remarks.push(`Several columns are called "${grid[headerRow][repeated]}". Only one of them is read.`);
  return remarks;
}

/** What is written in place of words such as "Supplier". */
const CODE = /^(?:.{1,2}|yes|true|false)$/i;

/** Whether "2" under "Contact type" is a supplier, or a customer who is one too, only the user knows. */
function unclearTypes({ grid, headerRow, kind, map, records }: ReadList) {
  if (!asSide(kind)) return [];
  const other = kind === "parties" ? "suppliers" : "parties";
  const tellsKind = (heading: string) =>
    /^(?:(?:contact|party|account) )?type$/.test(normHeader(heading)) || kindCalled(heading) === other;
  return (grid[headerRow] ?? []).flatMap((heading, column) => {
    if (!tellsKind(heading) || Object.values(map).includes(column)) return [];
    const codes = [...new Set(records.flatMap((cells) => cells[column] || []))];
    if (codes.length < 2 || !codes.every((text) => CODE.test(text))) return [];
    const others = textsOfKind(other).label.toLowerCase();
    return [`"${heading}" says only ${firstOf(codes)}. If one of these means ${others}, take them out of the file.`];
  });
}

/** The first record of a list without a heading may look like one. */
function doubtfulHeading({ grid, headerRow, kind, map, rows }: ReadList) {
  const headings = grid[headerRow] ?? [];
  const heading = headings[nameColumn(map, kind) ?? -1];
  const isAboveFigures = () =>
    headings.some((text, column) => text && rows.some((cells) => parseNum(cells[column] ?? "").n !== undefined));
  return heading && Object.keys(matchColumns(headings, kind)).length === 0 && !isAboveFigures()
    ? [`"${heading}" is taken for a heading. If it belongs to the list, add a heading above it in the file.`]
    : [];
}

/** What to say where a title, a group or a heading tells a GST rate. Without one, a new item is billed with the usual rate. */
function unreadGst({ grid, map }: ReadList) {
  if ((map.gstRate ?? map.halfGst) !== undefined) return [];
  const isTold = (text: string) => /gst/i.test(text) && ![undefined, GUESSED_GST].includes(gstRateIn(text));
  const told = grid.flatMap((cells) => cells.filter(isTold));
  return told.length > 0
    ? [`GST rates are read only from a column of their own, not from ${firstOf([...new Set(told)])}.`]
    : [];
}

function unclearlyPaid({ grid, headerRow, kind, map, records, settled }: ReadList) {
  return settled.flatMap(({ column, isUnclear }) => {
    const unclear = records.filter((cells) => isUnclear(cells) && summedIn(sheetRow(cells, kind, map), kind)[0]);
    const words = new Set(unclear.map((cells) => cells[column]));
    return words.size > 0
      ? [`Taken for unpaid, as "${grid[headerRow][column]}" says no clear word: ${firstOf([...words])}.`]
      : [];
  });
}

/** "(Rs. in Lakhs)", above a report for the bank. */
const IN_THOUSANDS = /\bin (?:rs\.? *)?(?:thousands?|lakhs?|lacs?|crores?|millions?|['’]?000)\b|['’]000/i;

function inThousands({ grid, headerRow }: ReadList) {
  const scale = grid
    .slice(0, headerRow + 1)
    .flat()
    .find((text) => IN_THOUSANDS.test(text));
  return scale ? [`The file says "${scale}", but its figures come in as they stand.`] : [];
}

/** "Green = paid", beside the list. */
const COLOUR_MEANS =
  /\b(?:green|red|yellow|orange|blue|pink|hara|la?al|p(?:ee|i)la)(?: (?:colou?r|rang|rows?|wal[ae]))?(?: *[=:]| +(?:[–-]|means?|matlab) )/i;

function keyToColours({ grid, kind }: ReadList) {
  const key = kind === "items" ? undefined : grid.flat().find((text) => COLOUR_MEANS.test(text));
  return key ? [`The file says "${key}", but colours are not read.`] : [];
}
