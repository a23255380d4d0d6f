import type { Page } from "@playwright/test";
import type { Product } from "../src/store/records/stock";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { countShelf, fileUnder, openCount, pickItems, scan } from "./pages/inventory";
import { openShop, storeOf, unlock } from "./pages/shop";

const ITEMS: Partial<Product>[] = [
  { name: "Soap", barcode: "8901", stock: 5, category: "Bath", supplier: "Ujala", supplierPhone: "9000000001" },
  { name: "Poha", sku: "PH-1", stock: 4, unit: "kg", category: "Grains" },
  { name: "Tea", barcode: "8902", stock: 0, category: " Drinks " },
  { name: "Delivery", sku: "VAN", kind: "service", category: "Drinks" },
];

async function openInventory(page: Page) {
  const store = await openShop(page);
  await store.evaluate((biz, items) => {
    const blank = { kind: "product", name: "", sku: "", price: 25, cost: 20, stock: 0, lowAt: 0 } as const;
    for (const item of items) biz.getState().addProduct({ ...blank, ...item });
  }, ITEMS);
  await page.getByRole("link", { name: "Inventory" }).first().click();
  return store;
}

async function itemsAfterReload(page: Page) {
  await page.reload();
  await unlock(page);
  return (await storeOf(page)).evaluate((biz) => biz.getState().products);
}

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
const said = (page: Page, text: string) => expect(page.getByText(text, { exact: true })).toBeVisible();

test("a shelf is counted in two goes, an unknown code becomes an item, and the books follow", async ({ page }) => {
  const product = { code: "8901234567890", brands: "Titli", product_name: "Salt", quantity: "1 kg" };
  await page.route(/open(food|beauty)facts/, (route) => route.fulfill({ json: { status: 1, product } }));
  await openInventory(page);
  const count = await openCount(page);
  await scan(page, product.code, product.code);
  await expect(count).toContainText("Last: Unknown code 8901234567890");
  await expect(button(page, "Nothing to correct yet")).toBeDisabled();
  await expect(button(page, "Start over")).toBeHidden();
  await scan(page, "8901", " ph-1", "8901", "8901", "8902");
  await button(page, "One less Tea").click();
  await expect(count.getByLabel("Counted Tea")).toHaveValue("0");

  await page.keyboard.press("Escape");
  await page.getByRole("link", { name: "Invoices" }).first().click();
  await page.getByRole("link", { name: "Inventory" }).first().click();
  await openCount(page);
  await count.getByRole("button", { name: "Add item" }).click();
  await expect(count.getByLabel("Item name")).toHaveValue("Titli Salt 1 kg");
  await count.getByLabel("Sale price").fill("18.50");
  await expectAccessible(page);
  await page.keyboard.press("Enter");
  await scan(page, product.code);

  await count.getByLabel("Counted Poha").fill("");
  await page.keyboard.type("4.25x\n");
  await page.keyboard.press("Control+s");
  await expect(count.getByRole("alert")).toHaveText("Counted Poha: “4.25x” is not a number.");
  await expect(button(page, "Save count (3 changes)")).toBeDisabled();
  await page.keyboard.press("Backspace");
  await expect(count.getByRole("listitem")).toHaveText([
    "SoapBooks 5 pcs · -2",
    "PohaBooks 4 KG · +0.25",
    "TeaBooks 0 pcs",
    "Titli Salt 1 kgBooks 0 pcs · +3",
  ]);
  await page.keyboard.press("Control+s");
  await said(page, "Stock count saved: 3 items corrected");

  await countShelf(page, [{ code: "8902", name: "Tea", qty: 12 }]);
  await said(page, "Stock count saved: 1 item corrected");
  const items = await itemsAfterReload(page);
  expect(items.map((item) => item.stock)).toEqual([3, 4.25, 12, 0, 3]);
  expect(items[0].stockLog?.at(-1)).toMatchObject({ delta: -2, reason: "adjust", note: "Stock count", after: 3 });
  expect(items[4]).toMatchObject({ name: "Titli Salt 1 kg", barcode: product.code, price: 18.5, cost: 0 });
});

test("a scan after a correction by hand counts its own item, and a service is not counted", async ({ page }) => {
  await openInventory(page);
  const count = await openCount(page);
  await scan(page, "8901");
  await button(page, "One more Soap").click();
  await scan(page, "8902");
  await count.getByLabel("Counted Tea").fill("7");
  await page.keyboard.press("Enter");
  await scan(page, "8901", "van");
  await expect(count).toContainText("Last: Delivery is a service, which has no stock");
  await expect(count.getByRole("listitem")).toHaveText(["SoapBooks 5 pcs · -2", "TeaBooks 0 pcs · +7"]);
});

test("a change of many items is not called done when the disk has not taken it", async ({ page }) => {
  const store = await openInventory(page);
  await store.evaluate((biz) => biz.setState({ whenStored: async () => false }));
  await fileUnder(page, "Daily", "Soap", "Poha");
  await button(page, "Manage").click();
  await page.getByRole("listitem", { name: "Daily" }).getByRole("button", { name: "Remove" }).click();
  await expect(page.getByText("Not stored on this device yet.").first()).toBeVisible();
  expect(await page.getByText(/moved to Daily|removed from/).count()).toBe(0);
});

