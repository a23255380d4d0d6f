import type { Grid, NamedSheet, ReadSheet, SheetCells } from "@/documents/sheets/grid";
import { parseDate } from "@/documents/sheets/values";
import { withTotal } from "./addedTotal";
import { colouredRows } from "./colouredRows";
import { REGISTER } from "./dueQuestions";
import { type FieldKey, IMPORT_FIELDS, IMPORT_KINDS, type ImportKind, nameColumn } from "./fields";
import {
  aboveHeading,
  detectHeader,
  type HeaderGuess,
  isKnownHeading,
  mayHaveChanged,
  normHeader,
} from "./matchColumns";
import { withMerged } from "./mergedCells";
import { asSide, kindCalled, kindOnlyTitled, kindTitled, titlesIn } from "./partyKinds";
import { withPhonesApart } from "./phonesInNames";
import { monthCalled } from "./periods";
import { inKnownWords } from "./words";

/**
 * A list of all accounts of the books, or of what was booked day by day: neither tells what each party owes today. What was
 * sold or bought of each item is not in stock. And where headings stand one below the other, no row is a record.
 */
export type Report = "accounts" | "entries" | "moves" | "blocks";

export interface PickedSheet extends Pick<SheetCells, "grid" | "hiddenRows" | "struckCells"> {
  /** The amounts that stand once for several rows, and count for the first of them. */
  shared: string[];
  /** Whose rows have a colour that others lack. */
  coloured: string[];
  /** The name on its tab, where the workbook has others. */
  sheetName?: string;
  /** Those of the others that also hold a list. */
  leftOut: string[];
  /** What it clearly is a list of, where that is not the kind. */
  otherKinds: ImportKind[];
  /** Where its amounts are no dues. */
  report?: Report;
}

/** Of a workbook, the sheet that is asked for, else the fullest that holds a list of the kind; without one, the fullest. */
export function pickSheet(read: ReadSheet, kind: ImportKind, asked?: string, fileName = ""): PickedSheet {
  const { sheets = [] } = read;
  const tops = new Map(sheets.map((sheet) => [sheet, topOf(sheet.grid)]));
  const fitting = sheets.filter((sheet) => holdsList(tops.get(sheet)!, kind));
  const picked: NamedSheet =
    sheets.find(({ name }) => asked !== undefined && name === asked) ??
    ofLastMonth(fitting) ??
    fitting.find(({ name }) => kindTitled(name) === kind) ??
    fitting.find(({ name }) => !isOfOther(name, kind)) ??
    fitting[0] ??
    sheets[0] ??
    read;
  // Below "Lens", only the user knows that these are names.
  const others = sheets.filter(
    (sheet) => sheet !== picked && IMPORT_KINDS.some(({ value }) => hasColumns(tops.get(sheet)!, value)),
  );
  const { grid: whole, shared } = withMerged(picked, kind);
  const { cutRows } = read;
  const grid = withTotal({ grid: withPhonesApart({ grid: whole, cutRows }, kind), cutRows }, kind);
  const top = topOf(grid);
  return {
    grid,
    shared,
    hiddenRows: picked.hiddenRows,
    struckCells: picked.struckCells,
    coloured: colouredRows(picked, kind),
    sheetName: picked.name,
    leftOut: others.map(({ name = "" }) => name),
    otherKinds: otherKindsOf(top, kind, picked.name, fileName),
    report: reportIn(top, kind, picked.name) ?? blocksIn(top, kind),
  };
}

/** Where each sheet is named after a month, what is there now stands in the one that no other follows. */
function ofLastMonth(sheets: readonly NamedSheet[]): NamedSheet | undefined {
  const months = sheets.map(({ name = "" }) => monthCalled(name));
  if (months.length < 2 || months.includes(0)) return undefined;
  const last = months.findIndex((month) => !months.includes((month % 12) + 1));
  return sheets.at(last);
}

/** The top of a sheet, and how it reads as a list of each kind. */
interface Top {
  grid: Grid;
  as: (kind: ImportKind) => HeaderGuess;
}

/** A few rows and columns tell what a list holds; each kind that is tried would else go through all of them. */
function topOf(sheet: Grid): Top {
  const grid = sheet.slice(0, 200).map((cells) => cells.slice(0, 200));
  const guesses = new Map<ImportKind, HeaderGuess>();
  const as = (kind: ImportKind) => {
    const guess = guesses.get(kind) ?? detectHeader(grid, kind);
    guesses.set(kind, guess);
    return guess;
  };
  return { grid, as };
}

/** A list has several columns, and rows below its heading. */
function hasColumns({ grid, as }: Top, kind: ImportKind): boolean {
  const { headerRow, map } = as(kind);
  return Object.keys(map).length > 1 && grid.length > headerRow + 1;
}

