import type { Cells, SheetCells } from "@/documents/sheets/grid";
import { parseDate } from "@/documents/sheets/values";
import { type ColumnMap, type ImportKind, nameColumn } from "../columns/fields";
import type { HeaderGuess } from "../columns/detectHeader";
import { MOST_COLUMNS } from "../columns/matchColumns";
import { CALLED_TOTAL, kindOfRow, saysTotal } from "../columns/rowKinds";
import { quoted } from "../questions";
import { normName } from "./cells";

/** What is said of a row that could not be taken as it stands. */
export interface RowNote {
  /** As the sheet counts, from 1. */
  row: number;
  msg: string;
  /** The row was left out. */
  isError?: boolean;
  /** What the books lack since then: so many rupees, or what is no sum of money. */
  lost?: number | true;
  /** Whose that is. */
  name?: string;
}

export interface ListRow {
  row: number;
  name: string;
  cells: Cells;
}

/** Says something of a row. With `lost`, the page names it above the import button. */
export function remark(
  notes: RowNote[],
  { row, name }: Pick<ListRow, "row" | "name">,
  msg: string,
  lost?: RowNote["lost"],
) {
  notes.push({ row, msg, ...(lost && { lost, name }) });
}

/** Says why a row is left out. */
export function refuse(notes: RowNote[], { row, name }: ListRow, msg: string, lost?: RowNote["lost"]): undefined {
  notes.push({ row, msg, isError: true, ...(lost && { lost, name }) });
}

/** A sheet, and how its columns are understood. */
export interface ReadColumns
  extends Pick<HeaderGuess, "headerRow" | "headings" | "map">, Pick<SheetCells, "grid" | "hasCommas"> {
  kind: ImportKind;
}

/** A line that only draws one. */
const isEmpty = (cells: Cells) => cells.every((text) => /^[-=_.*]*$/.test(text));

const FIGURES = ["stock", "price", "cost", "mrp", "balance", "debit", "credit", "amount", "phone"] as const;

/** Whether a row has a word where others have a figure. */
const hasWordForFigure = (cells: Cells, map: ColumnMap) =>
  FIGURES.some((key) => /^\D+$/.test(cells[map[key] ?? -1] ?? ""));

/** "-do-" or a ditto mark: the name above. */
const isDitto = (text: string) => normName(text) === "do" || /^-*(?:["“”〃]|,,)+-*$/.test(text);

/** The rows below the heading. The name of a group of customers or suppliers stands in a cell behind each. */
export function listRows(
  { grid, headerRow, headings, map, kind, hasCommas }: ReadColumns,
  notes: RowNote[],
): ListRow[] {
  const nameAt = nameColumn(map, kind) ?? -1;
  // Each page of a report may have its titles and headings again.
  const isTitle = (cells: Cells, row: number) => row === headerRow || !/\d/.test(cells.join(""));
  const titles = new Set(
    grid
      .slice(0, headerRow + 1)
      .filter(isTitle)
      .map((cells) => cells.join("\n")),
  );
  const below = [...grid.entries()].slice(headerRow + 1).filter(([, cells]) => !isEmpty(cells));
  const width = Math.max(headings.length, ...Object.values(map).map((column) => column + 1));
  const isLong = (cells: Cells) => cells.slice(width).some(Boolean);
  // "Rice,1,200,50 kg" has its amount in two cells. Where most rows are so long, only a heading is missing.
  const hasCut = hasCommas && 2 * below.filter(([, cells]) => isLong(cells)).length <= below.length;
  // Where its figures are in their places, only a remark stands behind a row.
  const isMoved = (cells: Cells) =>
    isLong(cells) && (/\d/.test(cells.slice(width).join("")) || hasWordForFigure(cells, map));
  const sectionAt = below.reduce((wide, [, cells]) => Math.max(wide, cells.length), width);
  // The total of a register says so below its dates or its numbers.
  const isBill = (cells: Cells) =>
    [map.billNo, map.date].some((column) => {
      const text = cells[column ?? -1] ?? "";
      return text && (column === nameAt ? parseDate(text) : !saysTotal(text));
    });
  // The party of a bill may stand above it in the column of the numbers or the dates.
  const isAbove = [map.billNo, map.date].includes(nameAt);
  const nameIn = (cells: Cells) => {
    const name = cells[nameAt] ?? "";
    return (isAbove && isBill(cells)) || isDitto(name) ? "" : name;
  };
  const billedTo = (cells: Cells = []) => isBill(cells) && normName(nameIn(cells));
  // Where two bills in a row name the same party, each row has its name.
  const hasPartyAbove =
    kind === "bills" &&
    !below.some(([, cells], at) => billedTo(cells) && billedTo(cells) === billedTo(below[at + 1]?.[1]));
  const rows: ListRow[] = [];
  let section = "";
  let party = "";

  for (const [place, [at, cells]] of below.entries()) {
    const written = nameIn(cells);
    const row = { row: at + 1, name: normName(written) && written, cells };
    const { name } = row;
    if (titles.has(cells.join("\n"))) continue;
    if (hasCut && isMoved(cells)) {
      refuse(notes, row, "Cut in two at a comma", true);
      continue;
    }
    if (kind !== "items" && kind !== "bills" && ["customer", "supplier"].includes(kindOfRow(name) ?? "")) {
      section = name;
      remark(notes, row, `${quoted(name)} taken for the title of the rows below it, skipped`);
      continue;
    }
    // Nobody is above below a total, nor below "-" or "?????", which a CSV makes of Hindi.
    if (written) party = CALLED_TOTAL.test(name.normalize()) ? "" : name;
    if (hasPartyAbove && name) {
      const next = below[place + 1]?.[1] ?? [];
      // The party stands above its bills, with their sum.
      if (!isBill(cells) && !nameIn(next) && isBill(next)) continue;
    }
    // A ditto mark always means the party above, an empty cell only where none is repeated.
    const isOfParty = kind === "bills" && !name && (cells[nameAt] || (hasPartyAbove && isBill(cells)));
    if (isOfParty && !party) {
      remark(notes, row, "No name, skipped", true);
      continue;
    }
    if (isOfParty) remark(notes, row, `No name, taken for a bill of ${quoted(party)} above`);
    const told = section ? [...cells, ...Array<string>(sectionAt - cells.length).fill(""), section] : cells;
    rows.push({ ...row, name: isOfParty ? party : name, cells: told });
  }
  return rows;
}

/** The columns that are read for no field. */
export function unreadColumns(rows: readonly ListRow[], map: ColumnMap): number[] {
  const read = new Set(Object.values(map));
  const width = rows.reduce((wide, { cells }) => Math.max(wide, cells.length), 0);
  return [...Array(Math.min(width, MOST_COLUMNS)).keys()].filter((column) => !read.has(column));
}
