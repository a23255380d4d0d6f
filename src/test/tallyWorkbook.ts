import { strToU8, zipSync } from "fflate";
import { xmlText } from "@/documents/xlsx/xml";

/** A text, or a number with the word that only its format shows: `[3000, "Cr"]`. */
export type TallyCell = string | [number: number, word: string];

/** A report as Tally exports it to Excel: bare numbers, whose side or unit stands in the format of their cells. */
export function tallyWorkbook(...rows: TallyCell[][]): Uint8Array {
  const words = [...new Set(rows.flat().flatMap((cell) => (typeof cell === "string" ? [] : [cell[1]])))];
  const formats = words.map(
    (word, at) => `<numFmt numFmtId="${164 + at}" formatCode="${xmlText(`""0.00${word && `" ${word}"`}`)}"/>`,
  );
  const styles = words.map((_, at) => `<xf numFmtId="${164 + at}" fontId="0" applyNumberFormat="1"/>`);
  const cellXml = (cell: TallyCell) =>
    typeof cell === "string"
      ? `<c t="inlineStr"><is><t>${xmlText(cell)}</t></is></c>`
      : `<c s="${1 + words.indexOf(cell[1])}"><v>${cell[0]}</v></c>`;
  return zipSync({
    "xl/styles.xml": strToU8(
      `<styleSheet><numFmts>${formats.join("")}</numFmts><cellStyleXfs><xf numFmtId="0"/></cellStyleXfs><cellXfs><xf numFmtId="0"/>${styles.join("")}</cellXfs></styleSheet>`,
    ),
    "xl/worksheets/sheet1.xml": strToU8(
      `<worksheet><sheetData>${rows.map((cells) => `<row>${cells.map(cellXml).join("")}</row>`).join("")}</sheetData></worksheet>`,
    ),
  });
}
