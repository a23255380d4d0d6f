import type { ColumnMap } from "../columns/fields";
import type { WholeRow } from "./cutAmounts";

const DITTO = /^(?:["'“”„″〃]{1,2}|,,|-"-|(?:- ?)?(?:do|ditto)\.?(?: ?-)?)$/i;

/** The rows of a list with what a ditto mark stands for: the cell above it. */
export function withoutDittos(rows: readonly WholeRow[]): readonly WholeRow[] {
  let above: readonly string[] = [];
  return rows.map((row) => {
    if (!row.cells?.some(Boolean)) return row;
    const hasDitto = row.cells.some((text) => DITTO.test(text));
    above = hasDitto ? row.cells.map((text, column) => (DITTO.test(text) ? (above[column] ?? "") : text)) : row.cells;
    return hasDitto ? { ...row, cells: above } : row;
  });
}

/**
 * The rows of a list of items, where those that have no name, but a size and a code or a price, are sizes of the one above:
 * merged cells write it only once.
 */
export function withNameAbove(rows: readonly WholeRow[], map: ColumnMap): readonly WholeRow[] {
  const nameAt = map.name ?? -1;
  let name = "";
  return rows.map((row) => {
    const { cells = [] } = row;
    const has = (...columns: (number | undefined)[]) => columns.some((column) => cells[column ?? -1]);
    if (has(nameAt) || !cells.some(Boolean)) name = cells[nameAt] ?? "";
    else if (name && has(map.size, map.colour) && has(map.sku, map.price, map.cost, map.mrp))
      return { note: `No name, taken for a size of "${name}" above`, ...row, cells: cells.with(nameAt, name) };
    return row;
  });
}
