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

/** The columns of a statement, and its transactions: the lines with a date below the fullest heading. */
export function findTable(lines: Grid): { columns: StatementColumns; rows: Grid } | undefined {
  const filled = (columns: StatementColumns) => Object.values(columns).filter((column) => column >= 0).length;
  return lines
    .slice(0, LINES_WITH_HEADING)
    .flatMap((heading, at) => tableUnder(heading, lines.slice(at + 1)) ?? [])
    .reduce<ReturnType<typeof findTable>>(
      (best, table) => (best && filled(best.columns) >= filled(table.columns) ? best : table),
      undefined,
    );
}

function tableUnder(heading: readonly string[], below: Grid): ReturnType<typeof findTable> {
  const names = heading.map((name) =>
    name
      .toLowerCase()
      .replace(/[^a-z]+/g, " ")
      .trim(),
  );
  const first = (...wanted: RegExp[]) =>
    wanted.map((words) => names.findIndex((name) => words.test(name))).find((column) => column >= 0) ?? -1;
  const date = first(/^(?:txn|trn|trans?|transaction)\b.*\b(?:date|dt)$|^date$/, /^(?!value).*\bdate\b/, /\bdate\b/);
  if (date < 0) return undefined;

  const rows = below.filter((cells) => parseDate(cells[date] ?? ""));
  const sides = [...names.keys()].filter((column) => holdsSides(rows, column));
  const moneyColumn = (isMeant: (name: string) => boolean) =>
    names.findIndex((name, at) => isMeant(name) && !BALANCE.test(name) && !DAY.test(name) && !sides.includes(at));
  const withdrawal = moneyColumn((name) => OUT.test(name) && !IN.test(name));
  const deposit = moneyColumn((name) => IN.test(name) && !OUT.test(name));
  const amount = moneyColumn((name) => AMOUNT.test(name) || (OUT.test(name) && IN.test(name)));
  if (Math.max(withdrawal, deposit, amount) < 0) return undefined;

  const ref = first(/chq|cheque/, /\b(?:ref|reference|instrument|utr)\b/);
  const text = names.findIndex((name, at) => TEXT.test(name) && at !== ref);
  // The balance may have a side too, further off.
  const [side = -1] = sides.sort((a, b) => Math.abs(a - amount) - Math.abs(b - amount));
  return { columns: { date, text, ref, withdrawal, deposit, amount, side }, rows: withWholeCells(rows, names, text) };
}

/** A "1,25,000.00" in three cells. */
const CUT_AMOUNT = /(?<![^\n])\d{1,3}(?:\n\d\d)*\n\d{3}\.\d\d(?![^\n])/g;

/** Some banks write no quotes around what has commas, amounts or narrations, which moves all that follows. */
function withWholeCells(rows: Grid, names: string[], text: number): Grid {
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
