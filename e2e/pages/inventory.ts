import type { Page } from "@playwright/test";
import { expect } from "./app";

/** On the inventory: opens the count. */
export async function openCount(page: Page) {
  await page.getByRole("button", { name: "Count", exact: true }).click();
  const count = page.getByRole("dialog", { name: "Count stock" });
  await expect(count).toBeVisible();
  return count;
}

/** Reads codes into the field that has the focus, as a USB scanner does: its keys are 5 ms apart, however busy the machine. */
export async function scan(page: Page, ...codes: string[]) {
  const keys = await page.context().newCDPSession(page);
  for (const code of codes) {
    const start = Date.now() / 1000;
    const presses = Array.from(`${code}\r`, (text, n) => {
      const key = text === "\r" ? "Enter" : text;
      return keys.send("Input.dispatchKeyEvent", { type: "keyDown", key, text, timestamp: start + n / 200 });
    });
    await Promise.all(presses);
  }
  await keys.detach();
}

/** On the inventory: scans each item once, types how many lie on the shelf, and saves. At least one must differ. */
export async function countShelf(page: Page, shelf: { code: string; name: string; qty: number }[]) {
  const count = await openCount(page);
  for (const { code, name, qty } of shelf) {
    await count.getByLabel("Barcode", { exact: true }).focus();
    await scan(page, code);
    await count.getByLabel(`Counted ${name}`, { exact: true }).fill(String(qty));
  }
  await count.getByRole("button", { name: /^Save count/ }).click();
  await expect(count).toBeHidden();
}

/** On the inventory: picks items by name. Answers the bar that acts on them. */
export async function pickItems(page: Page, ...names: string[]) {
  for (const name of names) await page.getByRole("button", { name: `Select ${name}`, exact: true }).click();
  return page.getByRole("toolbar", { name: /items selected$/ });
}

/** On the inventory: files items under a category. */
export async function fileUnder(page: Page, category: string, ...names: string[]) {
  const bar = await pickItems(page, ...names);
  await bar.getByRole("button", { name: "Category / supplier" }).click();
  await page.getByRole("textbox", { name: "Type a new category" }).fill(category);
  await page.keyboard.press("Enter");
  await expect(bar).toBeHidden();
}
