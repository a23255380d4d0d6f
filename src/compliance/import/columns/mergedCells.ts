import type { Grid, SheetCells } from "@/documents/sheets/grid";
import { withCell } from "../rows/cells";
import { type FieldKey, type ImportKind, nameColumn } from "./fields";
import { detectHeader } from "./matchColumns";

/** What several rows have once, all together. A price or a date is that of each of them. */
const SHARED: readonly FieldKey[] = [
  ...(["stock", "lowAt", "value", "debit", "credit", "balance", "creditLimit"] as const),
  ...(["billNo", "amount", "paid"] as const),
];

/**
 * A list whose rows all have what the file writes once for several, in merged cells: their brand, party or price. `shared`
 * has the figures that are left in the first row, though others stand below it.
 */
export function withMerged(sheet: SheetCells, kind: ImportKind): { grid: Grid; shared: string[] } {
  const { grid, merged = [], hiddenRows } = sheet;
  if (merged.length === 0) return { grid, shared: [] };
  const { headerRow, map } = detectHeader(grid, kind);
  const fields = new Map(Object.entries(map).map(([key, column]) => [column, key as FieldKey]));
  const nameAt = nameColumn(map, kind) ?? -1;
  // A report may merge all cells of a record over two rows, or all but its address.
  const isRecord = (cells: readonly string[]) => cells.some((text, column) => text && column !== map.address);
  const whole = [...grid];
  const shared: string[] = [];
  for (const { row, column, rows } of merged) {
    const text = (hiddenRows?.get(row) ?? grid[row])?.[column];
    if (row <= headerRow || !text) continue;
    const field = fields.get(column);
    // What is not read may be an amount.
    const isOfEach = field ? !SHARED.includes(field) : !/\p{Nd}/u.test(text);
    const below = grid.slice(row + 1, row + rows).flatMap((cells, at) => (isRecord(cells) ? row + 1 + at : []));
    if (isOfEach) for (const at of below) whole[at] = withCell(whole[at], column, text);
    else if (field && below.some((at) => kind === "items" || grid[at][nameAt])) shared.push(text);
  }
  return { grid: whole, shared };
}
