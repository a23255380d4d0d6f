export type CsvCell = string | number | boolean | null | undefined;

/** Rows as CSV text, every cell in quotes. */
export function toCSV(rows: readonly (readonly CsvCell[])[]): string {
  return rows
    .map((row) => Array.from(row, (cell) => `"${String(cell ?? "").replaceAll('"', '""')}"`).join(","))
    .join("\n");
}
