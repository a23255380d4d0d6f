import type { Cells, Grid } from "@/documents/sheets/grid";
import { isHeading } from "../columns/matchColumns";
import { asSide, kindTitled } from "../columns/partyKinds";

/** Stands for a row that has the heading again. */
export const HEADING_AGAIN: Cells = [];

interface Below {
  /** The rows that have the heading again. */
  headings: ReadonlySet<number>;
  /** The row from which on the sheet holds another list, with its title. */
  end?: number;
}

/**
 * Tells a list of other columns below a list from the same one that goes on: each page of a printed report has the heading
 * again, and "Supplier, Phone, Balance" may stand below "Customer, Phone, Balance".
 */
export function headingsBelow(grid: Grid, headerRow: number, nameAt: number): Below {
  const lines = new Set(grid.slice(0, headerRow + 1).map((cells) => cells.join("|")));
  const isAlike = (cells: Cells, above: Cells) =>
    nameAt in cells &&
    lines.has(cells.with(nameAt, grid[headerRow]?.[nameAt] ?? "").join("|")) &&
    (isBare(above) || asSide(kindTitled(cells[nameAt])) !== undefined);
  const headings = new Set<number>();
  for (let row = headerRow + 1; row < grid.length; row++) {
    const cells = grid[row];
    const isNext = isHeading(cells);
    if (cells.some(Boolean) && (lines.has(cells.join("|")) || (isNext && isAlike(cells, grid[row - 1]))))
      headings.add(row);
    else if (isNext) {
      while (row - 1 > headerRow && isBare(grid[row - 1])) row--;
      return { headings, end: row };
    }
  }
  return { headings };
}

/** Whether a row has a single cell, as a title has. */
export const isBare = (cells: Cells) => cells.filter(Boolean).length === 1;
