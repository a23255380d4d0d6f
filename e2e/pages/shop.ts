import { expect, type JSHandle, type Page } from "@playwright/test";
import type { useBiz } from "../../src/store/useBiz";
import { programRuns } from "./app";

export const OWNER_PIN = "482019";

/** The program's own store, for what has no screen yet. Every module of the page is loaded once, so this one is it. */
export async function storeOf(page: Page): Promise<JSHandle<typeof useBiz>> {
  return page.evaluateHandle(async (): Promise<typeof useBiz> => {
    const files = document.querySelectorAll<HTMLElement>("script[src], link[rel=modulepreload]");
    for (const file of files) {
      const module: object = await import(file.getAttribute("src") ?? file.getAttribute("href")!);
      const store = Object.values(module).find((value) => value?.getState?.().addStaff) as typeof useBiz | undefined;
      if (store) return store;
    }
    throw new Error("No module of the page has the store.");
  });
}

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

/** The owner types the PIN at the lock screen. */
export async function unlock(page: Page) {
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("navigation").first()).toBeVisible();
}
