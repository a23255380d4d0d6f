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

/** The XML of one sheet. */
export function worksheetXml({ rows, widths, headerRows = 1, boldRows }: XlsxSheet): string {
  const columns = rows.reduce((most, row) => Math.max(most, row.length), 1);
  const letters = Array.from({ length: columns }, (_, at) => columnLetters(at + 1));
  const bold = new Set(boldRows);

  const cols = (widths?.length === columns ? widths : measuredWidths(rows, columns)).map(
    (width, at) => `<col min="${at + 1}" max="${at + 1}" width="${width}" customWidth="1"/>`,
  );
  const body = rows.map((row, at) => {
    const style = at < headerRows ? HEADER : bold.has(at) ? BOLD : "";
    const cells = row.map((cell, column) => cellXml(cell, `<c r="${letters[column]}${at + 1}"${style}`));
    return `<row r="${at + 1}">${cells.join("")}</row>`;
  });
  return (
    `${DECLARATION}<worksheet xmlns="${SPREADSHEET}">` +
    '<sheetViews><sheetView workbookViewId="0"/></sheetViews><sheetFormatPr defaultRowHeight="15"/>' +
    `<cols>${cols.join("")}</cols><sheetData>${body.join("")}</sheetData></worksheet>`
  );
}

const isEmpty = (cell: XlsxCell) => cell === undefined || cell === null || cell === "";

/** Every text is marked as one, so that none becomes a formula, whatever it begins with. */
function cellXml(cell: XlsxCell, opening: string): string {
  if (isEmpty(cell)) return "";
  if (typeof cell === "number") return Number.isFinite(cell) ? `${opening}><v>${cell}</v></c>` : "";
  if (typeof cell === "boolean") return `${opening} t="b"><v>${Number(cell)}</v></c>`;
  return `${opening} t="inlineStr"><is><t xml:space="preserve">${xmlText(String(cell))}</t></is></c>`;
}

/** 1 is "A", 26 "Z", 27 "AA". */
function columnLetters(column: number): string {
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
