import { createServer } from "node:http";
import type { Page } from "@playwright/test";
import { serve } from "../scripts/serve.mjs";
import { expect, programRuns, test } from "./pages/app";
import { createSite } from "./pages/releases";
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

/** The worker comes once its release is whole. */
const isKept = (page: Page) => page.evaluate(() => navigator.serviceWorker.ready.then(() => true));

journey("a shop opens while a bad connection leaves the program's server silent", async ({ page, server }) => {
  await openShop(page);
  await isKept(page);
  server.close();
  let isSilent = true;
  const other = createServer(({ url }, response) => {
    if (!isSilent) setTimeout(() => response.end("<title>The next release</title>"), url === "/sign-in" ? 2500 : 0);
  });
  other.listen(Number(new URL(server.address).port), "127.0.0.1");
  await page.goto("/invoices?from=mail");
  await unlock(page);
  await expect(page).toHaveTitle("Invoices · Hatu Vesk");
  expect(page.url()).toContain("?from=mail");

  const answers = (path: string) =>
    page.evaluate((at) => fetch(at, { signal: AbortSignal.timeout(5000) }).then(Boolean, () => false), path);
  expect(await answers("/api/pull")).toBe(false);
  await page.evaluate(() => void fetch("/program/next.js").catch(() => undefined));
  isSilent = false;
  expect(await answers("/api/pull"), "a request that was given up holds up no later one").toBe(true);
  await page.goto("/invoices?from=mail");
  await expect(page, "the server's page counts again as soon as it answers").toHaveTitle("The next release");
  expect(await answers("/program/next.js"), "nor does one of a page that is gone").toBe(true);

  const frame = await page.evaluate(async () => {
    const made = Object.assign(document.createElement("iframe"), { src: "/sign-in" });
    document.body.append(made);
    await new Promise((resolve) => made.addEventListener("load", resolve));
    return made.contentDocument?.title;
  });
  expect(frame, "a slow frame has the time it needs").toBe("The next release");
  other.close();
});

journey("a shop opens at the second try while the program's host refuses its pages", async ({ page, server }) => {
  await openShop(page);
  await isKept(page);
  server.close();
  const host = createServer((_, response) => response.writeHead(403).end("<title>Are you human?</title>"));
  host.listen(Number(new URL(server.address).port), "127.0.0.1");
  await page.goto("/invoices");
  await expect(page).toHaveTitle("Are you human?");
  await page.reload();
  await unlock(page);
  await expect(page).toHaveTitle("Invoices · Hatu Vesk");
  host.close();
});

journey("a sign-in page that a proxy sends in place of a file is not kept", async ({ page }) => {
  const icon = "/icons/icon-192.png";
  await page.route(`**${icon}`, (route) => route.fulfill({ contentType: "text/html", body: "Sign in to the Wi-Fi" }));
  const answered = page.waitForResponse(`**${icon}`);
  await page.goto("/");
  await answered;
  await page.unroute(`**${icon}`);
  await page.reload();
  await isKept(page);
  const type = await page.evaluate(async (file) => (await caches.match(file))?.headers.get("content-type"), icon);
  expect(type).toBe("image/png");
});

journey("code and pages that somebody has changed in the browser's cache never run", async ({ page, server }) => {
  const heard: string[] = [];
  page.on("console", (message) => heard.push(message.text()));
  const spoilCache = () =>
    page.evaluate(async () => {
      const spy = "console.log('A spy runs')";
      const answer = (text: string, type: string) => new Response(text, { headers: { "content-type": type } });
      for (const name of await caches.keys()) {
        const cache = await caches.open(name);
        for (const { url } of await cache.keys())
          if (url.endsWith(".js")) await cache.put(url, answer(spy, "text/javascript"));
        for (const path of ["/", "/invoices", "/invoices/", "/index.html"])
          await cache.put(path, answer(`<script>${spy}</script>`, "text/html"));
      }
    });

  await openShop(page);
  await isKept(page);
  await spoilCache();
  await page.goto("/invoices");
  await unlock(page);
  await expect(page).toHaveTitle("Invoices · Hatu Vesk");

  await spoilCache();
  server.close();
  await page.goto("/invoices").catch(() => undefined);
  await expect.poll(() => page.url(), "without its code no page is left open").toContain("error");
  expect(heard).not.toContain("A spy runs");
});

journey("the kept release opens until the next one is whole", async ({ page }) => {
  const site = await createSite();
  const server = await serve({ dist: site.dist });
  const opened = async () => {
    await page.goto(server.address);
    await programRuns(page);
    return page.evaluate(() => document.documentElement.dataset.release ?? "former");
  };
  await opened();
  await isKept(page);

  await site.upload(0);
  expect(await opened(), "its code is not there yet").toBe("former");
  await site.upload(0.5);
  expect(await opened(), "its code is cut off").toBe("former");
  await site.upload();
  // For a while after a failure the worker does not ask the server.
  const counts = { message: "the server's page counts, whatever is kept", timeout: 90_000 };
  await expect.poll(opened, counts).toBe("next");

  const kept = await page.evaluate(() => caches.keys());
  await site.finish();
  const isForgotten = async () => {
    await opened();
    return page.evaluate(async ([former]) => {
      const end = Date.now() + 25_000;
      while ((await caches.has(former)) && Date.now() < end) await new Promise((resolve) => setTimeout(resolve, 200));
      return !(await caches.has(former));
    }, kept);
  };
  // A page that a busy server sent too late was once more the former one, which keeps nothing of the next.
  await expect.poll(isForgotten, { timeout: 120_000 }).toBe(true);
  server.close();
  expect(await opened()).toBe("next");
  await site.remove();
});

journey.describe("in a folder of its server", () => {
  journey.use({ folder: "/my/shop/" });

  journey(
    "each page of the program opens while there is no connection, and no other address",
    async ({ page, server }) => {
      await page.goto(server.address);
      await isKept(page);
      server.close();
      await page.goto(`${server.address}settings/security/`);
      await programRuns(page);
      expect(page.url()).toBe(`${server.address}settings/security`);
      await expect(page.goto(`${server.address}o/order-link`)).rejects.toThrow("ERR_");
    },
  );
});
