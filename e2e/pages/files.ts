import { readFile } from "node:fs/promises";
import type { Locator } from "@playwright/test";
import ExcelJS from "exceljs";

/** Presses a button that saves a file, and gives the file. */
export async function savedBy(button: Locator) {
  // The browser drops a file when more than ten or so come within a second, which no hand can do.
  await button.page().waitForTimeout(150);
  const [file] = await Promise.all([button.page().waitForEvent("download"), button.click()]);
  return { name: file.suggestedFilename(), buffer: await readFile(await file.path()) };
}

/** The text of the file that a button saves. */
export const textSavedBy = async (button: Locator) => String((await savedBy(button)).buffer);

/** The rows of each sheet of the workbook that a button saves, read by a library that did not write it. */
export async function sheetsSavedBy(button: Locator): Promise<Record<string, unknown[][]>> {
  const { worksheets } = await new ExcelJS.Workbook().xlsx.load(new Uint8Array((await savedBy(button)).buffer).buffer);
  // Rows and cells are counted from 1, and `flat` drops the holes.
  const rowsOf = (sheet: ExcelJS.Worksheet) => sheet.getSheetValues().flatMap((row) => [(row as unknown[]).flat()]);
  return Object.fromEntries(worksheets.map((sheet) => [sheet.name, rowsOf(sheet)]));
}
