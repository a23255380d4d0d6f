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
  const parts = [
    ...packageParts(sheetNames(kept), title),
    ...kept.map((sheet, at) => [`xl/${sheetPath(at)}`, worksheetXml(sheet)]),
  ];
  // A name that was cut can end in half a character, which this encoder turns into a whole one.
  const encoder = new TextEncoder();
  const files = Object.fromEntries(parts.map(([path, xml]) => [path, encoder.encode(xml)]));
  return new Blob([zipSync(files, { level: 6 })], { type: WORKBOOK_TYPE });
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
