import { once } from "node:events";
import { createServer as createHttpServer } from "node:http";
import type { AddressInfo } from "node:net";
import type { Page } from "playwright";
import { createServer } from "vite";

interface Tools {
  openPage(): Promise<Page>;
}

const BILLS = [2_000, 50_000];

/** Saves and opens a business with the real store in a real browser, and watches how long the page is held up. */
export async function measure({ openPage }: Tools) {
  const vite = await createServer({ server: { middlewareMode: true, hmr: false, ws: false }, appType: "custom" });
  const server = createHttpServer(vite.middlewares).listen(0, "127.0.0.1");
  await once(server, "listening");
  const { port } = server.address() as AddressInfo;
  try {
    const rows = [];
    for (const bills of BILLS) {
      const page = await openPage();
      const blank = `http://127.0.0.1:${port}/blank`;
      await page.route(blank, (route) => route.fulfill({ contentType: "text/html", body: "<!doctype html>" }));
      await page.goto(blank);
      const device = "/bench/vaultPage.ts";
      await page.evaluate(`import("${device}").then((page) => page.fill(${bills}))`);
      // A new start, as the next morning. The browser's own page in between ends the process, with the waste of filling.
      await page.goto("chrome://version");
      await page.goto(blank);
      const figures = (await page.evaluate(`import("${device}").then((page) => page.measure())`)) as Record<
        string,
        number
      >;
      for (const [what, value] of Object.entries(figures))
        rows.push({ what: `${bills.toLocaleString("en-IN")} bills: ${what}`, value, unit: "ms" });
      await page.close();
    }
    return rows;
  } finally {
    server.close();
    await vite.close();
  }
}
