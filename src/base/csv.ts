export type CsvCell = string | number | boolean | null | undefined;

/** Phone numbers and amounts may begin with a sign. */
const FORMULA = /^(?:[=@\t\r]|[+-](?![\d\s.,()₹%+-]*$))/;

/**
 * What a cell says. Excel would run a text such as "=HYPERLINK(…)", which may have come in with a stranger's order, so
 * it gets an apostrophe in front.
 */
export function cellText(cell: CsvCell): string {
  const text = String(cell ?? "");
  return typeof cell === "string" && FORMULA.test(text) ? `'${text}` : text;
}

/** Rows as CSV text, every cell in quotes. */
export function toCSV(rows: readonly (readonly CsvCell[])[]): string {
  return rows.map((row) => Array.from(row, (cell) => `"${cellText(cell).replaceAll('"', '""')}"`).join(",")).join("\n");
}