/** One of the kind has names, too. */
const holdsList = (top: Top, kind: ImportKind) =>
  nameColumn(top.as(kind).map, kind) !== undefined && hasColumns(top, kind);

const isOfOther = (text: string | undefined, kind: ImportKind) => ![kind, undefined].includes(asSide(kindTitled(text)));

/** A list of the kind has one of these. Names with codes, groups or amounts may be those of any. */
const TELLING: Record<ImportKind, readonly FieldKey[]> = {
  items: ["stock", "price", "cost", "mrp", "hsn"],
  parties: ["balance", "debit", "credit", "phone", "gstin"],
  suppliers: ["balance", "debit", "credit", "phone", "gstin"],
  bills: ["billNo"],
};

/**
 * The columns that are understood as those of a list of the kind, none where the sheet holds no such list. Bills that the
 * user calls so need no numbers.
 */
function columnsOf({ grid, as }: Top, kind: ImportKind, isChosen = false): number[] {
  const { headerRow, map } = as(kind);
  const areDated = kind === "bills" && "date" in map && "amount" in map;
  // Whose the bills are may stand in rows above them, or in a column for anybody, but not in one of suppliers.
  const isOfAnybody = as("suppliers").map.name === as("parties").map.name;
  const hasNames = IMPORT_FIELDS[kind][0].key in map || (areDated && isOfAnybody);
  const isList = hasNames && ((isChosen && areDated) || TELLING[kind].some((key) => key in map));
  return isList && grid.length > headerRow + 1 ? Object.values(map) : [];
}

/** "Bill" between an old and a new balance is what was bought since, and no number. */
function hasBilledAmount({ grid, as }: Top): boolean {
  const { headerRow, map } = as("bills");
  return map.date === undefined && /^bill$/i.test(grid[headerRow]?.[map.billNo ?? -1] ?? "");
}

const OF_GOODS: readonly FieldKey[] = ["stock", "cost", "wholesale", "mrp", "hsn"];

/** Whether "Fees" or "Charges" are what people have to pay, and no prices: those have a phone or a GSTIN, and no goods. */
function areFeesOfPeople({ grid, as }: Top): boolean {
  const [items, { map }] = [as("items"), as("parties")];
  const hasDues = (map.balance ?? map.debit ?? map.credit) !== undefined;
  const hasFees = /\b(?:fees?|charges)\b/i.test(grid[items.headerRow]?.[items.map.price ?? -1] ?? "");
  // Beside an item, these are those of its supplier.
  const areReached = items.map.name === map.name && (map.phone ?? map.gstin) !== undefined;
  return areReached && (hasDues || hasFees) && !OF_GOODS.some((key) => key in items.map);
}

/** The kinds of list that explain all columns that this kind does, and more. */
function otherKindsOf(top: Top, kind: ImportKind, sheetName = "", fileName = ""): ImportKind[] {
  const { grid, as } = top;
  const own = kind === "items" && areFeesOfPeople(top) ? [] : columnsOf(top, kind, true);
  // Customers and suppliers have the same columns. Only a name tells them apart.
  const { headerRow } = as(kind);
  // Those of the kind may stand below the others.
  const isBelow = grid.some(
    (cells, row) => row > headerRow && kindOnlyTitled(cells.filter(Boolean).join("|")) === kind,
  );
  const titles = isBelow ? "" : titlesIn(aboveHeading(grid, headerRow));
  const { party = -1, billNo = -1 } = as("bills").map;
  // "Purchase Bill No" tells it, but not beside "Customer".
  const headings = [party, billNo].map((column) => grid[headerRow]?.[column]).join(" ");
  const whole = kind === "bills" ? grid[headerRow]?.join(" ") : "";
  // "suppliers_2026.csv" tells it, but the file of "Gupta Suppliers" may have anything.
  const called = kindOnlyTitled(fileName.replace(/\.\w+$/, "").replace(/[^\p{L}\p{M}]+/gu, " "));
  const named = [...[sheetName, titles, headings].map(kindTitled), kindCalled(whole), called].map(asSide).find(Boolean);
  const others = IMPORT_KINDS.map(({ value }) => value).filter((other) => {
    // Pending bills are those of customers.
    if (other === kind || (other === "bills" && (kind === "suppliers" || named === "suppliers"))) return false;
    if (other === "bills" && hasBilledAmount(top)) return false;
    if (asSide(other) && named && named !== other) return false;
    if (own.length > 0 && asSide(kind) && asSide(other)) return named === other;
    if (kind === "bills" && other === "suppliers" && named === other) return true;
    const columns = columnsOf(top, other);
    return columns.length > own.length && own.every((column) => columns.includes(column));
  });
  return others.includes("bills") ? ["bills"] : others;
}

