import type { Page } from "@playwright/test";
import { expect } from "./app";
import { savedBy } from "./files";
import { visit } from "./tour";

export interface SheetFile {
  name: string;
  buffer: Buffer;
}

/** On the import page: presses a button that saves a file. */
export const saved = (page: Page, button: "Excel" | "CSV" | "Tally" | "Template"): Promise<SheetFile> =>
  savedBy(page.getByRole("button", { name: button, exact: true }));

/** On the import page: chooses a file, and gives the preview that is to come. */
export async function choose(page: Page, file: SheetFile) {
  await page.getByLabel("Choose file").setInputFiles({ ...file, mimeType: "application/octet-stream" });
  return page.getByRole("region", { name: "Preview" });
}

/** Says that the row of the file is read rightly, and that its prices have no GST in them where that is asked. */
export async function confirmRow(page: Page) {
  await page.getByRole("group", { name: "Is this right?" }).getByRole("button").first().click();
  const prices = page.getByRole("radiogroup", { name: "Is GST already in these prices?" });
  if (await prices.isVisible()) await prices.getByRole("radio", { name: /^No: / }).check();
}

/** A CSV file of these lines. */
export const csvOf = (name: string, ...lines: string[]): SheetFile => ({ name, buffer: Buffer.from(lines.join("\n")) });

/** Imports a list that has no faults: its headings, then its rows. */
export async function importList(
  page: Page,
  list: "Items" | "Customers" | "Suppliers" | "Pending bills",
  lines: string[],
) {
  await visit(page, { path: "/import" });
  await page.getByRole("tab", { name: list }).click();
  const preview = await choose(page, csvOf("list.csv", ...lines));
  await confirmRow(page);
  await preview.getByRole("button", { name: `Import ${lines.length - 1} row` }).click();
  await expect(preview).toBeHidden();
}
