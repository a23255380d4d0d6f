import { expect, test } from "./pages/app";
import { expectAccessible } from "./pages/accessible";
import { openShop } from "./pages/shop";

test("an item with packs and batches is added by keyboard, sold, corrected, and everything about it is right", async ({
  page,
  context,
}) => {
  await context.route(/open(food|beauty)facts/, (route) => route.abort());
  const store = await openShop(page);
  await page.getByRole("link", { name: "Inventory" }).first().click();
  await expect(page.getByText("Add your first item")).toBeVisible();

  const { keyboard } = page;
  const editor = page.getByRole("dialog", { name: "Add item" });
  await page.getByRole("button", { name: "Add item", exact: true }).press("Enter");
  await expect(editor.getByLabel("Find a product by name or barcode")).toBeFocused();
  await keyboard.type("Jhilmil Bath Soap");
  await expect(editor).toContainText("No match, or no connection just now");
  await keyboard.press("Enter");
  await expect(editor.getByLabel("Selling price")).toBeFocused();
  await keyboard.press("Control+s");
  await expect(editor.getByRole("alert")).toHaveText("Selling price must be more than zero.");
  await keyboard.type("25");
  await editor.getByLabel("Purchase price").fill("20");
  await expect(editor).toContainText("You make ₹5 on every pieces sold");
  await editor.getByText("Packing, batch & expiry").press("Enter");
  await editor.getByLabel("Track batch & expiry").press("Space");
  await editor.getByLabel("Pieces in one pack").fill("48");
  await editor.getByLabel("Opening stock").fill("1,000");
  await expectAccessible(page);
  await keyboard.press("Enter");
  await expect(editor).toBeHidden();
  await expect(page.getByRole("status")).toContainText("Item added");

  const row = page.getByRole("list", { name: "Inventory" }).getByRole("listitem");
  await expect(row).toContainText("20 box + 40 pcs");
  await row.getByRole("button", { name: /^Jhilmil/ }).press("Enter");
  const detail = page.getByRole("dialog", { name: "Jhilmil Bath Soap", exact: true });
  await detail.getByText("Tag stock already on the shelf").click();
  await detail.getByLabel("Batch no").fill("B1");
  await detail.getByLabel("Expiry month").fill("2020-01");
  await detail.getByLabel("Quantity").fill("100");
  await detail.getByLabel("Quantity").press("Enter");
  await expect(detail.getByRole("listitem").filter({ hasText: "B1" })).toContainText("Exp 01/2020 · worth ₹2,000");

  // The editor stays open while the counter sells; what it does not change, it leaves alone.
  await detail.getByRole("button", { name: "Edit" }).click();
  const edited = page.getByRole("dialog", { name: "Edit Jhilmil Bath Soap" });
  await edited.getByLabel("Selling price").fill("26");
  await store.evaluate((biz) => {
    const [soap] = biz.getState().products;
    const line = { productId: soap.id, name: soap.name, qty: 96, price: 25, cost: 20 };
    const sale = { date: "2026-07-17", time: "11:30", customer: "Sri Traders", amount: 2400, cost: 1920, mode: "cash" };
    biz.getState().addSale({ ...sale, lines: [line] });
  });
  await edited.getByRole("button", { name: "Save changes" }).click();
  await expect(row).toContainText("18 box + 40 pcs");
  await expect(row).toContainText("₹26/pc");

  await row.getByRole("button", { name: "Adjust stock for" }).click();
  const adjust = page.getByRole("dialog", { name: "Adjust Jhilmil Bath Soap" });
  await adjust.getByRole("button", { name: "Wastage" }).click();
  await adjust.getByLabel("How much (pcs)").fill("4");
  await expect(adjust).toContainText("After this change the shelf will hold 900 pcs.");
  await keyboard.press("Enter");
  await expect(adjust).toBeHidden();

  await expectAccessible(page);
  await page.getByRole("button", { name: "Jhilmil Bath Soap · B1 expired" }).click();
  await detail.getByRole("button", { name: "Write off" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Write off" }).click();
  await expect(detail).toContainText("16 box + 32 pcs");
  await expect(detail).toContainText("Sold −96 pcs");
  await expect(detail).toContainText("Expired, written off · Batch B1");
  await expect(detail).toContainText("96 sold · ₹2,400 earned");
  await expect(detail).toContainText("Stock here has moved 4 times");
  await expectAccessible(page);
});
