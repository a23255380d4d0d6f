import type { Grid } from "@/documents/sheets/grid";
import { parseDate, parseNum } from "@/documents/sheets/values";
import { isInFigures } from "@/documents/sheets/dateOrder";

/** Where each thing stands in a line of a statement; −1 when the bank leaves it out. */
export interface StatementColumns {
  date: number;
  text: number;
  /** The cheque or reference number. */
  ref: number;
  /** Money out and money in each have a column, or share the one of the amount. */
  withdrawal: number;
  deposit: number;
  amount: number;
  /** Holds nothing but "DR" or "CR", or other words for them, for the amount. */
  side: number;
}

/** Banks put the name and address of the account above the heading. */
export const LINES_WITH_HEADING = 40;

const TEXT = /nar+at|descr|partic|remark|detail/;
const OUT = /\b(?:withdraw\w*|debit(?:s|ed)?|dr|paid(?! (?:to|by|in)\b)|payments|money out)\b/;
const IN = /\b(?:deposit(?:s|ed)?|credit(?:s|ed)?|cr|received(?! (?:from|by)\b)|paid in|receipts|money in)\b/;
const AMOUNT = /\b(?:amount|amt)\b/;
const BALANCE = /\bbal(?:ance)?\b/;
const DAY = /\b(?:date?|dt)\b/;
/** "Debit account no." */
const NO_MONEY = /\b(?:no|number|count|code|limit|name)\b|\b(?:account|a c)$/;
/** What the account held before a line moves too, but the other way round. */
const BEFORE = /\b(?:op|opening|previous)\b/;

/** The words of a status that stand for a payment which moved no money. */
const NOT_MOVED = /^(?:fail|unsuccess|pending|in pro(?:cess|gress)|processing|reject|declin|cancel|revert|expired)/i;

const HINDI_AND_MARATHI = new Map(
  Object.entries({
    दिनांक: "date",
    तारीख: "date",
    तिथि: "date",
    चेक: "cheque",
    नामे: "debit",
    नावे: "debit",
    निकासी: "withdrawal",
    आहरण: "withdrawal",
    जमा: "credit",
    राशि: "amount",
    शेष: "balance",
    शिल्लक: "balance",
  }),
);

/** The words beside an amount that may tell its side. A "-" alone stands for nothing. */
const SIDE_WORD =
  /^(?:(?:[a-z]+\W+)?[cd]r|[cdw+-]|debit(?:ed)?|credit(?:ed)?|paid|received|withdraw(?:al|n)|wdl|deposit(?:ed)?|dep|sent|(?:money )?(?:in|out))\W*$/i;

/** What stands under one heading. */
export interface StatementTable {
  /** The words of the heading. */
  names: string[];
  /** How many rows stand above the heading. */
  above: number;
  columns: StatementColumns;
  /** The columns that may tell what the account held after a line. */
  balances: number[];
  /** All rows, also those that are no transactions. */
  rows: Grid;
}

/** The tables of a statement. Each account of a file, and each of its pages, may have a heading and columns of its own. */
export function findTables(lines: Grid): StatementTable[] {
  const headings: { names: string[]; above: number; below: number }[] = [];
  const names: string[][] = [];
  const namesAt = (at: number) => (names[at] ??= namesIn(lines[at] ?? []));
  for (let at = 0; at < lines.length && (headings.length > 0 || at < LINES_WITH_HEADING); at++) {
    const upper = namesAt(at);
    if (upper.length === 0) continue;
    const lower = namesAt(at + 1);
    const both = Array.from({ length: Math.max(upper.length, lower.length) }, (_, column) =>
      `${upper[column] ?? ""} ${lower[column] ?? ""}`.trim(),
    );
    const isOverTwoLines = lower.length > 0 && fullness(both) > Math.max(fullness(upper), fullness(lower));
    const heading = isOverTwoLines ? both : upper;
    if (fullness(heading) === 0) continue;
    const above = at;
    if (isOverTwoLines) at++;
    if (heading.join() !== headings.at(-1)?.names.join()) headings.push({ names: heading, above, below: at + 1 });
  }
  return headings.map(({ names, above, below }, place) => ({
    names,
    above,
    ...tableUnder(names, lines.slice(below, headings[place + 1]?.below)),
  }));
}

