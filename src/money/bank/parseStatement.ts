import { counted } from "@/base/counted";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { isWebTable, readDelimited, readHtmlTable, textIn } from "@/documents/sheets/readText";
import { findTables, type Table } from "./headings";
import { readRows, type StatementRow } from "./readRows";
import { followBalance, type Run } from "./runningBalance";

/** One transaction of a bank statement. */
export interface StatementLine {
  date: string;
  /** The narration. */
  text: string;
  /** A deposit is positive, a withdrawal negative; never 0. */
  amount: number;
  /** The cheque or reference number. */
  ref: string;
  /** Where nothing in the file proves whether it came in or went out. */
  isUnsure?: boolean;
}

/** The transactions of a file, or why there are none. */
export interface Statement {
  rows: StatementLine[];
  error?: string;
  /** Why lines may be missing or misread, if that is so: then no cheque is cleared by itself. */
  doubt?: string;
  /** What else the owner should know of the file. */
  note?: string;
  /** What came in and what went out, where nothing in the file shows it. Until it is answered, the rows prove nothing. */
  question?: { text: string; yes: Statement; no: Statement };
}

const LARGEST_FILE = 10 * 1024 * 1024;

const NOT_CSV =
  "This needs a CSV file. Open the statement in Excel and use File > Save As > CSV, or pick CSV when you download it from net banking.";
const TOO_LARGE = "This file is too large. Download a shorter period.";
const UNREADABLE = "Could not read this file.";
const NO_HEADER =
  "Could not find the header row (Date, Narration, Withdrawal, Deposit). Download the statement as CSV from net banking and try again.";
const NO_COLUMNS = "The file has no Date or amount columns this app can read.";
const NO_LINES = "No transactions found under the header row.";
const HIDDEN = "Excel hid some dates or amounts behind “####”. Make the columns wider and save the file again.";
const SIDES = "Nothing in this file shows what came in and what went out.";

const refused = (error: string): Statement => ({ rows: [], error });

/** The statement in a file that the owner picked. Never rejects. */
export async function readStatement(file: Pick<File, "size" | "arrayBuffer">): Promise<Statement> {
  if (file.size > LARGEST_FILE) return refused(TOO_LARGE);
  try {
    const bytes = new Uint8Array(await file.arrayBuffer());
    return isText(bytes) ? parseStatement(textIn(bytes)) : refused(NOT_CSV);
  } catch {
    return refused(UNREADABLE);
  }
}

/** Workbooks and PDFs are none. The name does not tell: one large bank calls its lines of text ".xls". */
const isText = (bytes: Uint8Array) =>
  !["PK\x03", "\xd0\xcf\x11", "%PD"].includes(String.fromCharCode(...bytes.subarray(0, 3)));

const HEADING = /^(?=.*date).*(?:withdraw|deposit|debit|credit|amount)/i;

/** The transactions in the text of any bank. Lines without a date or an amount are balances and footers. */
export function parseStatement(content: string): Statement {
  const tables = tablesIn(content);
  if (tables.length === 0)
    return refused(content.split(/\s*\n\s*/, 40).some((line) => HEADING.test(line)) ? NO_COLUMNS : NO_HEADER);
  // Beside the account's lines, some banks list deposits or another account.
  const [table, ...others] = tables.sort((a, b) => b.rows.length - a.rows.length);
  const note = noteOn(others.flatMap((other) => readRows(other).rows).filter(isLine), "under another heading");
  return readTable(table, note);
}

/** The delimiter is the one that makes a heading: a narration and its amounts may hold more commas than a line has tabs. */
function tablesIn(content: string): Table[] {
  const ways = isWebTable(content)
    ? [readHtmlTable]
    : ["\t", ",", ";", "|"].map((delimiter) => (text: string) => readDelimited(text, delimiter).grid);
  for (const gridOf of ways) {
    const tables = findTables(gridOf(content).filter((cells) => cells.some(Boolean)));
    if (tables.length > 0) return tables;
  }
  return [];
}

const isLine = ({ isDated, amount }: StatementRow) => isDated && amount !== 0;

function readTable(table: Table, ofOthers: string): Statement {
  const reading = readRows(table);
  const lines = reading.rows.filter(isLine);
  const isHidden = table.rows.some((cells) => cells.some((cell) => /^#{2,}$/.test(cell)));
  if (lines.length === 0) return refused(isHidden ? HIDDEN : NO_LINES);

  const { runs, broken } = followBalance(reading);
  const doubt = isHidden ? HIDDEN : broken && breakAt(broken);
  const statementOf = ({ amounts, leftOut }: Run): Statement => {
    const note = noteOn(leftOut.filter(isLine), "that the bank's balance does not count") + ofOthers;
    const rows = reading.rows.filter((row) => row.amount !== 0 && amounts.has(row));
    return {
      rows: rows.map((row) => lineOf(row, amounts.get(row)!)),
      ...(doubt && { doubt }),
      ...(note && { note: note.trim() }),
    };
  };
  const asWritten = (amountOf: (row: StatementRow) => number) =>
    statementOf({ amounts: new Map(lines.map((row) => [row, amountOf(row)])), leftOut: [] });
  if (reading.isSided) return runs.length > 0 ? statementOf(runs[0]) : asWritten(({ amount }) => amount);

  const runWith = (row: StatementRow, side: number) =>
    runs.find(({ amounts }) => Math.sign(amounts.get(row) ?? 0) === side);
  const told = lines.filter((row) => runWith(row, 1) ?? runWith(row, -1));
  if (told.length === 0) {
    const [yes, no] = [asWritten(({ amount }) => Math.abs(amount)), asWritten(() => 0)];
    return { ...no, question: { text: `${SIDES} Did all of it come in?`, yes, no } };
  }
  const open = told.find((row) => runWith(row, 1) && runWith(row, -1));
  if (!open) return statementOf(runs[0]);
  const [yes, no] = [1, -1].map((side) => statementOf(runWith(open, side)!));
  const text = `${SIDES} Did the ${inr(Math.abs(open.amount))} of “${open.text}” come in?`;
  return { ...yes, question: { text, yes, no } };
}

/** An amount of 0 has a size, but nothing tells its side. */
const lineOf = ({ date, text, ref, amount: size }: StatementRow, amount: number): StatementLine => ({
  date,
  text,
  amount: amount || size,
  ref,
  ...(!amount && { isUnsure: true }),
});

const breakAt = ({ date, text }: StatementRow) =>
  `From here on the balance does not add up: ${[fmtDate(date), text].filter(Boolean).join(", ")}.`;

/** Says what was left out, if anything, and why. */
function noteOn([first, ...others]: readonly StatementRow[], why: string): string {
  if (!first) return "";
  const size = inr(Math.abs(first.amount));
  return `Left out: ${counted(others.length + 1, "line")} ${why}. The first is ${size} on ${fmtDate(first.date)}. `;
}
