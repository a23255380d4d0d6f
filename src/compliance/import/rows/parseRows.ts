import { counted } from "@/base/counted";
import type { Cells, Grid, ReadSheet } from "@/documents/sheets/grid";
import { parseDate } from "@/documents/sheets/values";
import { type ColumnMap, type ImportKind, nameColumn } from "../columns/fields";
import { columnsIn, wholeHeadings } from "../columns/headings";
import { normHeader } from "../columns/matchColumns";
import { asSide } from "../columns/partyKinds";
import { isOfBuying } from "../columns/words";
import { billDates, doubtfulDate } from "./cells";
import { checkList, type ListCheck } from "./checkList";
import { listRemarks, type ReadList } from "./listRemarks";
import { listRows } from "./listRows";
import type { WholeRow } from "./cutAmounts";
import { withoutOtherKinds } from "./otherKinds";
import { ownBills } from "./ownBills";
import { type ParsedBill, type ParsedItem, type ParsedParty, readBill, readItem, readParty, summedIn } from "./records";
import { settledBy } from "./settledRows";
import { type Loss, type SheetRow, sheetRow } from "./sheetRow";
import { isCalledTotal, isUnnamedTotal, totalLines } from "./totalLines";
import { lostWithoutName } from "./unnamedRows";
import { valuationOf } from "./valuation";

const REPEATED = "Same bill as in a row above, skipped";

export interface RowNote {
  /** As the sheet counts, from 1. */
  row: number;
  msg: string;
  /** Only where the books lack an amount for it. */
  lost?: Loss;
  /** Whose amount that is. */
  name?: string;
}

export interface Parsed<Kind extends ImportKind, Rec> {
  kind: Kind;
  recs: Rec[];
  /** The sheet row of each record. */
  rows: number[];
  /** What the columns beside each name say of it in words, read or not: its brand or village, or whose son he is. */
  beside: string[][];
  /** Rows that were left out. */
  errors: RowNote[];
  warnings: RowNote[];
  /** The names of rows that were left out as the sums of groups. */
  sums: string[];
  /** The titles of groups that are left out. Only the user knows whether all below them are of one kind. */
  titles: string[];
  /** The names of records with nothing else, in a list that may have groups. */
  bare: string[];
  /** The names of rows that may be sums. Only the user knows. */
  doubtful: string[];
  /** A date whose day and month may be exchanged, both ways. Only the user knows. */
  doubtfulDate?: [written: string, meant: string];
  /** What the totals of the file say against its rows. */
  remarks: string[];
  /** Whether the file's own total is made of all these records, or each is a bill by itself. */
  isProven: boolean;
}

export type ParseResult =
  Parsed<"items", ParsedItem> | Parsed<"parties" | "suppliers", ParsedParty> | Parsed<"bills", ParsedBill>;

/** What else is known of the rows: from the file, and from the user. */
interface RowsToRead extends Pick<ReadSheet, "cutRows" | "hiddenRows"> {
  /** The rows that may be sums or titles are none of the list. */
  leavesDoubtful?: boolean;
  /** A spreadsheet took days for months. */
  hasExchangedDates?: boolean;
}

/** The records below the heading, and what became of each row that could not be taken as it stands. */
export function parseRows(
  grid: Grid,
  headerRow: number,
  columns: ColumnMap,
  kind: ImportKind,
  today: string,
  { cutRows, hiddenRows, leavesDoubtful = false, hasExchangedDates = false }: RowsToRead = {},
): ParseResult {
  const { rows: wholeRows, map, titles, ...left } = listRows(grid, headerRow, columns, kind, cutRows, hiddenRows);
  const nameAt = nameColumn(map, kind) ?? -1;
  const headings = grid[headerRow] ?? [];
  const rows = wholeRows.map(({ cells = [] }) => cells);

  const isTotal = totalLines(rows, map, nameAt);
  const check = withoutOtherKinds(checkList(rows, kind, map, isTotal), rows, map, kind, headings);
  const records = rows.filter((cells) => cells[nameAt] && !isTotal(cells) && !check.others.has(cells));
  const settled = kind === "items" ? [] : settledBy(records, map, headings);
  const list: ReadList = { grid, headerRow, kind, map, rows, records, settled };
  const bills = asSide(kind) && !check.isProven ? ownBills(records, headings, map, kind) : undefined;
  const repeated = bills?.repeated ?? [];
  const others = new Map([...check.others, ...repeated.map((cells) => [cells, REPEATED] as const)]);
  const remarks = [...check.remarks, ...listRemarks(list, left)];
  if (repeated.length > 0)
    remarks.push(`Left out ${counted(repeated.length, "row")} with the same bill number and amount as a row above.`);

  const read = <Rec>(readRecord: (row: SheetRow) => Rec | undefined) => ({
    ...readRows(list, wholeRows, { ...check, others, isTotal, leavesDoubtful }, readRecord),
    sums: check.sums,
    titles: [...titles, ...check.titles],
    remarks,
    isProven: check.isProven,
  });
  if (kind === "items") {
    const valuation = valuationOf(records, map);
    return { kind, ...read((row) => readItem(row, valuation)) };
  }
  if (kind === "bills") {
    const dates = rows.map((cells) => cells[map.date ?? -1] ?? "");
    const dateIn = billDates(dates, hasExchangedDates);
    return { kind, ...read((row) => readBill(row, today, dateIn)), doubtfulDate: doubtfulDate(dates, today) };
  }
  return {
    kind,
    ...read((row) => readParty(row, kind === "suppliers")),
    isProven: check.isProven || bills?.areAddedUp === true,
  };
}

