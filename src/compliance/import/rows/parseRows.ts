import { type ColumnMap, type FieldKey, IMPORT_FIELDS, type ImportKind } from "../columns/fields";
import type { Grid } from "../read/grid";
import { isNoCode, parseNum } from "./cells";
import { withWholeAmounts } from "./cutAmounts";
import {
  type ParsedBill,
  type ParsedItem,
  type ParsedParty,
  readBill,
  readItem,
  readParty,
  type SheetRow,
} from "./records";

export interface RowNote {
  /** As the sheet counts, from 1. */
  row: number;
  msg: string;
}

export interface Parsed<Kind extends ImportKind, Rec> {
  kind: Kind;
  recs: Rec[];
  /** The sheet row of each record. */
  rows: number[];
  /** Rows that were left out. */
  errors: RowNote[];
  warnings: RowNote[];
}

export type ParseResult =
  Parsed<"items", ParsedItem> | Parsed<"parties" | "suppliers", ParsedParty> | Parsed<"bills", ParsedBill>;

const TOTAL_LINE = /^(?:total|grand total|sub ?total|opening balance|closing balance|\(?as per details\)?)$/i;
/** What a total line of a report leaves empty. An item or a party may be called "Total". */
const OWN_CELLS = ["sku", "barcode", "unit", "hsn", "phone", "email", "gstin", "address"] as const;

/** The records below the heading, and what became of each row that could not be taken as it stands. */
export function parseRows(
  grid: Grid,
  headerRow: number,
  map: ColumnMap,
  kind: ImportKind,
  today: string,
  cutRows?: ReadonlySet<number>,
): ParseResult {
  const fields = IMPORT_FIELDS[kind];
  // A heading over two rows may end in the upper one.
  const width = Math.max(grid[headerRow]?.length ?? 0, ...Object.values(map).map((column) => column + 1));

  function walk<Rec>(read: (row: SheetRow) => Rec | undefined) {
    const found: Omit<Parsed<ImportKind, Rec>, "kind"> = { recs: [], rows: [], errors: [], warnings: [] };
    for (let number = headerRow + 2; number <= grid.length; number++) {
      const isCut = cutRows?.has(number - 1) && grid[number - 1].length > width;
      const cells = isCut ? withWholeAmounts(grid[number - 1], width, map) : grid[number - 1];
      if (!cells) {
        found.errors.push({ row: number, msg: "More cells than the heading. Write amounts without commas" });
        continue;
      }
      const cell = (key: FieldKey) => (map[key] === undefined ? "" : (cells[map[key]] ?? ""));
      const warn = (msg: string) => void found.warnings.push({ row: number, msg });
      const refuse = (msg: string) => void found.errors.push({ row: number, msg });
      const figure = (key: FieldKey) => {
        const figured = parseNum(cell(key));
        if (figured.n === undefined && cell(key) && cell(key) !== "-")
          warn(`${fields.find((field) => field.key === key)?.label} "${cell(key)}" not understood`);
        return figured;
      };

      const name = cell(fields[0].key);
      if (!name && cells.some((text) => /\p{Nd}/u.test(text))) warn("No name, skipped");
      const isTotal = TOTAL_LINE.test(name) && OWN_CELLS.every((key) => isNoCode(cell(key)));
      const record = name && !isTotal ? read({ cell, figure, warn, refuse }) : undefined;
      if (!record) continue;
      found.recs.push(record);
      found.rows.push(number);
    }
    return found;
  }

  if (kind === "items") return { kind, ...walk(readItem) };
  if (kind === "bills") return { kind, ...walk((row) => readBill(row, today)) };
  return { kind, ...walk((row) => readParty(row, kind === "suppliers")) };
}
