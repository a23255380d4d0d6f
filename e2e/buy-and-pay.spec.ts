import type { Page } from "@playwright/test";
import { expect, programRuns, test } from "./pages/app";
import { enterPurchase, expectKhata, openSupplierKhata } from "./pages/purchases";
import { openShop, unlock } from "./pages/shop";

const SOAP = "Bath Soap 100 g";

/** A shop that keeps soap in boxes of 72 and in batches, and has none of it. */
async function openSoapShop(page: Page) {
  const store = await openShop(page);
  await store.evaluate((biz, name) => {
    const soap = { name, price: 24.5, gstRate: 18, unit: "pcs", pack: { unit: "box", size: 72 }, batchTrack: true };
    biz.setState({ products: [{ id: "soap", kind: "product", stock: 0, ...soap }] });
  }, SOAP);
  return store;
}

test("staff see no made-up balance, and the bill that they enter reaches the owner", async ({ page }) => {
  const store = await openSoapShop(page);
  const lines = [{ item: SOAP, qty: 50, unit: "own" as const, rate: 20 }];
  await enterPurchase(page, { supplier: { name: "Kesar Mills" }, billNo: "R-1", lines });
  await store.evaluate(async (biz) => {
    biz.getState().addStaff({ name: "Bablu Kumar" });
    await biz.getState().setStaffLogin(biz.getState().staff[0]!.id, "bablu@navrangi.example", "135790", ["sales"]);
    await biz.getState().flushSave();
  });

  await page.reload();
  await programRuns(page);
  await page.getByRole("tab", { name: "Staff" }).click();
  await page.getByLabel("Login email").fill("bablu@navrangi.example");
  await page.getByLabel("Staff PIN").fill("135790");
  await page.keyboard.press("Enter");
  await expect(page.getByRole("main").getByRole("tab")).toHaveText(["Bills", "Suppliers"]);
  await expect(page.getByText("Only the owner sees earlier bills and what is owed.")).toBeVisible();
  await expect(page.getByText("No bills to show")).toBeVisible();
  await enterPurchase(page, { supplier: "Kesar Mills", billNo: "R-2", lines });
  await expectKhata(await openSupplierKhata(page, "Kesar Mills"), [["Bill R-2", "₹1,180", "", "—"]]);
  await expect(page.getByRole("list", { name: "Suppliers" })).toHaveText("Kesar MillsNo phone—");

  await page.reload();
  await programRuns(page);
  await unlock(page);
  await expect(page.getByText("2 bills · ₹2,360 to pay suppliers.")).toBeVisible();
});
