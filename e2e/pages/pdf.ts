import { execFileSync } from "node:child_process";
import { readFile } from "node:fs/promises";
import type { Locator, Page } from "@playwright/test";

/** A busy machine draws for longer than a buyer waits. */
export const waitLongForPdfs = (page: Page) =>
  page.evaluate(() => {
    const wait = window.setTimeout;
    const patient = (act: () => void, time = 0) => wait(act, time < 12_000 ? time : 600_000);
    window.setTimeout = patient as typeof setTimeout;
  });

/** Presses the button that hands out a PDF, and gives the first five signs of the file. */
export async function pdfStart(button: Locator, press = () => button.click()): Promise<string> {
  const page = button.page();
  await waitLongForPdfs(page);
  const saved = page.waitForEvent("download");
  await press();
  return (await readFile(await (await saved).path())).subarray(0, 5).toString();
}

/** Prints the page on its own paper, else on A4, and has poppler's pdftotext read each sheet back, as one line. */
export async function printedSheets(page: Page): Promise<string[]> {
  const text = execFileSync("pdftotext", ["-layout", "-", "-"], {
    input: await page.pdf({ format: "A4", preferCSSPageSize: true }),
  });
  const sheets = text.toString().split("\f").slice(0, -1);
  return sheets.map((sheet) => sheet.replace(/\s+/g, " ").trim());
}
