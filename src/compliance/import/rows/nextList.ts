import type { Grid } from "@/documents/sheets/grid";
import { isHeading } from "../columns/matchColumns";
import { kindTitled, titlesIn } from "../columns/partyKinds";

/**
 * The row from which on a sheet holds another list, with its title: below a heading of other columns, or below the same
 * one where its title tells other parties. Each page of a printed report has the heading of its list again.
 */
export function nextListAt(grid: Grid, headerRow: number): number | undefined {
  const top = grid.slice(0, headerRow + 1);
  const lines = new Set(top.map((cells) => cells.join("|")));
  const titled = kindTitled(titlesIn(top));
  const isTitle = (row: number) => row > headerRow && grid[row].filter(Boolean).length === 1;
  for (let row = headerRow + 1; row < grid.length; row++) {
    if (!isHeading(grid[row])) continue;
    let first = row;
    while (isTitle(first - 1)) first--;
    const kind = kindTitled(titlesIn(grid.slice(first, row)));
    if (!lines.has(grid[row].join("|")) || (kind && kind !== titled)) return first;
  }
  return undefined;
}
