import type { Page } from "@playwright/test";
import { INV_DESIGN_DEFAULTS } from "../src/documents/design/defaults";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop } from "./pages/shop";

/** A shop with a GSTIN, and in its open form a bill for one party with one named line. */
async function beginBill(page: Page, item: string, type = "Wholesale") {
  const store = await openShop(page);
  await store.evaluate((biz, trade) => biz.getState().setBusiness({ gstin: "27AAAPN0000A1ZU", type: trade }), type);
  await page.keyboard.press("F3");
  const form = page.getByRole("dialog", { name: "New GST invoice" });
  await form.getByPlaceholder("Search or enter customer name").fill("Rangoli General Store");
  await page.keyboard.press("Tab");
  await form.getByLabel("Item 1 name", { exact: true }).fill(item);
  await page.keyboard.press("Enter");
  return { store, form, field: (name: string) => form.getByRole("textbox", { name, exact: true }) };
}

test("a typed bill is looked at over the whole window, and is still there after Escape", async ({ page }) => {
  const { store, form, field } = await beginBill(page, "Basmati Rice");
  await field("Qty").fill("6");
  await field("Rate").fill("2150");
  await expect(form.getByRole("region", { name: "Invoice Preview" })).toContainText("Grand Total₹15,222");

  // Another device saves a design meanwhile.
  await store.evaluate((biz, design) => biz.getState().setInvoiceDesign(design), INV_DESIGN_DEFAULTS);
  await form.getByRole("button", { name: "A5" }).click();
  await form.getByRole("button", { name: "Moss" }).click();
  await expect(form.getByText("A5 • 148 × 210 mm")).toBeVisible();
  await field("Qty").fill("7");
  await expect(form.frameLocator("iframe").locator("body")).toContainText("₹17,759");

  await form.getByRole("button", { name: "Expand", exact: true }).click();
  const fullscreen = page.getByRole("dialog", { name: "Invoice Preview" });
  await expect(fullscreen.frameLocator("iframe").locator("body")).toContainText("Rangoli General Store");
  await page.keyboard.press("Escape");
  await expect(fullscreen).toBeHidden();
  await expect(page.getByText("Discard this bill?")).toBeHidden();
  await expect(field("Qty")).toHaveValue("7");

  await form.getByRole("link", { name: "More options" }).click();
  await expect(page.getByText("Discard this bill?")).toBeVisible();
  await page.keyboard.press("Escape");
  await page.keyboard.press("Control+s");
  await expect(page.getByRole("article")).toContainText("₹17,759");
  const saved = await store.evaluate((biz) => biz.getState().receiptPrefs?.invoiceDesign);
  expect(saved).toMatchObject({ paper: "a5", accent: "#0e7a4f" });
});

test("on a phone the preview takes the place of the fields, which keep what was typed", async ({ page }) => {
  const { form, field } = await beginBill(page, "Toor Dal");
  await page.setViewportSize({ width: 360, height: 740 });
  await field("Rate").fill("100");
  await form.getByRole("button", { name: "Preview" }).click();
  await expect(field("Rate")).toBeHidden();

  const preview = form.getByRole("region", { name: "Invoice Preview" });
  await expect(preview).toContainText("CGST₹9");
  await form.getByRole("switch", { name: "Tax split" }).click();
  await expect(preview).not.toContainText("CGST");
  await expectAccessible(page);
  await form.getByRole("button", { name: "Back to form" }).click();
  await expect(field("Rate")).toHaveValue("100");
});

test("a jeweller's line is priced by its weights", async ({ page }) => {
  const { store, form, field } = await beginBill(page, "Ring", "Jewellery");
  await field("Gross Wt (g)").fill("10");
  await field("Stone Wt (g)").fill("2");
  await field("Rate / g (₹)").fill("6000");
  await field("Wastage %").fill("10");
  await field("Making Charges (₹)").fill("-2500");
  await expect(form.getByRole("button", { name: "Save invoice" })).toBeDisabled();
  await field("Making Charges (₹)").fill("2500");
  await field("HUID (Hallmark ID)").fill("ab12cd");
  await expect(field("Rate")).toHaveValue("56500");
  await expect(form.frameLocator("iframe").locator("body")).toContainText("₹58,195");

  await page.keyboard.press("Control+s");
  await expect(form).toBeHidden();
  const line = await store.evaluate((biz) => biz.getState().invoices[0].items[0]);
  const shown = { metal: "Gold", purity: "22K", huid: "AB12CD" };
  expect(line).toMatchObject({ ...shown, netWt: 8, wastageValue: 6000, rate: 56_500 });
});
