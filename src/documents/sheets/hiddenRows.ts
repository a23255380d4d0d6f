import { columnIndex, type Grid, type NamedSheet, upToLast } from "./grid";
import { attributeOf, tagsIn } from "./markup";

/** Whether a filter or the user hid a row. Those of a group that is folded up belong to the list. */
export const isHiddenRow = (attributes: string) =>
  /\shidden=["'](?:1|true)/.test(attributes) && !/\soutlineLevel=["'][1-9]/.test(attributes);

/** Empties the hidden rows, so that all others keep their numbers. Where only a heading is in view, none counts as hidden. */
export function withoutHidden(grid: Grid, hidden: ReadonlySet<number>, xml: string): NamedSheet {
  const filled = [...grid.keys()].filter((row) => grid[row].some(Boolean));
  const hiddenRows = new Set(filled.filter((row) => hidden.has(row)));
  if (hiddenRows.size === 0 || filled.length - hiddenRows.size < 2) return { grid };

  // A merged cell shows its text as long as one of its rows is in view. They are listed below the rows.
  for (const tag of tagsIn(xml.slice(xml.lastIndexOf("row>")), "mergeCell")) {
    const [, letters = "", top, bottom] = /^([A-Z]+)(\d+):[A-Z]+(\d+)$/.exec(attributeOf(tag, "ref")) ?? [];
    const [first, column] = [Number(top) - 1, columnIndex(letters)];
    const text = hiddenRows.has(first) && grid[first][column];
    const shown = text ? grid.slice(first, Number(bottom)).find((_, at) => !hidden.has(first + at)) : undefined;
    if (!text || !shown) continue;
    while (shown.length < column) shown.push("");
    shown[column] = text;
  }
  return { grid: upToLast(grid.map((cells, row) => (hiddenRows.has(row) ? [] : cells))), hiddenRows };
}