test("each business keeps its own count", async ({ page }) => {
  const store = await openInventory(page);
  const count = await openCount(page);
  await scan(page, "8901", "8901", "77");
  await page.keyboard.press("Escape");

  const first = await store.evaluate(async (biz) => {
    const { activeBizId, products } = biz.getState();
    await biz.getState().createBusiness({ name: "Second Shop", owner: "Asha", type: "Wholesale" });
    biz.getState().addProduct(products[0]);
    return activeBizId!;
  });
  await page.getByRole("link", { name: "Inventory" }).first().click();
  await countShelf(page, [{ code: "8901", name: "Soap", qty: 9 }]);

  await store.evaluate((biz, id) => biz.getState().switchBusiness(id), first);
  await page.getByRole("link", { name: "Inventory" }).first().click();
  await openCount(page);
  await expect(count.getByRole("listitem")).toHaveText(["77×1Add item", "SoapBooks 5 pcs · -3"]);
  await button(page, "Start over").click();
  await expect(count.getByRole("listitem")).toHaveCount(0);
});

test("picked items get a supplier, are archived, restored and deleted", async ({ page }) => {
  await openInventory(page);
  const dialog = page.getByRole("dialog", { name: /selected$/ });
  const bar = await pickItems(page, "Soap");
  await expect(bar).toBeFocused();
  await button(page, "See out of stock").click();
  await button(page, "Drinks").click();
  await expect(bar).toContainText("1 selected");
  await page.getByRole("tab", { name: "Out" }).click();
  await expect(bar).toBeHidden();
  await page.getByRole("tab", { name: "All" }).click();
  await button(page, "All").click();

  await pickItems(page, "Soap", "Poha");
  await button(page, "Category / supplier").click();
  await button(page, "Apply category").click();
  await said(page, "Type a category name first");
  await button(page, "Apply supplier").click();
  await said(page, "Type a supplier name first");
  await dialog.getByLabel("Supplier name").fill(" Dhanraj Mills ");
  await page.keyboard.press("Enter");
  await said(page, "Supplier set on 2 items");

  await pickItems(page, "Soap");
  await expectAccessible(page);
  await button(page, "Select all 3").click();
  await button(page, "Deselect Poha").click();
  await button(page, "Archive").click();
  await said(page, "2 archived");
  await page.getByRole("tab", { name: "Archived" }).click();
  await pickItems(page, "Soap");
  await button(page, "Restore").click();
  await said(page, "1 restored");

  // Escape only cancels the question; the next one closes the dialog and drops the selection.
  await pickItems(page, "Tea");
  await button(page, "Delete").click();
  await expectAccessible(page);
  await button(page, "Delete all").click();
  await page.keyboard.press("Escape");
  await expect(page.getByRole("alertdialog")).toBeHidden();
  await expect(dialog).toContainText("applies to all 1 selected item at once");
  await page.keyboard.press("Escape");
  await expect(dialog).toBeHidden();
  await pickItems(page, "Tea");
  await button(page, "Delete").click();
  await button(page, "Delete all").click();
  await button(page, "Delete 1 item").click();
  await said(page, "1 item deleted");

  const items = await itemsAfterReload(page);
  expect(items.map(({ name, status, supplier, supplierPhone }) => [name, status, supplier, supplierPhone])).toEqual([
    ["Soap", "active", "Dhanraj Mills", undefined],
    ["Poha", undefined, "Dhanraj Mills", undefined],
    ["Delivery", undefined, undefined, undefined],
  ]);
});

test("categories are given, renamed, merged and removed, on services too", async ({ page }) => {
  const store = await openInventory(page);
  const filed = () => store.evaluate((biz) => biz.getState().products.map((item) => item.category ?? "none"));
  const manager = page.getByRole("dialog", { name: "Manage categories" });
  const act = (category: string, name: string) =>
    manager.getByRole("listitem", { name: category }).getByRole("button", { name }).click();
  await fileUnder(page, " Daily ", "Soap", "Poha");
  await said(page, "2 items moved to Daily");

  await button(page, "Manage").click();
  await act("Drinks", "Rename");
  await page.keyboard.press("End");
  await page.keyboard.type(" hot ");
  await manager.getByLabel("Add a category").fill("Pooja");
  await page.keyboard.press("Enter");
  await said(page, "Pooja ready — pick it while adding an item");
  await button(page, "Manage").click();
  await act("Daily", "Merge");
  await manager.getByLabel("Choose a category").selectOption("Drinks");
  await expectAccessible(page);
  await act("Drinks", "Save");
  await said(page, "Drinks renamed to Drinks hot");
  expect(await filed()).toEqual(["Daily", "Daily", "Drinks hot", "Drinks hot"]);

  await expect(button(page, "Merge into …")).toBeDisabled();
  await manager.getByLabel("Choose a category").selectOption("Drinks hot");
  await button(page, "Merge into Drinks hot").click();
  await said(page, "2 moved to Drinks hot");
  await expect(button(page, "Merge")).toBeDisabled();
  await act("Drinks hot", "Remove");
  await said(page, "Drinks hot removed from 4 items");
  await expect(manager).toContainText("No categories yet.");
  expect(await filed()).toEqual(["none", "none", "none", "none"]);
});