function tableUnder(names: string[], lines: Grid): Omit<StatementTable, "names" | "above"> {
  const { date } = columnsOf(names)!;
  const days = lines.map((cells) => parseDate(cells[date] ?? ""));
  const dated = lines.filter((_, at) => days[at]);
  // Each line may end with a comma that the heading does not have.
  const width = names.length + (dated.every((cells) => cells.length > names.length && !cells.at(-1)) ? 1 : 0);
  const rows = lines.map((cells) => (cells.length > width ? withWholeAmounts(cells) : cells));
  const whole = rows.filter((cells, at) => cells.length <= width && days[at]);
  const columns = columnsOf(names, whole) ?? columnsOf(names)!;
  const status = names.findIndex((name) => /\b(?:status|state)$/.test(name));
  return {
    columns,
    balances: [...names.keys()].filter(
      (at) => BALANCE.test(names[at]) && !DAY.test(names[at]) && !BEFORE.test(names[at]),
    ),
    rows: rows
      .map((cells) => (columns.text < 0 ? cells : withWholeText(cells, cells.length - width, columns.text)))
      .filter((cells) => !NOT_MOVED.test(cells[status] ?? "")),
  };
}

const REFERENCE = /chq|cheque|instr|\b(?:ref|reference|utr|id)\b/;

/** Whether two columns whose names say nothing share the money of all lines: then what is called an amount is another one. */
export function hasUnnamedSides({ names, columns, balances, rows }: StatementTable): boolean {
  const lines = rows.filter((cells) => parseDate(cells[columns.date] ?? ""));
  const known = new Set([...Object.values(columns), ...balances]);
  const places = [...names.keys()].filter(
    (at) => !known.has(at) && ![NO_MONEY, REFERENCE].some((words) => words.test(names[at])),
  );
  const filled = places
    .map((at) => lines.map((cells) => Boolean(parseNum(cells[at] ?? "").n)))
    .filter((all) => all.includes(true));
  return filled.some((one) => filled.some((other) => one.every((isFilled, at) => isFilled !== other[at])));
}

/** Whether one cell holds a whole heading, which another delimiter divides. */
const isWholeHeading = (cell: string) => DAY.test(cell.toLowerCase()) && /([\t,;|]).*\1/.test(cell);

/** The words of a line that may be a heading; none of one with a date or a figure. */
function namesIn(cells: readonly string[]): string[] {
  const isNoName = (cell: string) =>
    parseDate(cell) || isInFigures(cell) || parseNum(cell).n !== undefined || isWholeHeading(cell);
  if (cells.some(isNoName)) return [];
  return cells.map((name) =>
    name
      .replace(/[\p{L}\p{M}]+/gu, (word) => HINDI_AND_MARATHI.get(word) ?? word)
      .toLowerCase()
      .replace(/[^a-z]+/g, " ")
      .trim(),
  );
}

/** How many of the columns a heading names; 0 when it is none. */
const fullness = (names: readonly string[]) =>
  Object.values(columnsOf(names) ?? {}).filter((column) => column >= 0).length;

