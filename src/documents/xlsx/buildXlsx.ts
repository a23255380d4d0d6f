import { zipSync } from "fflate";
import { APP_NAME } from "@/base/config";
import { WORKBOOK_TYPE } from "./fileType";
import { packageParts, sheetPath } from "./packageParts";
import { worksheetXml, type XlsxSheet } from "./worksheet";
import { writable } from "./xml";

const NO_DATA: XlsxSheet = { name: "Sheet1", rows: [["No data"]] };

/** Writes sheets of plain cells as an Excel workbook. Sheets without rows are left out. */
export function buildXlsx(sheets: readonly XlsxSheet[], title = `${APP_NAME} export`): Blob {
  const filled = sheets.filter((sheet) => sheet.rows.length > 0);
  const kept = filled.length > 0 ? filled : [NO_DATA];
  const files = Object.fromEntries([
    ...packageParts(sheetNames(kept), title).map(([path, xml]) => [path, utf8([xml])]),
    ...kept.map((sheet, at) => [`xl/${sheetPath(at)}`, utf8(worksheetXml(sheet))]),
  ]);
  // The small table of `mem` fits the processor's cache, and packs a sheet as tightly as a large one.
  return new Blob([zipSync(files, { level: 6, mem: 4 })], { type: WORKBOOK_TYPE });
}

/** Texts one after the other as bytes. Half a character, as at the end of a name that was cut, becomes a whole one. */
function utf8(texts: Iterable<string>): Uint8Array {
  const encoder = new TextEncoder();
  let bytes = new Uint8Array(0);
  let size = 0;
  for (const text of texts) {
    const atMost = size + 3 * text.length;
    if (atMost > bytes.length) {
      const larger = new Uint8Array(2 * atMost);
      larger.set(bytes);
      bytes = larger;
    }
    size += encoder.encodeInto(text, bytes.subarray(size)).written;
  }
  return bytes.subarray(0, size);
}

/** Names as Excel takes them: at most 31 characters, none of \ / ? * [ ] : and no two alike in any case. */
function sheetNames(sheets: readonly XlsxSheet[]): string[] {
  const taken = new Set<string>();
  return sheets.map((sheet, at) => {
    const words = writable(sheet.name.replace(/[\\/?*[\]:\s]/g, " "))
      .split(" ")
      .filter(Boolean);
    const wanted = words.join(" ").slice(0, 31).trimEnd() || `Sheet${at + 1}`;
    let name = wanted;
    for (let count = 2; taken.has(name.toLowerCase()); count++) name = `${wanted.slice(0, 28)} ${count}`;
    taken.add(name.toLowerCase());
    return name;
  });
}
