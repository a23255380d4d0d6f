import { expect, test } from "./pages/app";
import { openShop, unlock } from "./pages/shop";

test("the counter gets everywhere without a mouse", async ({ page }) => {
  await openShop(page);
  await page.keyboard.press("Alt+2");
  await expect(page).toHaveURL("/invoices");
  await expect(page.locator("p[aria-live]"), "the page is announced").toHaveText("GST Invoices");
  const skip = page.getByRole("button", { name: "Skip to the page" });
  await skip.focus();
  await page.keyboard.press("Enter");
  await page.keyboard.press("Tab");
  await expect(page.getByRole("main").locator(":focus"), "one press leads past the menu").toBeVisible();
  await page.keyboard.press("F2");
  await expect(page).toHaveURL("/sales");
  await expect(page.getByRole("dialog", { name: "Scan & sell" })).toBeVisible();
  await page.keyboard.press("Escape");

  await page.keyboard.press("Control+k");
  const search = page.getByRole("combobox", { name: "Search apps and actions" });
  await expect(search).toBeFocused();
  await page.keyboard.type("p");
  await page.keyboard.press("ArrowDown");
  await expect(page.getByRole("option", { selected: true })).toHaveText("Receive a party paymentF8");
  await search.fill("bank");
  await page.keyboard.press("Enter");
  await expect(page).toHaveURL("/bank");
  await expect(page.getByRole("dialog")).toHaveCount(0);

  await page.keyboard.press("Shift+?");
  await expect(page.getByRole("dialog", { name: "Keyboard shortcuts" })).toContainText("Go to Invoices");
  await page.keyboard.press("F2");
  await expect(page, "behind a dialog nothing moves").toHaveURL("/bank");
  await page.keyboard.press("Escape");

  await page.keyboard.press("[");
  await expect(page.getByRole("button", { name: "Click to expand sidebar ([)" })).toBeVisible();
  await page.reload();
  await unlock(page);
  const expand = page.getByRole("button", { name: "Click to expand sidebar ([)" });
  await expect(expand, "the menu stays folded").toBeVisible();
  await page.keyboard.press("Control+k");
  await page.keyboard.press("Escape");
  await expect(expand, "Escape closes the dialog only").toBeVisible();
  await page.keyboard.press("Escape");
  await expect(expand).toHaveCount(0);
});
