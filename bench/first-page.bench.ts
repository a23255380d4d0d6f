/*
 * Measures the start of the app in three passes, one after another. The first holds back the later
 * scripts until the lock screen takes a PIN, releases them while a trace runs, and then adds up
 * the sizes of the fetched files as they lie in dist. The second times unlocking after a reload,
 * and the third reads how soon a newly opened page has something to use.
 */
import { readFileSync } from "node:fs";
import { gzipSync } from "node:zlib";
import type { Page, Response } from "playwright";
import { holdLaterScripts, watchFetching } from "../e2e/pages/firstPage";
import { openShop, OWNER_PIN } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/benchEntry.mjs";

/** What a new user waits for: the code of the first page, and the first screen that can be used. */
export async function measure({ address, openPage, median }: Tools): Promise<Row[]> {
  const page = await openPage();
  const responses: Response[] = [];
  page.on("response", (response) => responses.push(response));
  // The listener and both watchers have to be in place before goto, or the first requests would
  // pass unseen.
  const allFetched = await watchFetching(page);
  const { bytes, release } = await holdLaterScripts(page);
  await page.goto(address, { waitUntil: "commit" });
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  // Tracing starts before release, so that the work of the scripts let go by it falls inside the
  // record.
  const tasks = await watchTasks(page);
  release();
  await allFetched();
  const longest = await tasks();
  await page.close();
  const sizes = { script: 0, stylesheet: 0, font: 0 };
  for (const response of responses) {
    const kind = response.request().resourceType() as keyof typeof sizes;
    if (!response.ok() || !response.url().startsWith(address)) continue;
    // The cast above promises more than it checks: images, documents and other kinds arrive here
    // too and are dropped. Of the stylesheets, only those with "/first-" in their address count.
    if (!(kind in sizes) || (kind === "stylesheet" && !response.url().includes("/first-"))) continue;
    const file = readFileSync(`dist${new URL(response.url()).pathname}`);
    // Scripts and styles are gzipped here, whatever the server sent; fonts count at their size on
    // disk.
    sizes[kind] += kind === "font" ? file.length : gzipSync(file).length;
  }

  const shop = await openPage();
  await openShop(shop);
  const unlocking = await median(3, async () => {
    await shop.reload({ waitUntil: "networkidle" });
    await shop.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
    // The clock starts after the PIN is filled in, so neither the reload nor the typing counts.
    const start = performance.now();
    await shop.keyboard.press("Enter");
    await shop.waitForFunction(() => document.querySelector("nav"));
    return performance.now() - start;
  });
  await shop.close();

  const usable = await median(5, async () => {
    const fresh = await openPage();
    await fresh.goto(address, { waitUntil: "commit" });
    await fresh.locator("#root :is(h1, button, input, a[href])").first().waitFor();
    // The page's own clock starts with its navigation, so the time that Playwright needs to open a
    // page is left out.
    const time = await fresh.evaluate(
      () => new Promise<number>((done) => requestAnimationFrame(() => done(performance.now()))),
    );
    await fresh.close();
    return time;
  });

  // Sizes are in bytes until here. With 900,000 bytes of scripts in all and 170,000 before the
  // lock screen, the second row shows 730 kB.
  return [
    { what: "scripts before the lock screen, gzipped (aim: under 180)", value: bytes / 1000, unit: "kB" },
    {
      what: "scripts fetched after it: other languages, all screens",
      value: (sizes.script - bytes) / 1000,
      unit: "kB",
    },
    { what: "longest task while they are fetched (aim: under 50)", value: longest, unit: "ms" },
    { what: "styles of the first page, gzipped", value: sizes.stylesheet / 1000, unit: "kB" },
    { what: "fonts of the first page", value: sizes.font / 1000, unit: "kB" },
    { what: "from opening the page to a usable screen (aim: under 1,000)", value: usable, unit: "ms" },
    { what: "from Enter at the lock screen to the open shop", value: unlocking, unit: "ms" },
  ];
}

/**
 * Records what the page works on from now on; the result ends that and tells the longest task. The browser's own
 * observer says nothing of tasks under 50 ms, and counts the time in which a busy machine ran something else.
 */
async function watchTasks(page: Page): Promise<() => Promise<number>> {
  const browser = page.context().browser()!;
  await browser.startTracing(page, { categories: ["disabled-by-default-devtools.timeline", "blink.user_timing"] });
  // Tells the page's thread from those of the browser's own windows.
  await page.evaluate(() => void performance.mark("watched"));
  return async () => {
    type Event = { name: string; tid: number; tdur?: number };
    const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: Event[] };
    // The mark was set from inside the page, so its thread id is the one whose tasks count.
    const thread = traceEvents.find(({ name }) => name === "watched")?.tid;
    const tasks = traceEvents.filter(({ name, tid }) => name === "RunTask" && tid === thread);
    if (tasks.length === 0) throw new Error("The browser recorded no task.");
    // The trace gives thread time in microseconds: 48,200 becomes 48.2 ms. A task without that
    // figure counts as 0.
    return tasks.reduce((longest, { tdur = 0 }) => Math.max(longest, tdur), 0) / 1000;
  };
}
