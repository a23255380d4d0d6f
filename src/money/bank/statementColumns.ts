import type { Grid } from "@/documents/sheets/grid";
import { holdsSides, parseDate } from "@/documents/sheets/values";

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
  /** Holds nothing but "DR" or "CR", for the amount. */
  side: number;
}

/** Banks put the name and address of the account above the heading. */
export const LINES_WITH_HEADING = 40;

const TEXT = /nar+at|descr|partic|remark|detail/;
const OUT = /\b(?:withdraw\w*|debits?|dr)\b/;
const IN = /\b(?:deposits?|credits?|cr)\b/;
const AMOUNT = /\b(?:amount|amt)\b/;
const BALANCE = /\bbal(?:ance)?\b/;
const DAY = /\b(?:date?|dt)\b/;

/** The transactions under one heading: the lines with a date. */
interface Table {
  columns: StatementColumns;
  rows: Grid;
}

/** The tables of a statement. Each account of a file, and each of its pages, may have a heading and columns of its own. */
export function findTables(lines: Grid): Table[] {
  const headings: { names: string[]; below: number }[] = [];
  for (let at = 0; at < lines.length && (headings.length > 0 || at < LINES_WITH_HEADING); at++) {
    const [upper, lower] = [lines[at], lines[at + 1] ?? []].map(namesIn);
    const both = Array.from({ length: Math.max(upper.length, lower.length) }, (_, column) =>
      `${upper[column] ?? ""} ${lower[column] ?? ""}`.trim(),
    );
    const isOverTwoLines =
      lower.length > 0 && upper.length > 0 && fullness(both) > Math.max(fullness(upper), fullness(lower));
    const names = isOverTwoLines ? both : upper;
    if (fullness(names) === 0) continue;
    if (isOverTwoLines) at++;
    if (names.join() !== headings.at(-1)?.names.join()) headings.push({ names, below: at + 1 });
  }
  return headings.map(({ names, below }, place) => {
    const dated = columnsOf(names)!.date;
    const rows = lines.slice(below, headings[place + 1]?.below).filter((cells) => parseDate(cells[dated] ?? ""));
    const columns = columnsOf(names, rows)!;
    return { columns, rows: withWholeCells(rows, names, columns.text) };
  });
}

/** The words of a line that may be a heading; none of one with a date. */
const namesIn = (cells: readonly string[]) =>
  cells.some((cell) => parseDate(cell))
    ? []
    : cells.map((name) =>
        name
          .toLowerCase()
          .replace(/[^a-z]+/g, " ")
          .trim(),
      );

/** How many of the columns a heading names; 0 when it is none. */
const fullness = (names: readonly string[]) =>
  Object.values(columnsOf(names) ?? {}).filter((column) => column >= 0).length;

function columnsOf(names: readonly string[], rows: Grid = []): StatementColumns | undefined {
  const first = (...wanted: RegExp[]) =>
    wanted.map((words) => names.findIndex((name) => words.test(name))).find((column) => column >= 0) ?? -1;
  const date = first(/^(?:txn|trn|trans?|transaction)\b.*\b(?:date|dt)$|^date$/, /^(?!value).*\bdate\b/, /\bdate\b/);
  if (date < 0) return undefined;

  const sides = [...names.keys()].filter((column) => holdsSides(rows, column));
  const moneyColumn = (isMeant: (name: string) => boolean) =>
    names.findIndex((name, at) => isMeant(name) && !BALANCE.test(name) && !DAY.test(name) && !sides.includes(at));
  const withdrawal = moneyColumn((name) => OUT.test(name) && !IN.test(name));
  const deposit = moneyColumn((name) => IN.test(name) && !OUT.test(name));
  const amount = moneyColumn((name) => AMOUNT.test(name) || (OUT.test(name) && IN.test(name)));
  if (Math.max(withdrawal, deposit, amount) < 0) return undefined;

  const ref = first(/^(?!.*\b(?:date?|dt)\b).*(?:chq|cheque)/, /\b(?:ref|reference|instrument|utr)\b/);
  const text = names.findIndex((name, at) => TEXT.test(name) && at !== ref);
  // The balance may have a side too, further off.
  const [side = -1] = sides.sort((a, b) => Math.abs(a - amount) - Math.abs(b - amount));
  return { date, text, ref, withdrawal, deposit, amount, side };
}

/** A "1,25,000.00" in three cells. */
const CUT_AMOUNT = /(?<![^\n])\d{1,3}(?:\n\d\d)*\n\d{3}\.\d\d(?![^\n])/g;

/** Some banks write no quotes around what has commas, amounts or narrations, which moves all that follows. */
function withWholeCells(rows: Grid, names: readonly string[], text: number): Grid {
  const isLong = ({ length }: string[]) => length > names.length;
  // Each line may end with a comma that the heading does not have.
  const width = names.length + (rows.every((cells) => isLong(cells) && !cells.at(-1)) ? 1 : 0);
  return rows.map((cells) => {
    if (cells.length <= width) return cells;
    const whole = cells
      .join("\n")
      .replace(CUT_AMOUNT, (amount) => amount.replaceAll("\n", ""))
      .split("\n");
    const extra = whole.length - width;
    return extra > 0 && text >= 0
      ? whole.toSpliced(text, extra + 1, whole.slice(text, text + extra + 1).join(", "))
      : whole;
  });
}
