import { createServer } from "node:http";
import type { Page } from "@playwright/test";
import { serve } from "../scripts/serve.mjs";
import { expect, programRuns, test } from "./pages/app";
import { openShop, unlock } from "./pages/shop";

type Server = Awaited<ReturnType<typeof serve>>;

/** The program on a server of its own, which the journey can close. */
const journey = test.extend<{ folder: string; server: Server }>({
  serviceWorkers: "allow",
  folder: ["/", { option: true }],
  server: async ({ folder }, provide) => {
    const server = await serve({ folder });
    await provide(server);
    server.close();
  },
  baseURL: ({ server }, provide) => provide(server.address),
});

const isKept = (page: Page) =>
  expect
    .poll(() => page.evaluate(async (start) => Boolean(await caches.match(`${start}index.html`)), page.url()))
    .toBe(true);

journey("a shop opens while a bad connection leaves the program's server silent", async ({ page, server }) => {
  await openShop(page);
  await isKept(page);
  server.close();
  const silent = createServer(() => undefined).listen(Number(new URL(server.address).port), "127.0.0.1");
  await page.goto("/invoices?from=mail");
  await unlock(page);
  await expect(page).toHaveTitle("Invoices · Hatu Vesk");
  expect(page.url()).toContain("?from=mail");
  silent.close();
});

journey.describe("in a folder of its server", () => {
  journey.use({ folder: "/my/shop/" });

  journey("the program opens at any address while there is no connection", async ({ page, server }) => {
    await page.goto(server.address);
    await isKept(page);
    server.close();
    await page.goto(`${server.address}settings/security/`);
    await programRuns(page);
    expect(page.url()).toBe(`${server.address}settings/security`);
  });
});
