import { parseNum } from "@/documents/sheets/values";
import { isInFigures } from "./dateOrder";
import type { Run, StatementRow } from "./runningBalance";
import type { StatementTable } from "./statementColumns";

const OF_SUM = /\b(?:totals?|balance|sum|count)\b/i;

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

  function holdsMoney(row: StatementRow): boolean {
    const { cells, date, amount } = row;
    if (date) return cells.some((_, at) => hasFigure(row, at) && mayBeAmount(at));
    if (amount === 0) return false;
    if (cells[columns.date]) return isInFigures(cells[columns.date]);
    // Some banks write each day once.
    return Boolean(cells[columns.text] || cells[columns.ref]) && !cells.some((cell) => OF_SUM.test(cell));
  }
  return rows.find((row) => run?.misread.has(row) || (!row.isLine && !row.isSum && holdsMoney(row)));
}
