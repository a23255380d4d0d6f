import { groupBy } from "@/base/lists";
import type { Grid } from "@/documents/sheets/grid";
import { parseDate, parseNum } from "@/documents/sheets/values";
import { withCosts } from "./costs";
import {
  type ColumnMap,
  type FieldKey,
  IMPORT_FIELDS,
  IMPORT_KINDS,
  type ImportKind,
  WHAT_IS_LEFT,
  WHOLE_BILL,
} from "./fields";
import { firstRecord, joinRows, withoutSpanning } from "./headingRows";
import { isClosing, isOpening, latestOf, withClosingFirst } from "./periods";
import { asSide, withPartyKind } from "./partyKinds";
import { type Preset, detectPreset, withOverrides } from "./presets";
import { parseDue, withAdvances, withDrCr } from "./sides";
import { withSums } from "./sumColumn";
import { isCode, withItemCells, withPartyCells } from "./toldByCells";
import {
  asCost,
  coreOf,
  inKnownWords,
  isHeadingWord,
  meaningOf,
  isWhatIsLeft,
  measureIn,
  withoutBrackets,
} from "./words";

/** The heading is looked for among so many rows at the top. */
export const HEADING_ROWS = 25;
/** A report may write it over so many rows. */
const ROWS_OF_ONE = 4;

export interface HeaderGuess {
  /** The records start on the row after it: -1 where the first row of the file is one. */
  headerRow: number;
  map: ColumnMap;
  preset?: Preset;
}

/** "FirmName" and "GSTNo" are two words each, but "UoM" and "WhatsApp" are one. */
const WITHIN_WORD = /(?<=[a-z])(?=[A-Z])|(?<=[A-Z])(?=[A-Z](?!s\b)[a-z])/g;
const ALIAS_WORDS = new Set(
  Object.values(IMPORT_FIELDS).flatMap((fields) =>
    fields.flatMap(({ aliases }) => aliases.flatMap((alias) => alias.split(" "))),
  ),
);
const isOneWord = (word: string) => ALIAS_WORDS.has(word.toLowerCase()) || isHeadingWord(word);

/** "CRLIMIT" and "SALERATE" are two words each, if these name a column together. */
function inTwoWords(word: string): string {
  if (!/^[a-z]{5,20}$/.test(word) || isOneWord(word)) return word;
  const cuts = Array.from({ length: word.length - 3 }, (_, at) => `${word.slice(0, at + 2)} ${word.slice(at + 2)}`);
  return cuts.find((words) => ALL_MEANINGS.has(meaningOf(words))) ?? word;
}

/** "Rate/Coil" is a price, whatever a coil is. */
const PRICE_PER = /(?<=\b(?:rate|price|cost) *)\/ *([a-z]+)(?=\W*$)/i;

/** "Name / નામ" says the same in two scripts. */
const SAID_AGAIN = /(?<=^[ -.0-~]+)\/[^a-z/]*[^ -~][^a-z/]*$|^[^a-z/]*[^ -~][^a-z/]*\/(?=[ -.0-~]+$)/i;

/** "Balance (minus = advance)" has balances. */
const EXPLAINED = /\([^()]*=[^()]*\)/g;

/** "M.R.P." and "एम.आर.पी." are one word each. */
const LETTERS = /(?<=\b[a-z]) (?=[a-z]\b)/g;
const LETTERS_OF_INDIA = /(?<=\P{ASCII})\.(?=\P{ASCII})/gu;

/** "Rate + GST" is a price, and no rate of a tax. */
const PLUS_TAX = /\+ *(?=gst|tax)/i;

/**
 * A heading as it is compared: "Tax Rate(%)" is "tax rate", and "कुल बकाया" is "total baki". No word may vanish: an unknown
 * one may change what the others say. "#" stays: a title above would else be its name.
 */
