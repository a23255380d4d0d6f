import type { JSHandle, Page } from "@playwright/test";
import { persistedDocument, type BusinessDocument } from "../../src/store/records/document";
import type { useBiz } from "../../src/store/useBiz";
import { busyShop } from "../../src/test/busyShop/busyShop";
import { expect, programRuns } from "./app";

export const OWNER_PIN = "482019";
const PORTION = 2000;

// A text, since the benches load this file through Vite, which would rewrite the import.
const FIND_STORE = `(async () => {
  for (const file of document.querySelectorAll("script[src], link[rel=modulepreload]")) {
    const store = Object.values(await import(file.src || file.href)).find((value) => value?.getState?.().setupPin);
    if (store) return store;
  }
  throw new Error("No module of the page has the store.");
})()`;

/** The program's own store, for what has no screen yet. Every module of the page is loaded once, so this one is it. */
export const storeOf = (page: Page): Promise<JSHandle<typeof useBiz>> => page.evaluateHandle<typeof useBiz>(FIND_STORE);

/** A device with one business, open for its owner. */
export async function openShop(page: Page, name = "Navrangi Traders") {
  await page.goto("/");
  await programRuns(page);
  const store = await storeOf(page);
  await store.evaluate(
    async (biz, [pin, business]) => {
      await biz.getState().setupPin(pin);
      await biz.getState().createBusiness({ name: business, owner: "Asha Navrangi", type: "Wholesale" });
    },
    [OWNER_PIN, name] as const,
  );
  await expect(page.getByRole("navigation").first()).toBeVisible();
  return store;
}

/** A device with full books, saved and open for their owner: a small shop with some of everything, unless others are given. */
export async function openFilledShop(page: Page, books: BusinessDocument = busyShop({ bills: 200 })) {
  const store = await openShop(page, books.business.name);
  // As text and in portions: Playwright takes minutes over so many objects, and no message may be as large as the books.
  const arrived = await page.evaluateHandle((): Record<string, unknown> => ({}));
  const entries = Object.entries(persistedDocument(books));
  const isLong = (value: unknown): value is unknown[] => Array.isArray(value) && value.length > PORTION;
  const rest = JSON.stringify(Object.fromEntries(entries.map(([key, value]) => [key, isLong(value) ? [] : value])));
  await arrived.evaluate((all, text) => void Object.assign(all, JSON.parse(text)), rest);
  for (const [key, list] of entries)
    for (let from = 0; isLong(list) && from < list.length; from += PORTION)
      await arrived.evaluate(
        (all, [name, text]) => void (all[name] as unknown[]).push(...JSON.parse(text)),
        [key, JSON.stringify(list.slice(from, from + PORTION))],
      );

  await store.evaluate(async (biz, all) => {
    // With a new session the books count as opened, not as made now: the journal stays empty.
    biz.setState({ ...all, session: { kind: "owner" } });
    if (!(await biz.getState().flushSave())) throw new Error("The books were not saved.");
  }, arrived);
  await arrived.dispose();
  return store;
}

/** The owner types the PIN at the lock screen. */
export async function unlock(page: Page) {
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("navigation").first()).toBeVisible();
}
