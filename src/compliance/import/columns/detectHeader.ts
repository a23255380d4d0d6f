import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { Cells, Grid, NamedSheet } from "@/documents/sheets/grid";
import { parseDate, parseNum } from "@/documents/sheets/values";
import { normName, normPhone } from "../rows/cells";
import { type ColumnMap, type FieldKey, IMPORT_FIELDS, type ImportKind, nameColumn } from "./fields";
import { matchColumns } from "./matchColumns";
import { detectPreset, type Preset, withOverrides } from "./presets";
import { saysTotal } from "./rowKinds";
import { normHeader } from "./words";

/** The heading is looked for among so many rows at the top. */
export const HEADING_ROWS = 25;
/** A report may write it over so many. */
const ROWS_OF_ONE = 3;

export interface HeaderGuess {
  /** The records start on the row after it: -1 where the first row of the file is one. */
  headerRow: number;
  /** What stands above each column, also where that goes over several rows. */
  headings: string[];
  map: ColumnMap;
  preset?: Preset;
}

/** A bare number. A year, a tax rate or a column's own number, "(1)", may be a heading. */
function isNumber(text: string): boolean {
  const { n, unit, otherUnit } = parseNum(text);
  return n !== undefined && !unit && !otherUnit && !/^20\d\d$|%|^\(\d\d?\)$/.test(text);
}
/** An amount, as no heading has it: "500", "640 Dr", "₹ 0". But shoes have columns 6, 7 and 8. */
const isFigure = (text: string) => isNumber(text) && !/^\d\d?$/.test(text);
const filledIn = (cells: Cells) => cells.filter(Boolean).length;

/** Joins two rows of headings. A title stands over all columns up to the next one. */
function joinRows(upper: Cells, lower: Cells): string[] {
  let title = "";
  return Array.from({ length: Math.max(upper.length, lower.length) }, (_, column) => {
    const [above, below] = [upper[column] ?? "", lower[column] ?? ""];
    if (above) title = below && above;
    return [above || (below && title), below].filter(Boolean).join(" ");
  });
}

interface Found extends HeaderGuess {
  score: number;
}

/** The headings that end in a row, read from that alone or with those above it. */
function headingsAt(grid: Grid, row: number, kind: ImportKind): Found {
  let best: Found | undefined;
  for (let top = row; top >= 0 && top > row - ROWS_OF_ONE; top--) {
    const rows = grid.slice(top, row + 1);
    // A title of the page stands alone in its row, and what has numbers is a record.
    if (top < row && (filledIn(rows[0]) < 2 || rows.some((cells) => cells.some(isNumber)))) break;
    const headings = rows.reduce(joinRows);
    // What stands under a title has no heading without it: "In" below "Stock".
    const isUnderTitle = rows.slice(1).some((cells, at) => cells.some((text, column) => text && !rows[at][column]));
    const lowest = rows.reduce((upper, lower) =>
      Array.from({ length: Math.max(upper.length, lower.length) }, (_, column) => lower[column] || upper[column] || ""),
    );
    const normalised = lowest.map(normHeader);
    const preset = detectPreset(normalised);
    const map = withOverrides(matchColumns(headings, kind), normalised, kind, preset);
    const nameAt = nameColumn(map, kind) ?? -1;
    const fields = Object.keys(map).length + (nameAt < 0 ? 0 : 2);
    // What stands under the heading of the names is one.
    const hasName = rows.filter((cells) => cells[nameAt]).length > 1;
    const score = fields + (top === row ? 0 : isUnderTitle && !hasName ? 0.5 : -0.5);
    if (!best || score > best.score) best = { headerRow: row, headings, map, preset, score };
  }
  return best!;
}

/** The columns below a row that the user picked. One that holds but a title, or -1 for none, leaves them without headings. */
export function headerAt(grid: Grid, headerRow: number, kind: ImportKind): HeaderGuess {
  const isBare = headerRow < 0 || (filledIn(grid[headerRow]) < 2 && headingsAt(grid, headerRow, kind).score < 3);
  const { map, headings, preset } = isBare ? { map: {}, headings: [] } : headingsAt(grid, headerRow, kind);
  const rows = grid.slice(headerRow + 1);
  const told = withToldByCells(map, rows, kind, isBare);
  return { headerRow, headings, preset, map: withOwnAmounts(told, rows, headings) };
}

function bestHeading(grid: Grid, kind: ImportKind): Found | undefined {
  let best: Found | undefined;
  for (const [row, cells] of grid.slice(0, HEADING_ROWS).entries()) {
    if (!cells.some(Boolean) || cells.some(isFigure)) continue;
    const found = headingsAt(grid, row, kind);
    // "Party: Hotel Amar" alone is a title.
    if (filledIn(found.headings) > 1 && found.score > (best?.score ?? 0)) best = found;
  }
  return best;
}