export function normHeader(text: string): string {
  // "In stock?" is answered with yes or no.
  const words = text.endsWith("?")
    ? ""
    : text
        .replace(PRICE_PER, (_, word: string) => (isHeadingWord(word) ? ` ${word}` : ` per ${word}`))
        .replace(SAID_AGAIN, "")
        .replace(EXPLAINED, "")
        .replace(PLUS_TAX, " plus ")
        .replace(LETTERS_OF_INDIA, "")
        .replace(/[a-z]+/gi, (word) => (isOneWord(word) ? word : word.replace(WITHIN_WORD, " ")))
        .toLowerCase()
        .replace(/[^\p{L}\p{M}\p{N}%]+/gu, " ")
        .replace(LETTERS, "")
        .replace(/\P{ASCII}+/gu, inKnownWords);
  return inTwoWords(words.replaceAll("%", " %").replace(/ +/g, " ").trim().replaceAll(" %", "").trim()) || text;
}

const PRICES: readonly FieldKey[] = ["cost", "wholesale", "mrp", "price"];
/** What shops revise, with the former figure beside the new one. */
const REVISED: readonly FieldKey[] = ["gstRate", ...PRICES];

/** The headings of each field as they are compared, the surest first: a "New MRP" counts before the "MRP" so far. */
const MEANINGS = new Map(
  Object.values(IMPORT_FIELDS).flatMap((fields) =>
    fields.map((field) => {
      const newer = REVISED.includes(field.key) ? field.aliases.map((alias) => `new ${alias}`) : [];
      return [field, [...newer, ...field.aliases].map(meaningOf)];
    }),
  ),
);
const WHOLE_BILLS = new Set(WHOLE_BILL.split(", ").map(meaningOf));

const OWN_MEANINGS = new Map(
  IMPORT_KINDS.map(({ value }) => [value, new Set(IMPORT_FIELDS[value].flatMap((field) => MEANINGS.get(field)!))]),
);

const NAME_MEANINGS = new Set(Object.values(IMPORT_FIELDS).flatMap(([name]) => MEANINGS.get(name)!));
const ALL_MEANINGS = new Set([...MEANINGS.values()].flat());

/** Whether a heading is that of a column in some list. */
export const isKnownHeading = (text: string) => ALL_MEANINGS.has(meaningOf(normHeader(text)));

/** Whether a row is surely a heading of some list: the names have one, and so has most of what stands beside them. */
export function isHeading(cells: readonly string[]): boolean {
  const filled = cells.filter(Boolean);
  if (filled.length < 2 || filled.some((text) => /^[^\p{L}]*\p{Nd}/u.test(text))) return false;
  const meanings = filled.map((text) => meaningOf(normHeader(text)));
  const known = meanings.filter((meaning) => ALL_MEANINGS.has(meaning));
  return known.length > 1 && 2 * known.length > filled.length && meanings.some((meaning) => NAME_MEANINGS.has(meaning));
}

/** Whether what a heading names can have changed since: the whole bill, or what the year began with. */
export function mayHaveChanged(heading: string, kind: ImportKind): boolean {
  const name = normHeader(heading);
  // One program means today's balance by it.
  if (name === "op bal") return false;
  // An open bill is one that is not paid.
  if (kind === "bills" && isWhatIsLeft(name)) return false;
  if (kind === "bills" && [meaningOf(name), coreOf(name, kind)].some((meaning) => WHOLE_BILLS.has(meaning)))
    return true;
  return isOpening(name) || /\b(?:old|previous)\b/.test(name);
}

/** The headings in the words of `IMPORT_FIELDS`, empty for a column that another one stands in for. */
function headingsIn(cells: readonly string[], kind: ImportKind): string[] {
  const names = cells.map(normHeader);
  const side = asSide(kind);
  return withClosingFirst(side ? withDrCr(names, side) : names, kind);
}

