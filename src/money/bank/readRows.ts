import { todayISO } from "@/base/dates";
import { roundPaise } from "@/base/money";
import type { Cells } from "@/documents/sheets/grid";
import { type Figure, parseDate, parseNum, sideOf, withDayFirst } from "@/documents/sheets/values";
import { type Columns, IN, OUT, type Table } from "./headings";

/** A row below the heading of a statement. */
export interface StatementRow {
  /** Where the bank writes each day once, that of a row above. */
  date: string;
  /** Whether it has a date of its own. Others are transactions only where the balance says so. */
  isDated: boolean;
  text: string;
  ref: string;
  /** Money in is positive, money out negative; 0 when there is none. */
  amount: number;
  /** What the account held after it. */
  balance?: number;
}

/** What stands in a table. */
export interface Reading {
  rows: StatementRow[];
  /** Whether the file says what came in and what went out. */
  isSided: boolean;
  /** Whether it says of a balance that it is owed, or that it is not. */
  hasSignedBalance: boolean;
}

/** Reads the rows that hold money as they stand. */
export function readRows({ names, columns, rows }: Table): Reading {
  const all = rows.map((cells) => withWholeCells(cells, names.length, columns.text[0] ?? -1));
  const dates = datesIn(all.map((cells) => cells[columns.date] ?? ""));
  const isDated = (cells: Cells) => dates.has(cells[columns.date]);
  const { amountIn, isSided } = amountReader(all.filter(isDated), columns);
  let hasSignedBalance = false;
  let date = "";
  const read = all.flatMap((cells): StatementRow[] => {
    // Sums and footers have a word there.
    if (!isDated(cells) && cells[columns.date] && date) return [];
    date = dates.get(cells[columns.date]) ?? date;
    const amount = roundPaise(amountIn(cells));
    const { n: balance, side } = balanceIn(cells, columns);
    if (!amount && balance === undefined) return [];
    hasSignedBalance ||= side !== undefined || Number(balance) < 0;
    const ref = /\d/.test(cells[columns.ref]) ? cells[columns.ref] : "";
    return [{ date, isDated: isDated(cells), text: textIn(cells, columns), ref, amount, balance }];
  });
  return { rows: read, isSided, hasSignedBalance };
}

/** A "1,25,000.00" in three cells. */
const CUT_AMOUNT = /(?<![^\n])\d{1,3}(?:\n\d\d)*\n\d{3}\.\d\d(?![^\n])/g;

/** Some banks write no quotes around what has commas, amounts or narrations, which moves all that follows. */
function withWholeCells(cells: string[], width: number, text: number): string[] {
  if (cells.length <= width) return cells;
  const whole = cells
    .join("\n")
    .replace(CUT_AMOUNT, (amount) => amount.replaceAll("\n", ""))
    .split("\n");
  const extra = whole.findLastIndex(Boolean) + 1 - width;
  return text < 0 || extra <= 0
    ? whole
    : whole.toSpliced(text, extra + 1, whole.slice(text, text + extra + 1).join(", "));
}

/** The dates in a column. Where its days may as well be its months, the order whose dates lie closer together is right. */
function datesIn(cells: Cells): ReadonlyMap<string, string> {
  const today = todayISO();
  const ways = [String, withDayFirst].map((order) => {
    const dates = new Map(Array.from(new Set(cells), (cell) => [cell, parseDate(order(cell)) ?? ""] as const));
    for (const [cell, date] of dates) if (!date) dates.delete(cell);
    // No bank knows of tomorrow.
    const past = [...dates.values()].filter((date) => date <= today).sort();
    return { dates, count: past.length, days: Date.parse(past.at(-1) ?? today) - Date.parse(past[0] ?? today) };
  });
  return ways.sort((a, b) => b.count - a.count || a.days - b.days)[0].dates;
}

/** The narration. Where no heading names it, it is whatever else the row says. */
function textIn(cells: Cells, { text, date, withdrawal, deposit, amount, balance, side }: Columns): string {
  const named = text.map((at) => cells[at]).filter(Boolean);
  if (named.length > 0) return named.join(" ");
  const known = [date, withdrawal, deposit, amount, balance, side];
  const isWord = (cell: string, at: number) => !known.includes(at) && /\p{L}/u.test(cell) && !parseDate(cell);
  return cells.filter(isWord).join(" ");
}

/** What the account held. An overdrawn one is negative, or stands on the debit side, in the cell or beside it. */
function balanceIn(cells: Cells, { balance }: Columns): Figure {
  const { n, side = sideOf(cells[balance + 1]) } = parseNum(cells[balance] ?? "");
  return n === undefined || !side ? { n } : { n: side === "debit" ? -Math.abs(n) : Math.abs(n), side };
}

/** An amount of money. "2.50 L" is no 2.50: a letter behind it makes it larger. */
function moneyIn(cell = ""): Figure {
  const figure = cell ? parseNum(cell) : {};
  return figure.unit ? {} : figure;
}

/** 1 for a word that stands for money in, −1 for money out. */
const wayOf = (word = "") =>
  IN.test(word) || /^c\W*$/i.test(word) ? 1 : OUT.test(word) || /^d\W*$/i.test(word) ? -1 : 0;

/** Tells what a row adds to the account, after a look at all lines. */
function amountReader(lines: readonly Cells[], { withdrawal, deposit, amount, side }: Columns) {
  if (withdrawal >= 0 || deposit >= 0) {
    const [takenOut, paidIn] = [withdrawal, deposit].map((column) => {
      const numberIn = (cells: Cells) => moneyIn(cells[column]).n ?? 0;
      // Some banks write every withdrawal with a minus. Among others without, it is one that was taken back.
      const hasBack = lines.some((cells) => numberIn(cells) > 0);
      return (cells: Cells) => (hasBack ? numberIn(cells) : Math.abs(numberIn(cells)));
    });
    const amountIn = (cells: Cells) => {
      const [out, into] = [takenOut(cells), paidIn(cells)];
      // Only a sum has both.
      return out && into ? 0 : into - out;
    };
    return { amountIn, isSided: true };
  }
  const read = (cells: Cells) => {
    const { n = 0, side: own } = moneyIn(cells[amount]);
    const way = wayOf(own) || wayOf(cells[side]);
    return { n, way, amount: way ? way * Math.abs(n) : n };
  };
  const all = lines.map(read).filter(({ n }) => n !== 0);
  // Where withdrawals have a minus, the others came in.
  const isSigned = all.some(({ n, way }) => n < 0 && !way) || lines.some((cells) => cells[amount]?.startsWith("+"));
  return { amountIn: (cells: Cells) => read(cells).amount, isSided: isSigned || all.every(({ way }) => way !== 0) };
}
