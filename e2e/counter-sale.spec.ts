import type { Page } from "@playwright/test";
import { expect, test } from "./pages/app";
import { print } from "./pages/print";
import { openShop, storeOf, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).last();

test.describe("with one thumb", () => {
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("a first product is sold on udhar, the slip printed, the buyer reminded and the money collected", async ({
    page,
    context,
  }) => {
    const store = await openShop(page);
    await visit(page, { path: "/sales" });
    const dialog = page.getByRole("dialog");
    const field = (name: string) => dialog.getByRole("textbox", { name });

    await button(page, "Add your first product").tap();
    await field("Product name").fill("Toor Dal");
    await field("Sell price").fill("118.50");
    await field("Cost price").fill("100");
    await field("Opening stock").fill("9");
    await dialog.getByRole("button", { name: "Add item" }).tap();
    await button(page, "Stock in").tap();
    const strip = page.getByRole("list", { name: "Your products" });
    await expect(strip).toHaveText("Toor Dal ₹118.50 · margin ₹18.5010Edit");

    await button(page, "New sale").tap();
    await field("Customer").fill("मीना जोशी");
    await dialog.getByLabel("Add product").selectOption({ label: "Toor Dal · ₹118.50 (stock 10)" });
    await button(page, "Increase").tap();
    await button(page, "Manual").tap();
    await field("Price").fill("5");
    await dialog.getByRole("button", { name: "Credit" }).tap();
    await expect(dialog).toContainText("Total ₹242 Credit Profit ₹42");
    await expect(button(page, "Save sale")).toBeInViewport({ ratio: 1 });
    await button(page, "Save sale").tap();
    // "Print / PDF" comes to lie under the same thumb, and a tap that follows at once is taken for a double tap on "Save".
    await page.waitForTimeout(600);

    const slip = await print(button(page, "Print / PDF"), (it) => it.tap());
    for (const text of ["मीना जोशी", "Toor Dal", "₹237", "₹242"]) expect(slip).toContain(text);
    const [picture] = await Promise.all([page.waitForEvent("download"), button(page, "Download PNG").tap()]);
    expect(picture.suggestedFilename()).toMatch(/^receipt-\w{6}\.png$/);
    await button(page, "Close").tap();
    await expect(strip.getByText("8", { exact: true })).toBeVisible();

    await page.getByRole("tab", { name: "Credit (₹242)" }).tap();
    await button(page, /^मीना जोशी.*not reminded/).tap();
    await context.route("https://wa.me/**", (route) => route.fulfill({ body: "" }));
    for (const _ of ["first", "again"]) {
      const [chat] = await Promise.all([
        context.waitForEvent("page"),
        page.getByRole("link", { name: "Remind" }).tap(),
      ]);
      await chat.close();
      await expect(page.getByText("reminded", { exact: true })).toBeVisible();
    }
    await button(page, "Mark collected").tap();
    await dialog.getByRole("button", { name: "UPI" }).tap();
    await button(page, "Mark collected via UPI").tap();
    await expect(page.getByRole("tab", { name: "Credit (₹0)" })).toBeVisible();
    await page.getByRole("tab", { name: "Sales" }).tap();
    await expect(page.getByRole("list", { name: "Sales" })).toContainText(/CreditPaid ₹242.*Collected · .* \(UPI\)/);
    expect(await store.evaluate((biz) => biz.getState().sales)).toMatchObject([
      { amount: 242, cost: 200, qty: 3, collectedMode: "upi", lines: [{ name: "Toor Dal" }, { name: "Item" }] },
    ]);
  });

  test("a shop with barcodes comes straight to the counter, but only once", async ({ page }) => {
    const store = await openShop(page);
    await store.evaluate((biz) =>
      biz.getState().addProduct({ kind: "product", name: "Tea", barcode: "8901030865275", price: 250, stock: 9 }),
    );
    await visit(page, { path: "/sales" });
    await page.getByRole("dialog", { name: "Scan & sell" }).getByRole("button", { name: "Close" }).tap();
    await visit(page, { path: "/more" });
    await visit(page, { path: "/sales" });
    await button(page, "Stock in").tap();
    await expect(page.getByRole("dialog")).toHaveCount(0);
  });
});

test("F2 on any page opens the counter, and the quick bill in a shop without goods", async ({ page }) => {
  const store = await openShop(page);
  await page.keyboard.press("F2");
  await expect(page.getByRole("dialog", { name: "Scan & sell" })).toBeVisible();
  await page.keyboard.press("Escape");

  await store.evaluate((biz) => biz.setState(({ business }) => ({ business: { ...business, sells: "services" } })));
  await visit(page, { path: "/more" });
  await page.keyboard.press("F2");
  await expect(page.getByRole("dialog", { name: "New sale" })).toContainText("Add manual line");
  await expect(page.getByText("Your products")).toHaveCount(0);
});

test("staff sell and change a price without seeing or spoiling a cost", async ({ page }) => {
  const store = await openShop(page);
  await store.evaluate(async (biz) => {
    biz.getState().addProduct({ kind: "product", name: "Toor Dal", price: 120, cost: 97, stock: 9 });
    biz.getState().addStaff({ name: "Bablu Kumar" });
    await biz.getState().setStaffLogin(biz.getState().staff[0]!.id, "bablu@navrangi.example", "135790", ["sales"]);
    await biz.getState().flushSave();
  });
  await page.goto("/sales");
  await page.getByRole("tab", { name: "Staff" }).click();
  await page.getByLabel("Login email").fill("bablu@navrangi.example");
  await page.getByLabel("Staff PIN").fill("135790");
  await page.keyboard.press("Enter");

  await expect(page.getByRole("list", { name: "Your products" })).toContainText("₹120 · margin —");
  await button(page, "Edit").click();
  await expect(page.getByRole("textbox", { name: "Cost price" })).toHaveValue("—");
  await page.getByRole("textbox", { name: "Sell price" }).fill("125");
  await page.keyboard.press("Enter");
  await button(page, "New sale").click();
  await page.getByLabel("Add product").selectOption({ label: "Toor Dal · ₹125 (stock 9)" });
  await expect(page.getByRole("dialog")).toContainText("Total ₹125 Cash Profit —");
  await page.keyboard.press("Control+s");
  await expect(page.getByRole("dialog", { name: "Receipt" })).toContainText("₹125");
  await page.keyboard.press("Escape");
  await button(page, /^Walk-in.*profit —/).click();
  await expect(page.getByRole("list", { name: "Sales" })).toContainText("Cost—Profit—");

  await page.reload();
  await unlock(page);
  await expect(button(page, /^Walk-in.*profit ₹28/)).toBeVisible();
  expect(await (await storeOf(page)).evaluate((biz) => biz.getState().products)).toMatchObject([
    { price: 125, cost: 97, stock: 8 },
  ]);
});
