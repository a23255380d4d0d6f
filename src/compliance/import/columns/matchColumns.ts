import type { Grid } from "@/documents/sheets/grid";
import { holdsSides } from "@/documents/sheets/values";
import { type ColumnMap, type FieldKey, IMPORT_FIELDS, type ImportKind } from "./fields";
import { type Preset, presetOf, withOverrides } from "./presets";

/** The heading is looked for among so many rows at the top. */
export const HEADING_ROWS = 25;
/** A report may write it over so many rows. */
const ROWS_OF_ONE = 4;

export interface HeaderGuess {
  /** The records start on the row after it. */
  headerRow: number;
  map: ColumnMap;
  preset?: Preset;
}

/** A heading as it is compared: "Tax Rate(%)" is "tax rate". */
export function normHeader(text: string): string {
  const words = text.toLowerCase().replace(/[^a-z0-9%]+/g, " ");
  return words.replaceAll("%", " %").replace(/ +/g, " ").trim().replaceAll(" %", "").trim();
}

/** The first aliases of a bill's amount name what is left to pay, the others the whole bill. */
const NAMES_WHAT_IS_LEFT = 8;
/** These hold the word "credit" and are no money that is owed. */
const CREDIT_TERMS = /\bcredit (limit|days|period)\b/;

const isClosing = (heading = "") => /\bclosing\b/i.test(heading);

const isExactly = (heading: string, alias: string) => heading === alias;
const holds = (heading: string, alias: string, key: FieldKey) =>
  alias.length >= 5 && ` ${heading} `.includes(` ${alias} `) && !(key === "credit" && CREDIT_TERMS.test(heading));

/** Gives each field its column: first the headings that are exactly an alias, then those that hold one. */
export function matchColumns(cells: readonly string[], kind: ImportKind): ColumnMap {
  const free = cells.map(normHeader);
  const map: ColumnMap = {};
  let isPaidTakenOff = false;
  for (const fits of [isExactly, holds])
    for (const { key, aliases } of IMPORT_FIELDS[kind])
      for (let rank = 0; map[key] === undefined && rank < aliases.length; rank++) {
        const column = free.findIndex((heading) => fits(heading, aliases[rank], key));
        if (column < 0) continue;
        map[key] = column;
        free[column] = "";
        if (key === "amount") isPaidTakenOff = rank < NAMES_WHAT_IS_LEFT;
      }
  if (isPaidTakenOff) delete map.paid;
  // Beside a closing balance, debit and credit are what moved it.
  if (map.balance === undefined || !isClosing(cells[map.balance])) return map;
  const { debit: _, credit: __, ...others } = map;
  return others;
}

/** The program that a sheet with these headings comes from. */
const detectPreset = (cells: readonly string[]) => presetOf(cells.map(normHeader));

/** The columns of a sheet whose heading is known. */
export function headerAt(
  grid: Grid,
  headerRow: number,
  kind: ImportKind,
  cells: readonly string[] = grid[headerRow],
): HeaderGuess {
  const preset = detectPreset(cells);
  const map = withOverrides(matchColumns(cells, kind), cells.map(normHeader), kind, preset);
  return { headerRow, preset, map: withSide(map, grid.slice(headerRow + 1)) };
}

/** Finds the column that says "Dr" or "Cr" beside what is owed, whatever its heading. */
function withSide(map: ColumnMap, rows: Grid): ColumnMap {
  const owed = map.balance ?? map.amount;
  if (map.side !== undefined || owed === undefined) return map;
  const used = Object.values(map);
  const side = [owed + 1, owed - 1].find((column) => !used.includes(column) && holdsSides(rows, column));
  return side === undefined ? map : { ...map, side };
}

/** Finds the heading below the titles of a report, also one that is written over several rows. */
export function detectHeader(grid: Grid, kind: ImportKind): HeaderGuess {
  let best = { row: 0, cells: [] as string[], score: -1 };
  const consider = (row: number, cells: string[]) => {
    const map = matchColumns(cells, kind);
    const score = Object.keys(map).length + (IMPORT_FIELDS[kind][0].key in map ? 2 : 0);
    if (score > best.score) best = { row, cells, score };
  };
  for (const [row, cells] of grid.slice(0, HEADING_ROWS).entries()) {
    consider(row, cells);
    let heads = cells;
    grid.slice(row + 1, Math.min(row + ROWS_OF_ONE, HEADING_ROWS + 1)).forEach((lower, below) => {
      heads = headsOver(heads, lower);
      consider(row + 1 + below, heads);
    });
  }
  return headerAt(grid, best.row, kind, best.cells);
}

/** These only go on with what stands above them: "Closing" and "Balance", "Pending" and "Amount". */
const SECOND_HALF = /^(?:balance|amount)$/i;

/**
 * A heading of two rows as one. A report may have the same columns below "Opening Balance", "Transactions" and "Closing
 * Balance", each written once above its first column: the closing ones count.
 */
function headsOver(upper: string[], lower: string[]): string[] {
  let group = "";
  const groups = Array.from(lower, (_, column) => (group = upper[column] || group));
  const closing = lower.filter((name, column) => name && isClosing(groups[column]));
  return Array.from({ length: Math.max(upper.length, lower.length) }, (_, column) => {
    const above = upper[column] || "";
    const below = lower[column] || "";
    if (closing.includes(below) && !isClosing(groups[column])) return "";
    return above && SECOND_HALF.test(below) ? `${above} ${below}` : below || above;
  });
}