/** The columns of a heading by their names, and where these leave it open, by what the lines below hold. */
function columnsOf(names: readonly string[], lines: Grid = []): StatementColumns | undefined {
  const first = (...wanted: RegExp[]) =>
    wanted.map((words) => names.findIndex((name) => words.test(name))).find((column) => column >= 0) ?? -1;
  const date = first(
    /^(?:(?:txn|trn|trans?|transaction)\b.*\b)?(?:date|dt)$/,
    /^(?!val(?:ue)?\b).*\bdate\b/,
    /\bdate\b/,
  );
  if (date < 0) return undefined;

  const isFilled = (column: number) => lines.some((cells) => cells[column]);
  const holdsOnly = (column: number, isMeant: (cell: string) => boolean) =>
    isFilled(column) && lines.every((cells) => !cells[column] || isMeant(cells[column]));
  const holdsWords = (column: number) =>
    holdsOnly(column, (cell) => parseNum(cell).n === undefined && !/^[\d#]/.test(cell));
  const moneyColumn = (isMeant: (name: string) => boolean) =>
    names.findIndex(
      (name, at) => isMeant(name) && ![BALANCE, DAY, NO_MONEY].some((words) => words.test(name)) && !holdsWords(at),
    );
  const withdrawal = moneyColumn((name) => OUT.test(name) && !IN.test(name));
  const deposit = moneyColumn((name) => IN.test(name) && !OUT.test(name));
  const amount = moneyColumn((name) => AMOUNT.test(name) || (OUT.test(name) && IN.test(name)));
  if (Math.max(withdrawal, deposit, amount) < 0) return undefined;

  const ref = first(/^(?!.*\b(?:date?|dt)\b).*(?:chq|cheque|instr)/, /\b(?:ref|reference|utr)\b/);
  const sides = [...names.keys()].filter(
    (column) => holdsOnly(column, (cell) => SIDE_WORD.test(cell)) && !holdsOnly(column, (cell) => cell === "-"),
  );
  // The balance may have a side too, behind it.
  const isOfBalance = (at: number) => Number(BALANCE.test(names[at - 1]));
  const [nearest = -1] = sides.sort(
    (a, b) => isOfBalance(a) - isOfBalance(b) || Math.abs(a - amount) - Math.abs(b - amount),
  );
  const side = Math.max(withdrawal, deposit) < 0 ? nearest : -1;

  // Some banks leave a column of that name for notes of one's own.
  const holdsText = (at: number) => lines.filter((cells) => cells[at]).length * 2 >= lines.length;
  const named = [...names.keys()].filter((at) => TEXT.test(names[at]) && at !== ref && holdsText(at));
  const isOpen = (at: number) => ![date, withdrawal, deposit, amount, side].includes(at) && !DAY.test(names[at]);
  const isBeforeMoney = (at: number) => at < Math.max(withdrawal, deposit, amount);
  const ofBank = named.filter(isBeforeMoney);
  const texts = ofBank.length > 0 ? ofBank : [...names.keys()].filter(isOpen);
  const mayBeOwn = (at: number) => !isBeforeMoney(at) || names[at].includes("remark");
  const text = wordiest(lines, texts, mayBeOwn) ?? named[0] ?? -1;
  return { date, text, ref: ref === text ? -1 : ref, withdrawal, deposit, amount, side };
}

const ENOUGH_TO_COMPARE = 1000;
/** Codes such as "SBIN0001234" are no words. */
const WORDS = /(?<![\p{L}\p{M}\d])[\p{L}\p{M}]{2,}(?![\p{L}\p{M}\d])/gu;

/**
 * Of some columns, the one whose words differ most from line to line: banks call the narration what they like. The owner's
 * notes may differ as much.
 */
function wordiest(lines: Grid, columns: number[], mayBeOwn: (column: number) => boolean): number | undefined {
  const compared = lines.slice(0, ENOUGH_TO_COMPARE);
  const [best] = columns
    .map((column) => {
      const texts = compared.map((cells) => cells[column]?.match(WORDS) ?? []);
      const weight = mayBeOwn(column) ? 1 : 2;
      return { column, texts: weight * new Set(texts.map(String)).size, words: new Set(texts.flat()).size };
    })
    .filter(({ words }) => words > 0)
    .sort((a, b) => b.texts - a.texts || b.words - a.words);
  return best?.column;
}

/** A "1,25,000.00" in three cells. */
const CUT_AMOUNT = /(?<![^\n])\d{1,3}(?:\n\d\d)*\n\d{3}\.\d\d(?![^\n])/g;

/** Some banks write no quotes around what has commas, amounts or narrations, which moves all that follows. */
const withWholeAmounts = (cells: string[]) =>
  cells
    .join("\n")
    .replace(CUT_AMOUNT, (amount) => amount.replaceAll("\n", ""))
    .split("\n");

const withWholeText = (cells: string[], extra: number, text: number) =>
  extra > 0 ? cells.toSpliced(text, extra + 1, cells.slice(text, text + extra + 1).join(", ")) : cells;
