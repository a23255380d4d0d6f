import { readFile } from "node:fs/promises";
import type { Page } from "@playwright/test";

export interface SheetFile {
  name: string;
  buffer: Buffer;
}

/** On the import page: presses a button that saves a file. */
export async function saved(page: Page, button: "Excel" | "CSV" | "Tally" | "Template"): Promise<SheetFile> {
  const [download] = await Promise.all([
    page.waitForEvent("download"),
    page.getByRole("button", { name: button, exact: true }).click(),
  ]);
  return { name: download.suggestedFilename(), buffer: await readFile(await download.path()) };
}

/** On the import page: chooses a file, and gives the preview that is to come. */
export async function choose(page: Page, file: SheetFile) {
  await page.getByLabel("Choose file").setInputFiles({ ...file, mimeType: "application/octet-stream" });
  return page.getByRole("region", { name: "Preview" });
}

/** A CSV file of these lines. */
export const csvOf = (name: string, ...lines: string[]): SheetFile => ({ name, buffer: Buffer.from(lines.join("\n")) });
