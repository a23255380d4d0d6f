import { roundPaise } from "@/base/money";
import { endsInQuotes, readAmount, readDate, splitFields } from "./statementFields";

/** One transaction of a bank statement. */
export interface StatementLine {
  date: string;
  /** The narration. */
  text: string;
  /** A deposit is positive, a withdrawal negative; never 0. */
  amount: number;
  /** The cheque or reference number. */
  ref: string;
}

/** The transactions of a file, or why there are none. */
export interface Statement {
  rows: StatementLine[];
  error?: string;
}

const LARGEST_FILE = 10 * 1024 * 1024;
/** Banks put the name and address of the account above the header. */
const LINES_WITH_HEADER = 40;
const MOST_LINES_OF_ONE = 5;

const NOT_CSV =
  "This needs a CSV file. Open the statement in Excel and use File > Save As > CSV, or pick CSV when you download it from net banking.";
const TOO_LARGE = "This file is too large. Download a shorter period.";
const UNREADABLE = "Could not read this file.";
const NO_HEADER =
  "Could not find the header row (Date, Narration, Withdrawal, Deposit). Download the statement as CSV from net banking and try again.";
const NO_COLUMNS = "The file has no Date or amount columns this app can read.";
const NO_LINES = "No transactions found under the header row.";

const refused = (error: string): Statement => ({ rows: [], error });

/** The statement in a file that the owner picked. Never rejects. */
export async function readStatement(file: Pick<File, "name" | "size" | "text">): Promise<Statement> {
  if (/\.(xlsx?|pdf)$/i.test(file.name)) return refused(NOT_CSV);
  if (file.size > LARGEST_FILE) return refused(TOO_LARGE);
  return file.text().then(parseStatement, () => refused(UNREADABLE));
}

/** The transactions in the CSV of any bank. Lines without a date or an amount are balances and footers. */
export function parseStatement(content: string): Statement {
  const lines = content
    .replace(/^\uFEFF/, "")
    .split(/\r?\n/)
    .filter((line) => line.trim());
  const delimiter = delimiterOf(lines);
  const top = lines.slice(0, LINES_WITH_HEADER).map((line) => splitFields(line.toLowerCase(), delimiter));
  const headerAt = top.findIndex(isHeader);
  if (headerAt < 0) return refused(NO_HEADER);

  const column = columnsOf(top[headerAt]);
  if (Math.max(column.withdrawal, column.deposit, column.amount) < 0) return refused(NO_COLUMNS);

  const hasDate = (line: string) => readDate(splitFields(line, delimiter)[column.date] ?? "") !== null;
  const rows: StatementLine[] = [];
  for (const line of joinedLines(lines.slice(headerAt + 1), hasDate)) {
    const fields = splitFields(line, delimiter);
    const field = (place: number) => fields[place] ?? "";
    const date = readDate(field(column.date));
    const amount = date && roundPaise(amountOf(field, column));
    if (amount) rows.push({ date, text: field(column.narration), amount, ref: field(column.reference) });
  }
  return rows.length > 0 ? { rows } : refused(NO_LINES);
}

/** The lines with each narration that runs over several of them in one piece. A line with a date begins anew. */
function joinedLines(lines: string[], hasDate: (line: string) => boolean): string[] {
  const joined: string[] = [];
  for (let at = 0; at < lines.length; at++) {
    let [line, last] = [lines[at], at];
    while (endsInQuotes(line) && last - at < MOST_LINES_OF_ONE && last + 1 < lines.length && !hasDate(lines[last + 1]))
      line += ` ${lines[++last]}`;
    // Without an end, the quote was a stray one and the next lines are not part of this.
    if (endsInQuotes(line)) joined.push(lines[at]);
    else {
      joined.push(line);
      at = last;
    }
  }
  return joined;
}

function delimiterOf(lines: string[]): string {
  const start = lines.slice(0, 30).join("");
  return start.split("\t").length > start.split(",").length ? "\t" : ",";
}

const isHeader = (names: string[]) =>
  names.some((name) => name.includes("date")) &&
  names.some((name) => /withdraw|deposit|debit|credit|amount/.test(name));

/** Where each thing stands in a line; −1 when the file lacks it. A header always has a date. */
function columnsOf(names: string[]) {
  const first = (fits: RegExp, unless?: RegExp) => names.findIndex((name) => fits.test(name) && !unless?.test(name));
  const dayOfEntry = first(/^(txn|tran|transaction)\.?\s*date|^date$/);
  const noMoney = /date|cr ?\/ ?dr|dr ?\/ ?cr/;
  return {
    date: dayOfEntry < 0 ? first(/date/) : dayOfEntry,
    narration: first(/narration|description|particular|remark|details/),
    reference: first(/chq|cheque|ref/, /date/),
    withdrawal: first(/withdraw|debit|dr\b/, noMoney),
    deposit: first(/deposit|credit|cr\b/, noMoney),
    amount: first(/amount/, /balance/),
    type: first(/cr ?\/ ?dr|dr ?\/ ?cr|txn type|transaction type|^type$/),
  };
}

function amountOf(field: (place: number) => string, column: ReturnType<typeof columnsOf>): number {
  if (column.deposit >= 0 || column.withdrawal >= 0)
    return Math.abs(readAmount(field(column.deposit))) || -Math.abs(readAmount(field(column.withdrawal)));

  const written = field(column.amount);
  const amount = readAmount(written);
  const sign = column.type >= 0 ? field(column.type) : (/[cd]r\.?$/i.exec(written)?.[0] ?? "");
  if (/^d/i.test(sign)) return -Math.abs(amount);
  return /^c/i.test(sign) ? Math.abs(amount) : amount;
}
