import type { Locator, Page } from "@playwright/test";
import { expect, test } from "./pages/app";
import { openShop, unlock } from "./pages/shop";

const entries = (page: Page) => page.getByRole("navigation", { name: "Main" }).getByRole("link");

test("on a wide screen an entry is dragged to its place, which the device remembers", async ({ page }) => {
  await openShop(page);
  const orders = entries(page).filter({ hasText: "Orders" });
  const invoices = entries(page).filter({ hasText: "Invoices" });
  await orders.dragTo(invoices, { targetPosition: { x: 40, y: 4 } });
  await expect(entries(page)).toContainText(["Home", "Orders", "Invoices", "CRM"]);
  await expect(page, "the drop opens nothing").toHaveURL("/");

  // A click right after the drop still belongs to it.
  await expect(async () => {
    await orders.click();
    await expect(page).toHaveURL("/orders", { timeout: 1000 });
  }).toPass();

  await invoices.click({ button: "right" });
  await page.getByRole("menuitem", { name: "Hide app" }).click();
  await page.reload();
  await unlock(page);
  await expect(entries(page)).toContainText(["Home", "Orders", "CRM"]);
  await entries(page).first().click({ button: "right" });
  await expect(page.getByRole("menuitem", { name: "Hide app" })).toHaveCount(0);
  await page.getByRole("menuitem", { name: "Unhide all (1)" }).click();
  await expect(entries(page)).toContainText(["Home", "Orders", "Invoices", "CRM"]);
});

test.describe("on a phone", () => {
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("holding an entry opens its options, a tap opens its page", async ({ page }) => {
    await openShop(page);
    const bar = page.getByRole("navigation", { name: "Quick access" }).getByRole("link");
    await expect(bar).toHaveText(["Home", "Invoices", "CRM", "Orders", "More"]);

    await page.getByRole("button", { name: "Open mobile navigation menu" }).tap();
    const reports = entries(page).filter({ hasText: "Reports" });
    const options = page.getByRole("dialog", { name: "Reports" });
    await hold(page, reports, options);
    await options.getByRole("button", { name: "Add to Quick Access (Bottom Bar)" }).tap();
    await expect(options).toHaveCount(0);
    await expect(page, "holding opens no page").toHaveURL("/");

    await reports.tap();
    await expect(page).toHaveURL("/reports");
    await expect(page.getByRole("dialog")).toHaveCount(0);
    await expect(bar).toHaveText(["Home", "Reports", "Invoices", "CRM", "More"]);
    await expect(bar.nth(1)).toHaveAttribute("aria-current", "page");
  });
});

/** A finger that rests on an element until something opens. */
async function hold(page: Page, element: Locator, opens: Locator) {
  // Waits until it has slid into place.
  await element.tap({ trial: true });
  const box = (await element.boundingBox())!;
  const finger = await page.context().newCDPSession(page);
  const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
  await finger.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints });
  await expect(opens).toBeVisible();
  await finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}
