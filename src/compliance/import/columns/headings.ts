import type { Grid } from "@/documents/sheets/grid";
import { HEADING_ROWS, normHeader } from "./matchColumns";
import { tellsLatest } from "./periods";
import { CAME_BACK } from "./sides";
import { inKnownWords } from "./words";

/** What stands below a heading, or where there is none. */
export function exampleIn(grid: Grid, headerRow: number, column: number): string {
  const example = grid.slice(headerRow + 1, headerRow + HEADING_ROWS).find((cells) => cells[column])?.[column];
  return example ? `“${example}”` : "(blank)";
}

/** A title above the list is no heading. */
export const headingsOf = (grid: Grid, headerRow: number): readonly string[] =>
  (grid[headerRow] ?? []).filter(Boolean).length > 1 ? grid[headerRow] : [];

/** The headings with what stands above them, where they go over two rows. */
export function wholeHeadings(grid: Grid, headerRow: number): string[] {
  const above = grid[headerRow - 1] ?? [];
  const isHeading = above.filter(Boolean).length > 1 && !above.some((text) => /\p{Nd}/u.test(text));
  const width = Math.max(above.length, grid[headerRow]?.length ?? 0);
  return Array.from({ length: width }, (_, column) =>
    [isHeading && above[column], grid[headerRow]?.[column]].filter(Boolean).join(" "),
  );
}

/** What stands over several headings, as "April" above "Paid" and "Due". */
export function groupAbove(grid: Grid, headerRow: number, column: number): string {
  const above = grid[headerRow - 1] ?? [];
  return above.filter(Boolean).length > 1 ? (above.slice(0, column + 1).findLast(Boolean) ?? "") : "";
}

/**
 * The other columns with the heading of one, as in a block for each month. There are none where what stands above tells
 * which is the latest. But what was paid in one year says nothing of what is left from the one before.
 */
export function calledAlike(grid: Grid, headerRow: number, column: number): number[] {
  const names = (grid[headerRow] ?? []).map(normHeader);
  const alike = [...names.keys()].filter((other) => names[column] && names[other] === names[column]);
  const groupOf = (at: number) => groupAbove(grid, headerRow, at);
  const isPaidThere = names.some((name, at) => CAME_BACK.test(inKnownWords(name)) && groupOf(at) === groupOf(column));
  const isLatest = !isPaidThere && tellsLatest(alike.map((at) => normHeader(groupOf(at))));
  return isLatest ? [] : alike.filter((other) => other !== column);
}

/** A wrong file can be one line with a hundred thousand commas. */
const MOST_COLUMNS = 200;
export const columnsIn = (rows: Grid) => {
  const width = rows.reduce((wide, { length }) => Math.max(wide, length), 0);
  return [...Array(Math.min(width, MOST_COLUMNS)).keys()];
};
