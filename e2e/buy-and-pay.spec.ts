import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, programRuns, test } from "./pages/app";
import {
  enterPurchase,
  expectKhata,
  openSupplierKhata,
  payByCheque,
  returnToSupplier,
  typePurchase,
} from "./pages/purchases";
import { openShop, storeOf, unlock } from "./pages/shop";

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

const soapOf = async (page: Page) => (await storeOf(page)).evaluate((biz) => biz.getState().products[0]);

test("boxes are bought with a free one, paid by cheque less TDS, and one goes back", async ({ page }) => {
  await openSoapShop(page);
  const batch = { no: "B2611", exp: "2099-03" };
  const form = await typePurchase(page, {
    supplier: { name: "Kesar Mills", phone: "+91 98000 00147", gstin: "27aabpr0000b1zn" },
    billNo: "R-1182",
    lines: [
      { item: SOAP, qty: 10, unit: "pack", rate: 1440.6, batch },
      { item: SOAP, qty: 1, unit: "pack", free: true, batch },
    ],
    paid: { amount: 2000, by: "UPI" },
  });
  await expect(form).toContainText("Bill total ₹16,999.08 · to pay ₹14,999.08");
  await expectAccessible(page);
  await form.getByRole("button", { name: "Save bill" }).click();
  await expect(page.getByText("1 bill · ₹14,999.08 to pay suppliers.")).toBeVisible();
  // ₹14,406 over 792 pieces.
  expect(await soapOf(page)).toMatchObject({ stock: 792, cost: 18.19, supplierPhone: "9800000147" });

  const khata = await openSupplierKhata(page, "Kesar Mills");
  await payByCheque(khata, { amount: 10_000, no: "04512", tds: 14.41 });
  await expect(khata).toContainText("Cheque number is the 6 digits at the bottom left of the cheque.");
  await expectAccessible(page);
  await khata.getByLabel("Cheque number").fill("00-45 129");
  await page.keyboard.press("Control+s");
  await expect(khata.getByLabel("Amount paid to supplier")).toHaveValue("");
  await page.keyboard.press("Escape");
  await returnToSupplier(page, "R-1182", SOAP, 1);
  await expect(page.getByRole("list", { name: "Debit notes" })).toContainText("−₹1,699.90");

  await page.reload();
  await programRuns(page);
  await unlock(page);
  await expectKhata(await openSupplierKhata(page, "Kesar Mills"), [
    ["Bill R-1182", "₹16,999.08", "", "₹16,999.08"],
    ["Paid with bill (UPI)", "", "₹2,000", "₹14,999.08"],
    ["TDS u/s 194Q", "", "₹14.41", "₹14,984.67"],
    ["CHEQUE · Chq 004512 (not cleared)", "", "₹10,000", "₹4,984.67"],
    ["Return DN-0001", "", "₹1,699.90", "₹3,284.77"],
  ]);
  expect(await soapOf(page)).toMatchObject({ stock: 720, batches: [{ ...batch, qty: 720 }] });

  await page.keyboard.press("Escape");
  await page.getByRole("tab", { name: "Bills" }).click();
  await page.getByRole("button", { name: "Delete bill R-1182" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete bill" }).click();
  await expect(page.getByText("No purchase bills yet")).toBeVisible();
  expect(await soapOf(page)).toMatchObject({ stock: 0 });
});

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
  await expect(page.getByText("0 bills · — to pay suppliers.")).toBeVisible();
  await expect(page.getByRole("main").getByRole("tab")).toHaveText(["Bills", "Suppliers"]);
  await enterPurchase(page, { supplier: "Kesar Mills", billNo: "R-2", lines });
  await expectKhata(await openSupplierKhata(page, "Kesar Mills"), [["Bill R-2", "₹1,180", "", "—"]]);
  await expect(page.getByRole("list", { name: "Suppliers" })).toHaveText("Kesar MillsNo phone—");

  await page.reload();
  await programRuns(page);
  await unlock(page);
  await expect(page.getByText("2 bills · ₹2,360 to pay suppliers.")).toBeVisible();
});
