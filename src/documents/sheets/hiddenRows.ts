import { type Grid, type SheetCells, upToLast } from "./grid";
import { attributeOf, cellFormats } from "./markup";

/** Whether a filter or the user hid a row. Those of a group that is folded up belong to the list. */
export const isHiddenRow = (attributes: string) =>
  /\shidden=["'](?:1|true)/.test(attributes) && !/\soutlineLevel=["'][1-9]/.test(attributes);

/** The styles of a workbook that strike a text out, by their numbers. */
export function struckStyles(styles: string): ReadonlySet<number> {
  const [, all = ""] = styles.split(/<\/?(?:[\w.-]+:)?fonts\b/);
  const [, ...fonts] = all.split(/<(?:[\w.-]+:)?font\b/);
  const isStruck = fonts.map((font) => /<(?:[\w.-]+:)?strike\b(?!\s+val=["'](?:0|false))/.test(font));
  const formats = cellFormats(styles);
  return new Set([...formats.keys()].filter((style) => isStruck[Number(attributeOf(formats[style], "fontId"))]));
}

/**
 * Empties the rows that are hidden or struck out, so that all others keep their numbers. Where only a heading is in view,
 * none counts as hidden. `struck` has the columns of each row that are struck out: a name goes with its row, and an old
 * price or a paid amount alone.
 */
export function withoutHidden(
  grid: Grid,
  hidden: ReadonlySet<number>,
  struck: ReadonlyMap<number, readonly number[]>,
): SheetCells {
  const isGone = (row: number) => {
    const name = grid[row].find((text) => /\p{L}/u.test(text)) ?? grid[row].find(Boolean)!;
    return hidden.has(row) || struck.get(row)?.includes(grid[row].indexOf(name));
  };
  const filled = [...grid.keys()].filter((row) => grid[row].some(Boolean));
  const hiddenRows = new Map(filled.filter(isGone).map((row) => [row, grid[row]]));
  if (filled.length - hiddenRows.size < 2) return { grid };

  const struckCells = [...struck].flatMap(([row, columns]) =>
    hiddenRows.has(row) ? [] : columns.map((column) => grid[row][column]),
  );
  const left = grid.map((cells, row) =>
    hiddenRows.has(row) ? [] : cells.map((text, column) => (struck.get(row)?.includes(column) ? "" : text)),
  );
  return {
    grid: upToLast(left),
    ...(hiddenRows.size > 0 && { hiddenRows }),
    ...(struckCells.length > 0 && { struckCells }),
  };
}
