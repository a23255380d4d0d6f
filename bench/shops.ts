import { existsSync } from "node:fs";
import { cp, mkdtemp, rename, rm } from "node:fs/promises";
import { join } from "node:path";
import type { BrowserContext } from "playwright";
import { openFilledShop, OWNER_PIN } from "../e2e/pages/shop";
import { busyShop, type ShopSize } from "@/test/busyShop/busyShop";

/**
 * The shops of one run, which lie in `home`. Each size is saved once, by a browser with a folder of its own; whoever opens
 * it starts a new browser on a copy of that folder.
 */
export function createShops(home: string, startBrowser: (folder: string) => Promise<BrowserContext>) {
  const running: { browser: BrowserContext; folder: string }[] = [];

  const books = oncePerSize(busyShop);
  const saved = oncePerSize(async (size) => {
    const folder = join(home, `saved ${Object.entries(size).join(" ")}`);
    if (existsSync(folder)) return folder;
    const unfinished = await mkdtemp(join(home, "unfinished-"));
    const browser = await startBrowser(unfinished);
    try {
      await openFilledShop(browser.pages()[0], books(size));
    } finally {
      await browser.close();
    }
    await rename(unfinished, folder);
    return folder;
  });

  return {
    books,
    async openLocked(size?: ShopSize) {
      const folder = await mkdtemp(join(home, "open-"));
      await cp(await saved(size), folder, { recursive: true });
      const browser = await startBrowser(folder);
      running.push({ browser, folder });
      const [page] = browser.pages();
      // Slowness is to show as a figure, not as a failure.
      page.setDefaultTimeout(180_000);
      await page.goto("/");
      // At a person's pace: the program reads the disk and fetches its code meanwhile.
      await page.getByLabel("PIN", { exact: true }).pressSequentially(OWNER_PIN, { delay: 300 });
      return page;
    },
    async closeOpened() {
      for (const { browser, folder } of running.splice(0)) {
        await browser.close();
        await rm(folder, { recursive: true });
      }
    },
  };
}

function oncePerSize<T>(make: (size: ShopSize) => T) {
  const made = new Map<string, T>();
  return (wanted?: ShopSize): T => {
    const size = { bills: 50_000, ...wanted };
    const key = JSON.stringify(size);
    if (!made.has(key)) made.set(key, make(size));
    return made.get(key)!;
  };
}
