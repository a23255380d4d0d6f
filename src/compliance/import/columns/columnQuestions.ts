import type { Grid } from "@/documents/sheets/grid";
import { columnLetters } from "@/documents/xlsx/worksheet";
import type { Product } from "@/store/records/stock";
import { withPartyAbove } from "../rows/partyAbove";
import { dueQuestions } from "./dueQuestions";
import { type ColumnMap, type ImportKind, nameColumn } from "./fields";
import { firstRecord } from "./headingRows";
import { columnsIn, exampleIn, groupAbove, headingsOf } from "./headings";
import { itemQuestions } from "./itemQuestions";
import { aboveHeading, type HeaderGuess, normHeader } from "./matchColumns";
import { nameQuestion } from "./nameQuestion";
import { SUMMED } from "./sumColumn";

/** What only the user knows of the columns. Each answer is the columns as he means them. */
export interface ColumnQuestion {
  label: string;
  /** Shared by the questions of which one answer is enough, whatever they then name. */
  about?: string;
  answers: { label: string; map: ColumnMap }[];
}

/** A list whose names are known. */
export interface OpenList {
  grid: Grid;
  headerRow: number;
  kind: ImportKind;
  map: ColumnMap;
  headings: readonly string[];
  /** The headings as they are compared. */
  names: readonly string[];
  /** Those with a name. */
  rows: Grid;
  /** What the page calls a column. */
  called: (column: number) => string;
}

/** What the columns of a list leave open, each question by itself. The products are those that are here already. */
export function columnQuestions(
  grid: Grid,
  headerRow: number,
  map: ColumnMap,
  kind: ImportKind,
  products: readonly Product[] = [],
): ColumnQuestion[] {
  const nameAt = nameColumn(map, kind);
  if (nameAt === undefined && kind === "bills") {
    const rows = grid.slice(firstRecord(grid, headerRow)).map((cells) => ({ cells }));
    if (withPartyAbove(rows, map, aboveHeading(grid, headerRow)).map.party !== undefined) return [];
  }
  if (nameAt === undefined) return nameQuestion(grid, headerRow, map, kind);
  const rows = grid.slice(firstRecord(grid, headerRow)).filter((cells) => cells[nameAt]);
  const headings = headingsOf(grid, headerRow);
  const names = columnsIn(grid.slice(Math.max(0, headerRow))).map((column) => normHeader(headings[column] ?? ""));
  if (kind === "items") {
    const whole = names.map((_, column) => grid[headerRow]?.[column] || (grid[headerRow - 1]?.[column] ?? ""));
    return itemQuestions(rows, map, whole, products);
  }
  const called = (column: number) => {
    const text = headings[column] || grid[headerRow - 1]?.[column];
    if (!text) return `The one with ${exampleIn(grid, headerRow, column)}`;
    const heading = `“${text}”`;
    const isAlone = names.indexOf(names[column]) === names.lastIndexOf(names[column]);
    if (isAlone) return heading;
    const group = headings[column] && groupAbove(grid, headerRow, column);
    return `${heading} ${group ? `below “${group}” ` : ""}in column ${columnLetters(column + 1)}`;
  };
  return dueQuestions({ grid, headerRow, kind, map, headings, names, rows, called });
}

/** Where a single column can have the dues, it does: before they come in, the page says the first of them. */
export function withOnlyDues<Guess extends HeaderGuess>(guess: Guess, grid: Grid, kind: ImportKind): Guess {
  const { headerRow, map } = guess;
  const [key] = SUMMED[kind];
  const [{ answers } = { answers: [] }] = kind === "items" ? [] : columnQuestions(grid, headerRow, map, kind);
  const isOnly = answers.length === 2 && map[key] === undefined && answers[0].map[key] !== undefined;
  return isOnly ? { ...guess, map: answers[0].map } : guess;
}
