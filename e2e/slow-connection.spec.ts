import { expect, test } from "./pages/app";
import { holdLaterScripts, watchFetching } from "./pages/firstPage";
import { openShop, OWNER_PIN, storeOf, unlock } from "./pages/shop";

test("the lock screen needs less than 180 kB of script, and no English shows on the way to a Hindi shop", async ({
  page,
}) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    biz.getState().setLang("hi");
    await biz.getState().flushSave();
  });
  const { bytes, release } = await holdLaterScripts(page);
  expect(bytes).toBeLessThan(180_000);
  let releaseHindi!: () => void;
  const hindi = new Promise<void>((resolve) => (releaseHindi = resolve));
  await page.route("**/hi-*.js", (route) => hindi.then(() => route.continue()));

  await page.goto("/invoices", { waitUntil: "commit" });
  await expect(page.getByRole("tab", { name: "मालिक" })).toBeVisible();
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  const frame = page.waitForResponse(/\/router-.*js/);
  release();
  await (await frame).finished();
  await page.keyboard.press("Enter");
  await expect(page.getByRole("status", { name: "Loading" })).toBeVisible();
  await page.waitForTimeout(500);
  await expect(page.getByRole("navigation")).toHaveCount(0);
  releaseHindi();
  await expect(page.getByRole("link", { name: "होम" }).first()).toBeVisible();
});

test("a language that cannot be fetched reads English, and a frame that cannot says so", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    biz.getState().setLang("hi");
    await biz.getState().flushSave();
  });
  // The connection breaks right after the first page: the server answers nothing, not even whether it is there.
  await page.route("**", (route) => (route.request().method() === "HEAD" ? route.abort() : route.fallback()));
  await page.route("**/hi-*.js", (route) => route.abort());
  await page.reload();
  await unlock(page);
  await expect(page.getByRole("link", { name: "Home" }).first()).toBeVisible();

  await page.route("**/router-*.js", (route) => route.abort());
  await page.reload();
  await page.getByLabel("PIN", { exact: true }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await expect(page.getByRole("heading", { name: "Hatu Vesk could not go on" })).toBeVisible();
  await expect(page.getByRole("button", { name: "फिर कोशिश करें" })).toBeVisible();

  // Without the worker the page reads the device itself; without that code too, it says so.
  await page.route("**/keeperWorker-*.js", (route) => route.abort());
  await page.reload();
  await expect(page.getByLabel("PIN", { exact: true })).toBeVisible();
  await page.route("**/keeper-*.js", (route) => route.abort());
  await page.reload();
  await expect(page.getByRole("heading", { name: "Hatu Vesk could not go on" })).toBeVisible();
});

for (const code of ["SecurityScreen", "staffCopy"])
  test(`code that was only fetched ahead and failed leaves the shop open (${code})`, async ({ page }) => {
    let loads = 0;
    page.on("load", () => loads++);
    await page.route(`**/${code}-*.js`, (route) => route.abort());
    const asked = page.waitForResponse((response) => response.request().method() === "HEAD");
    await openShop(page);
    await asked;
    await expect.poll(() => page.evaluate(() => sessionStorage.getItem("ravelkit:reloadedFor"))).toBeNull();
    expect(loads).toBe(1);
  });

test("code that was fetched ahead while it was half uploaded loads the page anew once its page is opened", async ({
  page,
}) => {
  await page.route("**/ExpensesScreen-*.js", async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).slice(0, 999) });
  });
  const asked = page.waitForResponse((response) => response.request().method() === "HEAD");
  await openShop(page);
  await asked;
  await expect.poll(() => page.evaluate(() => sessionStorage.getItem("ravelkit:reloadedFor"))).toBeNull();
  await page.unroute("**/ExpensesScreen-*.js");
  await page.getByRole("link", { name: "Expenses" }).first().click();
  await unlock(page);
  await expect(page).toHaveTitle(/^Expenses/);
});

test("the first PDF of a bill is written without a connection", async ({ page, context }) => {
  const allFetched = await watchFetching(page);
  await openShop(page);
  await allFetched();
  // With a route in place, the browser takes nothing from its cache either.
  await context.route("**/*.{js,css}", (route) => route.abort());
  await context.setOffline(true);
  await (
    await storeOf(page)
  ).evaluate((biz) => {
    const items = [{ name: "Basmati Rice 25 kg", qty: 2, unit: "bag", rate: 2150, gstRate: 5 }];
    biz.getState().addInvoice({ date: "2026-07-17", billTo: "Rangoli General Store", items, taxType: "cgst-sgst" });
  });
  await page.getByRole("link", { name: "Invoices" }).first().click();
  const saved = page.waitForEvent("download");
  await page.getByRole("button", { name: "WhatsApp PDF" }).click();
  expect((await saved).suggestedFilename()).toMatch(/\.pdf$/);
});