/** Finds the heading below the titles of a report. Where none is known, the first row of several cells may be one. */
export function detectHeader(grid: Grid, kind: ImportKind): HeaderGuess {
  const first = Math.max(
    0,
    grid.findIndex((cells) => filledIn(cells) > 1),
  );
  const unknown = grid[first]?.some(isFigure) ? first - 1 : first;
  return headerAt(grid, bestHeading(grid, kind)?.headerRow ?? unknown, kind);
}

/** The sheet of a workbook that has most columns of such a list; of several, the fullest. */
export function sheetFor(sheets: readonly NamedSheet[], kind: ImportKind): NamedSheet {
  const scores = sheets.map(({ grid }) => Math.floor(bestHeading(grid, kind)?.score ?? 0));
  return sheets[scores.indexOf(Math.max(...scores))];
}

/** Finds by their cells the names, the sides of amounts, and all that a list without headings has. */
function withToldByCells(found: ColumnMap, rows: Grid, kind: ImportKind, isBare: boolean): ColumnMap {
  const map = { ...found };
  const sample = rows.filter((cells) => filledIn(cells) > 1).slice(0, 200);
  const width = sample.reduce((wide, { length }) => Math.max(wide, length), 0);
  /** The free columns in which most cells are so. */
  const findAll = (isSo: (text: string, row: number) => boolean) =>
    [...Array(width).keys()].filter((column) => {
      const told = sample.flatMap((cells, row) => (cells[column] ? isSo(cells[column], row) : []));
      return 2 * told.filter(Boolean).length > told.length && !Object.values(map).includes(column);
    });
  const read = (key: FieldKey, [column, ...others]: readonly number[], isOnly = false) => {
    if (map[key] === undefined && column !== undefined && !(isOnly && others.length > 0)) map[key] = column;
  };
  const [{ key: nameKey }] = IMPORT_FIELDS[kind];
  const isName = (text: string) => /\p{L}{2}/u.test(text) && !parseDate(text);
  read(nameKey, findAll(isName));
  if (kind === "items") return map;

  // Without a column of their own, parties stand above their bills, in the first one of date and number.
  const [first, second] = [map.date ?? -1, map.billNo ?? -1].toSorted((a, b) => a - b);
  const isAbove = (cells: Cells) => !cells[second] && isName(cells[first] ?? "") && !saysTotal(cells[first]);
  if (rows.some(isAbove)) read(nameKey, [first]);

  if (isBare)
    read(
      "phone",
      findAll((text) => normPhone(text) !== ""),
    );
  // The rows may have numbers.
  const amounts = findAll((text, row) => parseNum(text).n !== undefined && text !== `${row + 1}`);
  if (isBare) read(kind === "bills" ? "amount" : "balance", amounts, true);
  const owed = map.balance ?? map.amount ?? Infinity;
  read(
    "side",
    findAll((text) => /^[cd]r\.?$/i.test(text)).filter((column) => column > owed),
  );
  return map;
}

/**
 * The balance beside a bill may be that of its party. Where most of those above their bill's own amount say so, as they run on or
 * stand beside several bills of the party, the bills' own amounts count. Else there is freight or an old due in them.
 */
function withOwnAmounts(map: ColumnMap, rows: Grid, headings: readonly string[]): ColumnMap {
  const { amount, bill, ...others } = map;
  if (amount === undefined || bill === undefined) return map;
  const own: ColumnMap = { ...others, ...matchColumns(headings.with(amount, ""), "bills") };
  const figure = (cells: Cells, column = -1) => roundPaise(parseNum(cells[column] ?? "").n ?? 0);
  let party = "";
  const bills = rows.map((cells) => {
    const [balance, added] = [figure(cells, amount), roundPaise(figure(cells, bill) - figure(cells, own.paid))];
    const name = normName(cells[map.party ?? -1] ?? "");
    // It may stand only beside the first of its bills.
    if (name && name !== "do") party = name;
    return { party, balance, added, before: roundPaise(balance - added) };
  });
  const above = [...bills.entries()].filter(([, { added, before }]) => added > 0 && before > 0);
  const starts = new Set(above.map(([, { party, before }]) => `${party} ${before}`));
  const ends = new Set(bills.map(({ party, balance }) => `${party} ${balance}`));
  const shared = new Set<string>();
  for (const [balance, same] of groupBy(above, ([, { party, balance }]) => `${party} ${balance}`)) {
    const added = same.map(([, bill]) => bill.added);
    // Two like bills may also have the same freight.
    if (new Set(added).size > 1 || roundPaise(sumOf(added, Number)) === same[0][1].balance) shared.add(balance);
  }
  const told = above.filter(
    ([at, { party, balance, before }]) =>
      ends.has(`${party} ${before}`) ||
      starts.has(`${party} ${balance}`) ||
      [bills[at - 1]?.balance, bills[at + 1]?.balance].includes(before) ||
      shared.has(`${party} ${balance}`),
  );
  return 2 * told.length > above.length ? own : map;
}
