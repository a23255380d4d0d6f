import { parseNum } from "@/documents/sheets/values";
import { isInFigures } from "./dateOrder";
import type { Run, StatementRow } from "./runningBalance";
import type { StatementTable } from "./statementColumns";

const OF_SUM = /\b(?:totals?|balance|sum|count)\b/i;

/** What a spreadsheet writes for a date or an amount that is wider than its column. */
const HIDDEN = /^#{2,}$/;

/** Says which row was misread, and why where that shows. */
export function doubtOf({ cells, date }: StatementRow, dateColumn: number): string {
  if (cells.some((cell) => HIDDEN.test(cell)))
    return "Excel hid some dates or amounts behind “####”. Make the columns wider and save the file again.";
  if (!date && cells[dateColumn])
    return `This app could not read the date “${cells[dateColumn]}”. Download the statement again, and pick it without opening it in Excel.`;
  return `Not every line of this file could be read. The first is “${cells.filter(Boolean).join(", ")}”.`;
}

/** The first row that holds money, or moved the balance, and was not read as a line. */
export function findMisread(
  rows: readonly StatementRow[],
  { columns, balances }: StatementTable,
  run: Run | undefined,
): StatementRow | undefined {
  const lines = rows.filter(({ isLine }) => isLine);
  const hasFigure = ({ cells }: StatementRow, at: number) => Boolean(parseNum(cells[at] ?? "").n);
  // Where no line has a figure, the column may be one of amounts whose name is not known.
  const mayBeAmount = (at: number) =>
    at !== columns.ref && !balances.includes(at) && !lines.some((line) => hasFigure(line, at));

  const amounts = [columns.withdrawal, columns.deposit, columns.amount];
  const isUnreadable = (cell = "") => /[\d#]/.test(cell) && parseNum(cell).n === undefined;

  function holdsMoney(row: StatementRow): boolean {
    const { cells, date, amount } = row;
    if (date)
      return (
        amounts.some((at) => isUnreadable(cells[at])) || cells.some((_, at) => hasFigure(row, at) && mayBeAmount(at))
      );
    if (amount === 0) return false;
    if (cells[columns.date]) return isInFigures(cells[columns.date]) || HIDDEN.test(cells[columns.date]);
    // Some banks write each day once.
    return Boolean(cells[columns.text] || cells[columns.ref]) && !cells.some((cell) => OF_SUM.test(cell));
  }
  return rows.find((row) => run?.misread.has(row) || (!row.isLine && !row.isSum && holdsMoney(row)));
}