const OF_ACCOUNTS = /\b(?:trial balance|balance sheet|profit (?:&|and) loss)\b/i;
const OF_ENTRIES = /\b(?:day ?book|(?:journal|voucher) register|ledger account)\b/i;
/** Some of what the books of every business hold, by the names that programs give it. */
const OWN_ACCOUNTS =
  /^(?:capital|drawings|cash(?:[- ]in[- ]hand)?|stock[- ]in[- ]hand|(?:opening|closing) stock|sales?|purchases?|bank|(?:current|fixed) assets|(?:current )?liabilities|loans \(liability\)|(?:in)?direct (?:expenses|incomes?)|duties & taxes|profit & loss|[cis]gst|salar(?:y|ies)|wages|rent|electricity|freight|depreciation|bank charges)(?: (?:a\/c|accounts?))?$/i;

const OF_MOVES =
  /^(?!.*\bstock\b).*\b(?:sales?|purchases?|consumption)\b.*\b(?:report|register|summary|analysis)\b|\bwise (?:sales?|purchases?)\b/i;
/** What stands beside or above the goods of bills and tax returns, in known words. */
const OF_BILLS = /\b(?:bill|voucher|challan) no\b|\bgst bill\b|^taxable (?:value|amount)\b/;
/** "Closing Qty" says what is there, whatever the title. */
const isBareQty = (heading: string) => /^(?:total )?(?:qty|pcs|nos)$/.test(inKnownWords(normHeader(heading)));

function reportIn({ grid, as }: Top, kind: ImportKind, sheetName = ""): Report | undefined {
  const { headerRow, map } = as(kind);
  const titles = [sheetName, ...aboveHeading(grid, headerRow).flat()];
  const isTitled = (called: RegExp) => titles.some((text) => called.test(text));
  const headingOf = (column = -1) => grid[headerRow]?.[column] ?? "";
  if (kind === "items") {
    const said = (text: string) => inKnownWords(normHeader(text));
    const headings = (grid[headerRow] ?? []).map(said);
    // A stock is counted on one day.
    const days = new Set(
      grid.slice(headerRow + 1).flatMap((cells) => parseDate(cells[headings.indexOf("date")] ?? "") ?? []),
    );
    const isOfMoves =
      isTitled(OF_MOVES) || days.size > 1 || [...titles.map(said), ...headings].some((text) => OF_BILLS.test(text));
    const hasPrice = (map.price ?? map.cost ?? map.wholesale ?? map.mrp) !== undefined;
    const isOfStock = map.stock === undefined ? hasPrice : !isBareQty(headingOf(map.stock));
    return isOfMoves && !isOfStock ? "moves" : undefined;
  }
  const nameAt = nameColumn(map, kind) ?? -1;
  const accounts = new Set(grid.map((cells) => cells[nameAt] ?? "").filter((name) => OWN_ACCOUNTS.test(name)));
  // With a column of groups, those that are no parties are left out.
  if (isTitled(OF_ACCOUNTS) || (accounts.size > 2 && map.partyKind === undefined)) return "accounts";

  if (isTitled(OF_ENTRIES)) return "entries";
  const isOfAnything = /^particulars$/i.test(headingOf(nameAt));
  if (kind === "bills") {
    const isLeft = map.paid !== undefined || (map.amount !== undefined && !mayHaveChanged(headingOf(map.amount), kind));
    const { debit, credit } = as("parties").map;
    const isLedger = isOfAnything && map.date !== undefined && debit !== undefined && credit !== undefined;
    return isLedger || (isTitled(REGISTER) && !isLeft) ? "entries" : undefined;
  }
  const { date, billNo } = as("bills").map;
  // Without a column of names, it is the ledger of one party. "You gave" tells of a day, "You'll get" of today.
  const tellsEntries = billNo !== undefined || nameAt < 0 || isOfAnything || /^you gave\b/i.test(headingOf(map.debit));
  const isOfEntries = date !== undefined && tellsEntries;
  return isOfEntries && (map.debit ?? map.credit) !== undefined ? "entries" : undefined;
}

/** "Name", "Phone" and "Balance" one below the other are no names. */
function blocksIn({ grid, as }: Top, kind: ImportKind): Report | undefined {
  const { headerRow, map } = as(kind);
  const names = grid.slice(Math.max(0, headerRow)).flatMap((cells) => cells[nameColumn(map, kind) ?? 0] || []);
  const headings = names.filter(isKnownHeading);
  return 2 * headings.length > names.length && new Set(headings).size > 2 ? "blocks" : undefined;
}
