import type { Locator, Page } from "@playwright/test";
import { expect } from "./app";

/** On the page of activity: the newest entry whose row has this text, such as a summary or "data.import". */
export const entryOf = (page: Page, text: string | RegExp): Locator =>
  page.getByRole("list", { name: "Activity Ledger" }).getByRole("listitem").filter({ hasText: text }).first();

/** On the page of activity: undoes that entry, and waits until that is on the disk. */
export async function undoEntry(page: Page, text: string | RegExp) {
  await entryOf(page, text).getByRole("button").first().click();
  await page.getByRole("button", { name: "Undo", exact: true }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Undo entry" }).click();
  await expect(page.getByText("Entry undone")).toBeVisible();
}
