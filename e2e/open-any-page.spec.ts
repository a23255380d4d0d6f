import { createServer } from "node:http";
import { readFile } from "node:fs/promises";
import { type AddressInfo } from "node:net";
import { serve } from "../scripts/serve.mjs";
import { ROUTES } from "../src/app/routes";
import { expect, programRuns, test } from "./pages/app";
import { openShop } from "./pages/shop";

test("every page has an address of its own, and says that it loads before the program runs", async ({ request }) => {
  expect(ROUTES).toHaveLength(60);
  for (const { path } of ROUTES) {
    const answer = await request.get(path);
    expect(answer.status(), path).toBe(200);
    expect(await answer.text(), path).toContain("Loading Hatu Vesk…");
  }
  const missing = await request.get("/no/such/page");
  expect(missing.status()).toBe(404);
  expect(await missing.text()).toContain("Loading Hatu Vesk…");
});

for (const folder of ["/", "/my/shop/"]) {
  test(`a bookmark and a reload open the same page when the program lies in ${folder}`, async ({ page }) => {
    const server = await serve({ folder });
    for (const written of ["settings/security", "settings/security/", "settings/security/index.html?from=mail#pin"]) {
      await page.goto(server.address + written);
      await programRuns(page);
      await expect(page).toHaveTitle("Security · Hatu Vesk");
      expect(new URL(page.url()).pathname).toBe(`${folder}settings/security`);
      await expect(page.locator("link[rel=icon]")).toHaveJSProperty("href", `${server.address}icon.svg`);
      // Where the stock avatars are looked for.
      await expect(page.locator("html")).toHaveAttribute("data-root", folder);
    }
    expect(page.url()).toContain("?from=mail#pin");
    await page.reload();
    await programRuns(page);
    await expect(page).toHaveTitle("Security · Hatu Vesk");
    server.close();
  });
}

test("an app shell that knows only exact files opens a page", async ({ page }) => {
  const shell = createServer((request, response) => {
    const path = new URL(request.url ?? "/", "http://shell").pathname;
    readFile(`dist${path}`).then(
      (file) => response.setHeader("content-type", path.endsWith("js") ? "text/javascript" : "text/html").end(file),
      () => response.writeHead(404).end(),
    );
  });
  await new Promise<void>((resolve) => void shell.listen(0, "127.0.0.1", resolve));
  await page.goto(`http://127.0.0.1:${(shell.address() as AddressInfo).port}/invoices/index.html`);
  await programRuns(page);
  await expect(page).toHaveTitle("Invoices · Hatu Vesk");
  shell.close();
});

test("a page that was never opened opens without a connection", async ({ page, context }) => {
  // The pages of the menu are fetched before this one.
  const fetched = page.waitForResponse(/SecurityScreen.*js/);
  await openShop(page);
  await (await fetched).finished();
  await context.setOffline(true);
  await page.getByRole("link", { name: "Inventory" }).first().click();
  await expect(page.getByText("Add your first item")).toBeVisible();
});

test("an unknown address says so", async ({ page }) => {
  await page.goto("/no/such/page");
  await expect(page).toHaveTitle("Not found · Hatu Vesk");
});

test("an old link to the tutorial leads to the first page, and Back does not return to it", async ({ page }) => {
  await page.goto("/invoices");
  await page.goto("/tutorial");
  await expect(page).toHaveURL("/");
  await page.goBack();
  await expect(page).toHaveURL("/invoices");
});