/** Gives each field its column: first the headings that say just that, then those with words that change nothing. */
export function matchColumns(cells: readonly string[], kind: ImportKind): ColumnMap {
  const headings = headingsIn(cells, kind);
  const free = new Set(headings.keys());
  const map: ColumnMap = {};
  let isWholeBill = false;
  // Only the program whose preset reads it surely means the udhar by "Op. Bal.".
  const known = headings.map((heading) => (heading === "op bal" ? "" : heading));
  const meanings = known.map(meaningOf);
  const own = OWN_MEANINGS.get(kind)!;
  const isLeft = (heading: string) => kind !== "items" && !own.has(meaningOf(heading)) && isWhatIsLeft(heading);
  const whole = known.map((heading) => meaningOf(isLeft(heading) ? WHAT_IS_LEFT : heading));
  const cores = known.map((heading) => coreOf(heading, kind));
  // Phones are called by their models, but spare parts only fit them.
  const others = cores.map((core) => (core === "model" ? "name" : asCost(core)));
  for (const names of [whole, cores, others]) {
    const columnsCalled = groupBy([...names.keys()], (column) => names[column]);
    for (const field of IMPORT_FIELDS[kind])
      for (const meaning of MEANINGS.get(field)!) {
        const fitting = columnsCalled.get(meaning)?.filter((column) => free.has(column)) ?? [];
        if (map[field.key] !== undefined || fitting.length === 0) continue;
        const latest = latestOf(fitting.map((column) => headings[column]));
        // "Rate/Pc" beside "Rate/Case" is that of what is counted in pieces.
        const isPrice = field.key === "price" || field.key === "cost";
        const units = fitting.map((column) => isPrice && measureIn(cells[column]));
        const ofUnit = units.every(Boolean) ? fitting[units.indexOf("pcs")] : undefined;
        // Of a "Rate incl GST" and a "Rate excl GST", only the user knows which is his.
        const isOpen = latest.size === 0 && new Set(fitting.map((column) => meanings[column])).size > 1;
        if (isOpen && ofUnit === undefined) continue;
        const column = fitting.find((at) => latest.has(headings[at])) ?? ofUnit ?? fitting[0];
        map[field.key] = column;
        free.delete(column);
        // "Udhar" and "Jama" are what was given and what came back, unless they make a total.
        const isGiven = /\budhar\b/.test(meaning) && meanings.some((one) => /\bjama\b/.test(one));
        if (field.key === "amount")
          isWholeBill = WHOLE_BILLS.has(meaning) || (isGiven && !meanings.some((one) => WHOLE_BILLS.has(one)));
      }
  }
  const headingOf = (key: FieldKey) => headings[map[key] ?? -1] ?? "";
  // The value of another day says nothing about the price of this stock.
  const isOther = isOpening(headingOf("stock")) ? isClosing(headingOf("value")) : isOpening(headingOf("value"));
  if (isOther) delete map.value;
  if (!isWholeBill) delete map.paid;
  if (headingOf("name") !== "first name") {
    delete map.middleName;
    delete map.lastName;
  }
  // Beside a closing balance, debit and credit are what moved it, unless they are those of the close.
  if (isClosing(headingOf("debit") || headingOf("credit"))) delete map.balance;
  else if (isClosing(headingOf("balance"))) {
    delete map.debit;
    delete map.credit;
  }
  return map;
}

