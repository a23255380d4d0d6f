import { DECLARATION, SPREADSHEET, xmlText } from "./xml";

export type XlsxCell = string | number | boolean | null | undefined;

/** One sheet of a workbook. */
export interface XlsxSheet {
  /** Changed as far as a spreadsheet program needs it. */
  name: string;
  rows: readonly (readonly XlsxCell[])[];
  /** In characters. Without one for each column, all columns are measured. */
  widths?: readonly number[];
  /** How many rows at the top are headings; one unless given. */
  headerRows?: number;
  /** Counted from 0. */
  boldRows?: readonly number[];
}

/** The second and third of the cell styles in `packageParts.ts`. */
const HEADER = ' s="1"';
const BOLD = ' s="2"';

/** The XML of one sheet, row by row: as one text, a year of sales would take longer to join than to pack. */
export function* worksheetXml({ rows, widths, headerRows = 1, boldRows }: XlsxSheet): Generator<string> {
  const columns = rows.reduce((most, row) => Math.max(most, row.length), 1);
  const cols = (widths?.length === columns ? widths : measuredWidths(rows, columns)).map(
    (width, at) => `<col min="${at + 1}" max="${at + 1}" width="${width}" customWidth="1"/>`,
  );
  yield `${DECLARATION}<worksheet xmlns="${SPREADSHEET}">`;
  yield '<sheetViews><sheetView workbookViewId="0"/></sheetViews><sheetFormatPr defaultRowHeight="15"/>';
  yield `<cols>${cols.join("")}</cols><sheetData>`;

  const starts = cols.map((_, at) => `<c r="${columnLetters(at + 1)}`);
  const bold = new Set(boldRows);
  for (const [at, row] of rows.entries()) {
    const numberAndStyle = `${at + 1}"${at < headerRows ? HEADER : bold.has(at) ? BOLD : ""}`;
    const cells = row.reduce<string>((xml, cell, column) => xml + cellXml(cell, starts[column] + numberAndStyle), "");
    yield `<row r="${at + 1}">${cells}</row>`;
  }
  yield "</sheetData></worksheet>";
}

/** A spreadsheet program calls a file with a longer text in a cell damaged. */
const LONGEST_TEXT = 32_767;

const isEmpty = (cell: XlsxCell) => cell === undefined || cell === null || cell === "";

/** Every text is marked as one, so that none becomes a formula, whatever it begins with. */
function cellXml(cell: XlsxCell, opening: string): string {
  if (isEmpty(cell)) return "";
  if (typeof cell === "number") return Number.isFinite(cell) ? `${opening}><v>${cell}</v></c>` : "";
  if (typeof cell === "boolean") return `${opening} t="b"><v>${Number(cell)}</v></c>`;
  return `${opening} t="inlineStr"><is><t xml:space="preserve">${xmlText(String(cell).slice(0, LONGEST_TEXT))}</t></is></c>`;
}

/** The letters of a column counted from 1: A to Z, then AA. */
export function columnLetters(column: number): string {
  if (column === 0) return "";
  return columnLetters(Math.floor((column - 1) / 26)) + String.fromCharCode(65 + ((column - 1) % 26));
}

function measuredWidths(rows: XlsxSheet["rows"], columns: number): number[] {
  const longest = Array.from({ length: columns }, () => 8);
  for (const row of rows)
    row.forEach((cell, column) => {
      if (isEmpty(cell)) return;
      longest[column] = Math.max(longest[column], typeof cell === "string" ? cell.length + 1 : String(cell).length);
    });
  return longest.map((length) => Math.min(length + 1, 48));
}
