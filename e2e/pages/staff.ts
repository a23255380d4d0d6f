import { readFile } from "node:fs/promises";
import type { Locator, Page } from "@playwright/test";
import { prepareZXingModule, readBarcodes } from "zxing-wasm/reader";
import { expect } from "./app";
import { savedBy } from "./files";

/** Opens one of the seven tabs of the staff screen. */
export const openTab = (page: Page, name: string) =>
  page.getByRole("tablist", { name: "Staff", exact: true }).getByRole("tab", { name }).click();

/** The figure that stands under a name. */
export const figureOf = (page: Page, name: string) =>
  page
    .locator(".stat")
    .filter({ has: page.getByText(name, { exact: true }) })
    .locator(".value");

/** The name of the CSV file that a press saves, and its lines without the quotes. */
export async function savedCsv(button: Locator): Promise<string[]> {
  const { name, buffer } = await savedBy(button);
  return [name, ...String(buffer).replaceAll('"', "").split("\n")];
}

/** What a phone reads when it is held to a code on the screen. */
export async function scanned(code: Locator): Promise<string[]> {
  const program = await readFile("node_modules/zxing-wasm/dist/reader/zxing_reader.wasm");
  prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(program).buffer } });
  const found = await readBarcodes(new Uint8Array(await code.screenshot()));
  return found.map(({ text }) => text);
}

/** On the staff screen: takes on somebody who is paid by the day. */
export async function hireByTheDay(page: Page, name: string, wage: number) {
  const form = page.getByRole("dialog");
  await page.getByRole("button", { name: "Add staff", exact: true }).last().click();
  await form.getByLabel("Full name").fill(name);
  // A press that slips off the form loses nothing.
  await page.mouse.click(4, 4);
  await form.getByRole("tab", { name: "Daily" }).click();
  await form.getByLabel("Daily wage").fill(String(wage));
  await form.getByRole("button", { name: "Add member" }).click();
  await expect(form).toBeHidden();
}