/** Finds what is clear without what the headings have in brackets, where no other column is called so. */
function withBracketed(map: ColumnMap, cells: readonly string[], names: readonly string[]): ColumnMap {
  const all = cells.map((text) => meaningOf(normHeader(text.replace(/[([].*/, ""))));
  const told = cells.map(
    (text) => /[([]/.test(text) && asCost(coreOf(normHeader(withoutBrackets(text) ?? ""), "items")),
  );
  const isFree = (column: number) =>
    !Object.values(map).includes(column) &&
    normHeader(cells[column]) === names[column] &&
    all.indexOf(all[column]) === all.lastIndexOf(all[column]);
  const found = IMPORT_FIELDS.items.flatMap((field) => {
    if (map[field.key] !== undefined) return [];
    const columns = MEANINGS.get(field)!.map((meaning) => told.findIndex((one, at) => one === meaning && isFree(at)));
    return columns.filter((column) => column >= 0).map((column) => [field.key, column]);
  });
  return { ...Object.fromEntries(found.toReversed()), ...map };
}

/** A title that says what the amounts below it are. */
const DUES = /\b(?:debtors|creditors|(?:receivable|payable|outstanding|due|udhar|baki)s?)\b/i;

/** "Due" above dates is the day on which it is due. A single date below names may be that of the print. */
function holdsDates(rows: Grid, column: number): boolean {
  const hasFigure = (cells: readonly string[]) => /\p{Nd}/u.test(cells[column] ?? "");
  if (rows.some((cells) => hasFigure(cells) && !parseDate(cells[column]))) return false;
  return 2 * rows.filter(hasFigure).length > rows.filter((cells) => cells[column]).length;
}

/** The titles above a heading. */
export const aboveHeading = (grid: Grid, headerRow: number): Grid => grid.slice(0, Math.max(0, headerRow));

/** Few contacts have a company: where another column has far more names, those are read. */
function withFullNames(cells: readonly string[], rows: Grid, kind: ImportKind): readonly string[] {
  const { name } = asSide(kind) ? matchColumns(cells, kind) : {};
  if (name === undefined) return cells;
  const others = cells.with(name, "");
  const other = matchColumns(others, kind).name ?? -1;
  const filledIn = (column: number) => rows.filter((row) => row[column] && !isCode(row[column])).length;
  // What else stands in more rows may be what each has bought.
  const isName = /\bname\b/.test(normHeader(cells[other] ?? ""));
  return isName && filledIn(other) > 2 * filledIn(name) ? withFullNames(others, rows, kind) : cells;
}

/** The columns of a sheet whose heading is known. */
export function headerAt(
  grid: Grid,
  headerRow: number,
  kind: ImportKind,
  headingCells: readonly string[] = grid[headerRow] ?? [],
): HeaderGuess {
  const rows = grid.slice(firstRecord(grid, headerRow));
  const mayHoldDates = (text: string) => text && !/\bdate\b/i.test(text);
  // A program exports a heading for all that it could hold: an empty "Description" must not hide the "Name" beside it.
  const mayBeEmpty = kind === "items" && rows.some((row) => row.some(Boolean));
  const dated = headingCells.map((text, column) => {
    if (mayBeEmpty && !rows.some((row) => row[column])) return "";
    // Who is billed has to pay, but some write his address there.
    if (normHeader(text) === "bill to" && rows.some((row) => /[\p{Nd},]/u.test(row[column] ?? ""))) return "";
    return mayHoldDates(text) && holdsDates(rows, column) ? `date ${text}` : text;
  });
  const cells = withFullNames(dated, rows, kind);
  const names = cells.map(normHeader);
  const preset = detectPreset(names);
  const headings = headingsIn(cells, kind);
  const named = withSums(withOverrides(matchColumns(cells, kind), headings, kind, preset), names, rows, kind);
  const map =
    kind === "items"
      ? withCosts(withBracketed(withItemCells(named, names, rows), grid[headerRow] ?? [], names), names, rows)
      : withPartyKind(withPartyCells(named, names, rows, kind), names, rows);
  const { stock } = map;
  // "5,000 Dr" is money.
  if (stock !== undefined && rows.some((row) => /\d *[cd]r\.?$/i.test(row[stock] ?? ""))) delete map.stock;
  const hasDues = (map.balance ?? map.debit ?? map.credit) !== undefined;
  const balance =
    asSide(kind) && !hasDues ? headings.findIndex((heading) => /^(?:(?:amount|amt)\b|rs$)/.test(heading)) : -1;
  const sided = withSide(balance < 0 ? map : { ...map, balance }, names, rows);
  // An amount alone may be what a party bought. One with a side next to it, or below such a title, is what it owes.
  const areDues =
    Math.abs((sided.side ?? NaN) - balance) === 1 ||
    aboveHeading(grid, headerRow).some((row) => row.some((text) => DUES.test(text)));
  return { headerRow, preset, map: balance >= 0 && !areDues ? map : withAdvances(sided, names, rows, kind) };
}

/** "Credit" below such a heading is no side, but "To pay" is. */
const HOW_PAID = /\b(?:pay|payment|mode|terms|(?:bill|invoice|sales?) type)\b/;

/** Finds the column that says "Dr" or "Cr" for what is owed, whatever its heading: the nearest that holds nothing else. */
export function withSide(map: ColumnMap, names: readonly string[], rows: Grid): ColumnMap {
  const owed = map.balance ?? map.amount;
  if (owed === undefined) return map;
  const nearest = (columns: readonly number[]) =>
    columns.toSorted((a, b) => Math.abs(a - owed) - Math.abs(b - owed) || b - a);
  // The opening balance may have a "Dr / Cr" of its own.
  if (map.side !== undefined) {
    const called = names[map.side];
    return called ? { ...map, side: nearest([...names.keys()].filter((column) => names[column] === called))[0] } : map;
  }
  const used = new Set(Object.values(map));
  const owing = rows.filter((cells) => parseDue(cells[owed] ?? "").n);
  const holdsSides = (column: number) => {
    const words = new Set(owing.map((cells) => cells[column]).filter((word) => word && word !== "INR"));
    if (HOW_PAID.test(names[column] ?? "") && /\b(?:credit|debit)\b/i.test([...words].join(" "))) return false;
    const sides = new Set([...words].map((word) => parseDue("1", word).n));
    // Where most rows say who owes, so do the others, in words that nobody here knows: their dues are left out.
    const saysWho = (word = "") => {
      const { n = 0, side } = parseDue("1", word);
      return !/^(?:credit|debit|jama)$/i.test(word) && (n < 0 || side !== undefined);
    };
    const areMostlySides = 2 * owing.filter((cells) => saysWho(cells[column])).length > owing.length;
    // Further off, "Credit" in every row may be how they pay.
    return (areMostlySides || !sides.has(undefined)) && sides.size > (Math.abs(column - owed) === 1 ? 0 : 1);
  };
  const widest = owing.reduce<string[]>((wide, cells) => (cells.length > wide.length ? cells : wide), []);
  const columns = [...widest.keys()].filter((column) => !used.has(column));
  const side = nearest(columns).find(holdsSides);
  return side === undefined ? map : { ...map, side };
}

/** Finds the heading below the titles of a report, also one that is written over several rows. */
export function detectHeader(grid: Grid, kind: ImportKind): HeaderGuess {
  const known = OWN_MEANINGS.get(kind)!;
  const isKnown = (heading: string) => known.has(meaningOf(heading));
  let best = { row: 0, cells: [] as string[], score: -1 };
  const consider = (row: number, cells: string[], isSurer = false) => {
    const map = matchColumns(cells, kind);
    const score = Object.keys(map).length + (IMPORT_FIELDS[kind][0].key in map ? 2 : 0);
    if (score > best.score || (isSurer && score === best.score)) best = { row, cells, score };
  };
  const lines = grid.slice(0, HEADING_ROWS + 1).map((cells) => cells.map(normHeader));
  // Each page of a printed report begins with its heading.
  const texts = lines.map((cells) => cells.filter(Boolean).join("|"));
  const again = texts.findIndex((text, row) => text.includes("|") && texts.indexOf(text) < row);
  const top = again < 0 ? lines : lines.slice(0, again);
  for (const [row, cells] of top.slice(0, HEADING_ROWS).entries()) {
    consider(row, withoutSpanning(cells, top[row + 1]));
    let heads = cells;
    for (const [below, lower] of top.slice(row + 1, row + ROWS_OF_ONE).entries()) {
      // What stands above an empty row is a title, or the sum of the list.
      if (!lower.some(Boolean)) break;
      heads = joinRows(heads, lower, isKnown);
      // "Opening" and "Closing" below "Stock" name no more columns than "Stock" alone, but other ones.
      const isJoined = lower.some(Boolean) && lower.every((name, column) => !name || heads[column] !== name);
      consider(row + 1 + below, withoutSpanning(heads, top[row + 2 + below]), isJoined && best.row === row + below);
    }
  }
  const holdsFigures = (row: number) =>
    grid[row]?.some((text) => parseNum(text).n !== undefined && !parseNum(text).unit);
  const filledIn = (row: number) => grid[row]?.filter(Boolean).length ?? 0;
  // Without a word for names, "Udhar" alone is a title, and "Sri, 500, Dr" a record.
  if (best.score > 2 || (best.score > 0 && filledIn(best.row) > 1 && !holdsFigures(best.row)))
    return headerAt(grid, best.row, kind, best.cells);
  // Where no heading is known, the first row of several cells may be one: the user can say what its columns are.
  const first = top.findIndex((_, row) => filledIn(row) > 1);
  return holdsFigures(first) ? headerAt(grid, first - 1, kind, []) : headerAt(grid, Math.max(0, first), kind);
}
