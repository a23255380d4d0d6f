import { BadFile, LARGE_FILE } from "./badFile";

/** The cell texts of a sheet. Row 1 of the sheet is `grid[0]`; a row may be shorter than the others. */
export type Grid = string[][];

/** Those of one row, to read. */
export type Cells = readonly string[];

export interface SheetCells {
  grid: Grid;
  /** What stands in the rows, counted from 0, that are empty here as they are hidden or struck out in Excel. */
  hiddenRows?: ReadonlyMap<number, string[]>;
  /** What was struck out in other rows, and is empty here too. */
  struckCells?: readonly string[];
  /** Commas stand between its cells: one in a text without quotes moves all that follows it. */
  hasCommas?: boolean;
}

/** One of the sheets of a workbook, with the name on its tab. */
export interface NamedSheet extends SheetCells {
  name?: string;
}

/** A sheet as it was read. */
export interface ReadSheet extends SheetCells {
  /** Where a workbook has several sheets with names: all that hold anything, this one first. */
  sheets?: readonly NamedSheet[];
}

const MAX_ROWS = 2_000_000;
const MAX_CELLS = 5_000_000;

/** Collects the cells of a sheet. One far-off cell in a tiny file could fill the memory, so the gaps count too. */
export function newGrid() {
  const rows: Grid = [];
  let row: string[] = [];
  let cells = 0;
  return {
    openRow(index = rows.length) {
      if (index >= MAX_ROWS) throw new BadFile(LARGE_FILE);
      while (rows.length <= index) rows.push([]);
      row = rows[index];
      return index;
    },
    put(text: string, column = row.length) {
      cells += Math.max(0, column + 1 - row.length);
      if (cells > MAX_CELLS) throw new BadFile(LARGE_FILE);
      while (row.length < column) row.push("");
      row[column] = cleanCell(text);
      return column;
    },
    finish: () => upToLast(rows),
  };
}

/** The grid, up to the last row that holds anything. */
export const upToLast = (rows: Grid): Grid => rows.slice(0, rows.findLastIndex((texts) => texts.some(Boolean)) + 1);

/** A text on one line, with single blanks, and without the ' that keeps Excel from working it out. */
export const cleanCell = (text: string) =>
  text
    .replace(/\s{2,}|[^\S ]/g, " ")
    .trim()
    .replace(/^'(?=[\d=@+-])/, "");

/** The column of a cell such as "AB12", counted from 0. */
export function columnIndex(reference: string): number {
  let column = 0;
  for (const letter of reference.toUpperCase())
    if (letter >= "A" && letter <= "Z") column = column * 26 + letter.charCodeAt(0) - 64;
  return column - 1;
}
