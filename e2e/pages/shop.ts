import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { JSHandle, Page } from "@playwright/test";
import { persistedDocument, type BusinessDocument } from "../../src/store/records/document";
import type { useBiz } from "../../src/store/useBiz";
import { busyShop } from "../../src/test/busyShop/busyShop";
import { expect, programRuns } from "./app";

export const OWNER_PIN = "482019";

// A text, since the benches load this file through Vite, which would rewrite the import.
const FIND_STORE = `(async () => {
  for (const file of document.querySelectorAll("script[src], link[rel=modulepreload]")) {
    // The way up to the program's folder counts from where the page was loaded, which it may have left by now.
    const address = new URL(file.getAttribute("src") ?? file.getAttribute("href"), location.origin);
    const store = Object.values(await import(address)).find((value) => value?.getState?.().setupPin);
    if (store) return store;
  }
  throw new Error("No module of the page has the store.");
})()`;

/** The program's own store, to set a scene or look behind it. Every module of the page is loaded once, so this one is it. */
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
  await fillShop(page, store, books);
  return store;
}

/** Puts full books in place of the open business, and saves them. */
export async function fillShop(page: Page, store: JSHandle<typeof useBiz>, books: BusinessDocument) {
  const arrived = await handOver(page, persistedDocument(books));
  await store.evaluate(async (biz, all) => {
    // With a new session the books count as opened, not as made now: the journal stays empty.
    biz.setState({ ...all, session: { kind: "owner" } });
    if (!(await biz.getState().flushSave())) throw new Error("The books were not saved.");
  }, arrived);
  await arrived.dispose();
}

/** Brings books into the page as a file: Playwright's own messages take a minute over those of a busy shop. */
async function handOver(page: Page, books: Partial<BusinessDocument>) {
  const folder = await mkdtemp(join(tmpdir(), "books-"));
  try {
    await writeFile(join(folder, "books.json"), JSON.stringify(books));
    const field = await page.evaluateHandle(() =>
      document.head.appendChild(Object.assign(document.createElement("input"), { type: "file" })),
    );
    await field.setInputFiles(join(folder, "books.json"));
    return await field.evaluateHandle(async (input) => {
      input.remove();
      return JSON.parse(await input.files![0].text()) as typeof books;
    });
  } finally {
    await rm(folder, { recursive: true });
  }
}

/** The owner types the PIN at the lock screen. */
export async function unlock(page: Page) {
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("navigation").first()).toBeVisible();
}
