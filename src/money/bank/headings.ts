import type { Cells, Grid } from "@/documents/sheets/grid";

/** The words for money out and money in, above a column and beside an amount. */
export const OUT =
  /withdr|\bwdl\b|debit|\bdr\b|\bpaid\b(?! in)|\bpayments?\b|money out|\bna(?:ave|ve|am)\b|नावे|नामे|निकासी|आहरण/i;
export const IN = /deposit|\bdep\b|credit|\bcr\b|received|receipts?\b|paid in|money in|\bjama\b|जमा/i;
const DAY = /date|\b(?:dat|dt)\b|दिनांक|तारीख|तिथि/;
const BALANCE = /balance|\bbal\b|\bclosing\b|शेष|शिल्लक/;
const NO_MONEY = /\b(?:no|number|count|code|limit|name|mode|details)\b/;

/** What names a column, the likelier words first. */
const WORDS = {
  date: [/^(?:txn|trn|tran).*(?:date|dt)$|^date$/, /^(?!val|chq|cheque|inst).*(?:date|\bdt)\b/, DAY],
  text: [/nar+at/, /partic|तपशील|विवरण/, /descr/, /details/, /^transaction$/, /remark/],
  /** The cheque or reference number. */
  ref: [/chq|cheque|\binst|चेक|धनादेश/, /\b(?:ref|reference|utr)\b/],
  amount: [/amount|\bamt\b|राशि/],
  balance: [/^bal/, /closing|running/, BALANCE],
  /** Tells money in from money out. */
  side: [/\btype$|^(?:d c|c d)$/],
};

/** Where each thing stands in a row; −1 when the bank leaves it out. */
export interface Columns extends Record<Exclude<keyof typeof WORDS, "text">, number> {
  /** The narration, which may be in several. */
  text: number[];
  withdrawal: number;
  deposit: number;
}

/** The columns of a heading, if it has a date and money. */
function columnsOf(names: Cells): Columns | undefined {
  const all = [...names.keys()];
  const named = (words: readonly RegExp[], isMeant: (at: number) => boolean) =>
    words.map((word) => all.filter((at) => word.test(names[at]) && isMeant(at))).find(({ length }) => length > 0) ?? [];
  const isDay = (at: number) => DAY.test(names[at]);
  const isBalance = (at: number) => BALANCE.test(names[at]) && !/\b(?:op|opening|previous)\b/.test(names[at]);
  const isMoney = (at: number) => ![DAY, BALANCE, NO_MONEY].some((word) => word.test(names[at]));
  const [isOut, isIn] = [OUT, IN].map((word) => (at: number) => word.test(names[at]) && isMoney(at));

  const [date = -1] = named(WORDS.date, isDay);
  const withdrawal = all.find((at) => isOut(at) && !isIn(at)) ?? -1;
  const deposit = all.find((at) => isIn(at) && !isOut(at)) ?? -1;
  const ofBoth = all.filter((at) => isOut(at) && isIn(at));
  const [amount = ofBoth[0] ?? -1] = named(WORDS.amount, isMoney);
  if (date < 0 || Math.max(withdrawal, deposit, amount) < 0) return undefined;
  // Behind a balance stands its own side.
  const isSide = (at: number) => at !== amount && !isBalance(at - 1);
  const [ref = -1] = named(WORDS.ref, (at) => !isDay(at));
  const [balance = -1] = named(WORDS.balance, isBalance);
  const [side = -1] = [...ofBoth, ...named(WORDS.side, isMoney)].filter(isSide);
  const text = named(WORDS.text, (at) => ![date, ref, withdrawal, deposit, amount].includes(at) && !isDay(at));
  return { date, text, ref, withdrawal, deposit, amount, balance, side };
}

/** The words of a row that may be a heading, also of "DrAmt"; none of one with a date or an amount. */
const namesIn = (cells: Cells = []) =>
  cells.some((cell) => /^[^\p{L}]*\d/u.test(cell))
    ? []
    : cells.map((name) =>
        name
          .replace(/(?<=[a-z])(?=[A-Z])|[^\p{L}\p{M}]+/gu, " ")
          .toLowerCase()
          .trim(),
      );

/** What stands under one heading. */
export interface Table {
  names: string[];
  columns: Columns;
  rows: Grid;
}

/** Banks put the name and address of the account above the heading. */
const LINES_WITH_HEADING = 40;

/** The tables of a file. A heading may stand on each of its pages, and go over two rows. */
export function findTables(grid: Grid): Table[] {
  const tables: Table[] = [];
  let table: Table | undefined;
  for (let at = 0; at < grid.length && (table || at < LINES_WITH_HEADING); at++) {
    const heading = headingAt(grid, at);
    if (heading) {
      const { names, columns } = heading;
      table = tables.find((other) => other.names.join() === names.join());
      if (!table) tables.push((table = { names, columns, rows: [] }));
      at = heading.end;
    } else table?.rows.push(grid[at]);
  }
  return tables;
}

function headingAt(grid: Grid, at: number) {
  const upper = namesIn(grid[at]);
  if (upper.length === 0) return undefined;
  const lower = namesIn(grid[at + 1]);
  const both = upper.map((name, column) => `${name} ${lower[column] ?? ""}`.trim());
  const [one, below, joined] = [upper, lower, both].map(columnsOf);
  if (joined && fullness(joined) > Math.max(fullness(one), fullness(below)))
    return { names: both, columns: joined, end: at + 1 };
  return one && { names: upper, columns: one, end: at };
}

/** How many columns a heading names. */
const fullness = (columns: Columns | undefined) =>
  Object.values(columns ?? {}).filter((at) => (typeof at === "number" ? at >= 0 : at.length > 0)).length;
