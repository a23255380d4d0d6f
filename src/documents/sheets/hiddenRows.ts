import { type Grid, type NamedSheet, upToLast } from "./grid";

/** Whether a filter or the user hid a row. Those of a group that is folded up belong to the list. */
export const isHiddenRow = (attributes: string) =>
  /\shidden=["'](?:1|true)/.test(attributes) && !/\soutlineLevel=["'][1-9]/.test(attributes);

/** Empties the hidden rows, so that all others keep their numbers. Where only a heading is in view, none counts as hidden. */
export function withoutHidden(grid: Grid, hidden: ReadonlySet<number>): NamedSheet {
  const filled = [...grid.keys()].filter((row) => grid[row].some(Boolean));
  const hiddenRows = new Map(filled.filter((row) => hidden.has(row)).map((row) => [row, grid[row]]));
  if (hiddenRows.size === 0 || filled.length - hiddenRows.size < 2) return { grid };

  return { grid: upToLast(grid.map((cells, row) => (hiddenRows.has(row) ? [] : cells))), hiddenRows };
}
