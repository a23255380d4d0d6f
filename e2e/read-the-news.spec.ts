import type { BrowserContext, Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/cloud";
import { openShop } from "./pages/shop";
import { visit } from "./pages/tour";

/** Does what the real script does, and says what it could reach. */
const WIDGET = `
  const reaches = (look) => { try { look(); return true; } catch { return false; } };
  const { symbols } = JSON.parse(document.currentScript.textContent);
  const books = [() => localStorage, () => indexedDB.open("ravelkit-vault"), () => parent.document].some(reaches);
  document.currentScript.before(symbols.map(({ title }) => title).join() + " books:" + books, document.createElement("iframe"));
`;

/** Stands in for the host of the market strip. Without a script, it cannot be reached. */
async function tickerHost(device: BrowserContext) {
  const host = { script: undefined as string | undefined, asked: 0 };
  await device.route("**/embed-widget-ticker-tape.js", (route) => {
    host.asked++;
    return host.script === undefined
      ? route.abort()
      : route.fulfill({ contentType: "text/javascript", body: host.script });
  });
  return host;
}

const headlines = (page: Page) => page.getByRole("list", { name: "Headlines" }).getByRole("link");

test("headlines are fetched once for each tab, and a late reply stays in its own", async ({ cloud }) => {
  const { page } = await cloud.openShop();
  await tickerHost(page.context());
  const asked: string[] = [];
  let letThrough = () => {};
  const slowLine = new Promise<void>((resolve) => (letThrough = resolve));
  await page.route("**/api/news?*", async (route) => {
    asked.push(new URL(route.request().url()).searchParams.get("tab")!);
    if (asked.at(-1) === "markets") await slowLine;
    await route.continue();
  });
  const open = (name: string) => page.getByRole("tab", { name }).click();
  const first = headlines(page).first();

  await visit(page, { path: "/news" });
  await expect(first).toContainText("Sample: Wholesalers stock up");
  await expect(first).toContainText(/Sample News · 2\dm ago/);
  await expect(first).toHaveAttribute("href", "https://news.example/business/1");
  await expectAccessible(page);

  await open("Markets");
  await expect(first).toBeHidden();
  await open("Tax & GST");
  await expect(first).toContainText("GSTR-1");
  letThrough();
  await page.waitForFunction(() => localStorage.getItem("ravelkit.news.v1")?.includes("Shares close"));
  await expect(first).toContainText("GSTR-1");

  await open("Markets");
  await expect(first).toContainText("Shares close");
  await page.getByRole("button", { name: "Refresh" }).click();
  await expect.poll(() => asked).toEqual(["business", "markets", "tax", "markets"]);
});

test("the market strip runs its outside script far from the books, and says when it fails", async ({
  page,
  context,
}) => {
  const host = await tickerHost(context);
  await page.clock.install();
  await openShop(page);
  await visit(page, { path: "/news" });
  const failure = page.getByText("Could not load market data");
  const retry = () => page.getByRole("button", { name: "Retry" }).first().click();
  await expect(page.getByText("Check internet and retry.")).toBeVisible();
  await expect(failure).toBeVisible({ timeout: 10_000 });

  await test.step("a script that shows nothing", async () => {
    host.script = "";
    await retry();
    await expect.poll(() => host.asked).toBe(2);
    await expect(failure).toBeHidden();
    await page.clock.fastForward(12_000);
    await expect(failure).toBeVisible();
  });

  await test.step("the prices stay", async () => {
    host.script = WIDGET;
    const isHeard = await page.evaluateHandle(() => ({
      at: new Promise((heard) => addEventListener("message", () => heard(true))),
    }));
    await retry();
    await isHeard.evaluate(({ at }) => at);
    await page.clock.fastForward(12_000);
    await expect(page.getByTitle("Market prices").contentFrame().locator("body")).toContainText(
      "Sensex,Silver,Gold,USD/INR books:false",
    );
    await expect(failure).toBeHidden();
  });

  await test.step("opened by its address, the strip's page loads nothing", async () => {
    await page.goto("/ticker.html");
    await expect(page).toHaveTitle("Market prices");
    await expect(page.locator("script[src]")).toHaveCount(0);
    expect(host.asked).toBe(3);
  });
});