interface RowCheck extends ListCheck {
  isTotal: (cells: Cells) => boolean;
  leavesDoubtful: boolean;
}

type Found<Rec> = Pick<
  Parsed<ImportKind, Rec>,
  "recs" | "rows" | "beside" | "errors" | "warnings" | "bare" | "doubtful"
>;

/** Goes through the rows from top to bottom: each becomes a record, or gets a note that says why not. */
function readRows<Rec>(
  { grid, headerRow, kind, map, rows, settled }: ReadList,
  wholeRows: readonly WholeRow[],
  { others, doubtful, bare, isProven, isTotal, leavesDoubtful }: RowCheck,
  readRecord: (row: SheetRow) => Rec | undefined,
): Found<Rec> {
  const found: Found<Rec> = { recs: [], rows: [], beside: [], errors: [], warnings: [], bare: [], doubtful: [] };
  const nameAt = nameColumn(map, kind) ?? -1;
  const headings = wholeHeadings(grid, headerRow);
  const besideIn = textsBeside(map, nameAt, columnsIn(grid).length, headings, kind);
  const isSum = (cells: Cells) => isTotal(cells) || others.has(cells);
  const lostRows = isProven ? undefined : lostWithoutName(rows, kind, map, isSum);

  for (const [at, { cells, note }] of wholeRows.entries()) {
    const number = headerRow + 2 + at;
    const name = (cells ?? grid[number - 1])[nameAt] ?? "";
    const noteOf = (msg: string, lost?: Loss): RowNote => ({ row: number, msg, ...(lost && { lost, name }) });
    const warn = (msg: string, lost?: Loss) => void found.warnings.push(noteOf(msg, lost));
    const refuse = (msg: string, lost?: Loss) => void found.errors.push(noteOf(msg, lost));
    if (note) (cells ? warn : refuse)(note, cells ? undefined : true);
    if (!cells) continue;

    if (!name && cells.some((text) => /\p{Nd}/u.test(text)) && !isUnnamedTotal(cells))
      warn("No name, skipped", lostRows?.get(cells));
    if (isTotal(cells) && isCalledTotal(name)) warn(`"${name}" taken for the sum of the list, skipped`);
    const other = others.get(cells);
    if (name && other && !isTotal(cells)) warn(other);
    if (doubtful.has(cells)) {
      found.doubtful.push(name);
      warn(`"${name}" ${leavesDoubtful ? "is no part of the list, skipped" : "may be no part of the list"}`);
    }
    if (!name || isSum(cells) || (doubtful.has(cells) && leavesDoubtful)) continue;

    const isSettled = kind !== "bills" && settled.some((one) => one.isSettled(cells));
    const own = isSettled ? withoutDues(cells, map) : cells;
    const record = readRecord(sheetRow(own, kind, map, { warn, refuse }, headings));
    if (!record) continue;
    const owed = settled.length > 0 && summedIn(sheetRow(cells, kind, map), kind)[0];
    const part = owed && settled.map((one) => one.partPaid(cells, owed)).find(Boolean);
    if (owed && isSettled) warn("Paid, as the file says, dues left out", Math.abs(owed));
    else if (part) warn(`"${part}" is not taken off`, true);
    if (bare.has(cells)) found.bare.push(name);
    found.recs.push(record);
    found.rows.push(number);
    found.beside.push(besideIn(cells));
  }
  return found;
}

/** The row of a party that has paid. */
function withoutDues(cells: Cells, { balance, debit, credit }: ColumnMap): Cells {
  return cells.map((text, column) => ([balance, debit, credit].includes(column) ? "0" : text));
}

/**
 * What the columns say of a name in words, but for those that are its own, as a phone. Those behind the name come first: the
 * columns before it have the numbers that a program gave it.
 */
function textsBeside(
  { address: _, city: __, category: ___, unit: ____, pack: _____, ...itsOwn }: ColumnMap,
  nameAt: number,
  width: number,
  headings: Cells,
  kind: ImportKind,
) {
  // Phones are told apart by a "6/128".
  const tells = kind === "items" ? /\p{L}|\d\/\d/u : /\p{L}/u;
  const known = new Set(Object.values(itsOwn));
  const columns = Array.from({ length: width }, (_, step) => (nameAt + 1 + step) % width)
    // What a shop pays, it may write in letters that no customer shall see on a bill.
    .filter((column) => !isOfBuying(normHeader(headings[column] ?? "")));
  return (cells: Cells): string[] =>
    columns.map((column) => {
      const text = cells[column] ?? "";
      return !known.has(column) && tells.test(text) && !parseDate(text) ? text : "";
    });
}
