import { type Figure, parseNum } from "@/documents/sheets/values";
import { roundQty4 } from "@/store/sales/returns";
import { type ColumnMap, type FieldKey, IMPORT_FIELDS, type ImportKind } from "../columns/fields";
import { parseDue } from "../columns/sides";
import { measureIn } from "../columns/words";

/** What the books lack since it was left out: so many rupees, or what is no sum of money. */
export type Loss = number | true;

/** Where the notes about a row go. */
interface NoteTaker {
  warn(message: string, lost?: Loss): void;
  /** Leaves the row out, and says why. */
  refuse(message: string, lost?: Loss): undefined;
}

/** One row of the sheet, seen through the columns. */
export interface SheetRow extends NoteTaker {
  cell(key: FieldKey): string;
  /** The figure of a cell, where it may hold anything else. */
  read(key: FieldKey): Figure;
  /** The figure of a cell that must not be lost in silence: anything else in it gets a note. */
  figure(key: FieldKey): Figure;
  /** The unit that the heading names. */
  unitOf(key: FieldKey): string | undefined;
}

const UNHEARD: NoteTaker = { warn() {}, refuse: () => undefined };

export function sheetRow(
  cells: readonly string[],
  kind: ImportKind,
  map: ColumnMap,
  notes = UNHEARD,
  headings: readonly string[] = [],
): SheetRow {
  const cell = (key: FieldKey) => (map[key] === undefined ? "" : (cells[map[key]] ?? ""));
  const written = (key: FieldKey) => {
    if (key !== "price" && key !== "cost" && /^nil\.?$/i.test(cell(key))) return { n: 0 };
    if (key === "balance" || key === "amount") return parseDue(cell(key), cell("side"));
    return key === "debit" || key === "credit" ? parseDue(cell(key)) : parseNum(cell(key));
  };
  /** A formula leaves 232.20000000000002 in its cell. But a screw may well cost 0.125. */
  const read = (key: FieldKey) => {
    const { n, ...others } = written(key);
    return { ...others, n: n && roundQty4(n) };
  };
  function figure(key: FieldKey): Figure {
    const figured = read(key);
    // A bill without an amount is refused altogether.
    if (figured.n === undefined && key !== "amount" && cell(key) && cell(key) !== "-") {
      const { label } = IMPORT_FIELDS[kind].find((field) => field.key === key)!;
      // "2.5k" would else be a customer who owes nothing.
      const text = key === "balance" ? `${cell(key)} ${cell("side")}`.trim() : cell(key);
      notes.warn(`${label} "${text}" not understood`, key === "price" || key === "cost" ? undefined : true);
    }
    return figured;
  }
  return { cell, read, figure, unitOf: (key) => measureIn(headings[map[key] ?? -1]), ...notes };
}
