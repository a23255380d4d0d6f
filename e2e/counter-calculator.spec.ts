import type { Page } from "@playwright/test";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop } from "./pages/shop";
import { visit } from "./pages/tour";

test.use({ permissions: ["clipboard-read", "clipboard-write"] });

const button = (page: Page, name: string) => page.getByRole("main").getByRole("button", { name, exact: true });
const key = (page: Page, name: string) => page.getByRole("group", { name: "Keypad" }).getByText(name, { exact: true });
const said = (page: Page, text: string) => page.getByRole("status").filter({ hasText: text });
const display = (page: Page, name: string) => page.getByRole("status", { name });

test.describe("on a phone", () => {
  test.use({ viewport: { width: 360, height: 780 }, hasTouch: true, isMobile: true });

  test("a bill with change, by thumb", async ({ page }) => {
    const tap = async (keys: string) => {
      for (const name of keys.split(" ")) await key(page, name).tap();
    };
    await openShop(page);
    await visit(page, { path: "/calculator" });
    await expect(button(page, "Cash given")).toBeDisabled();

    await tap("3 5 0 9");
    await button(page, "Backspace, hold to delete faster").tap();
    await tap("Add");
    await expect(said(page, "Bill total")).toHaveText("Bill total 1 line · GST ₹63 ₹413");

    await button(page, "Qty x Rate").tap();
    await tap("3 Qty 3 3 . 3 3 3 Add 7 Qty 9 Add");
    await button(page, "Remove line").first().tap();
    await expect(page.getByRole("list", { name: "Tape" }).getByRole("listitem")).toHaveText([
      /^3 x ₹33.33₹100/,
      /^Item₹350/,
    ]);
    await button(page, "5%").tap();
    await expect(said(page, "Bill total")).toHaveText("Bill total 2 lines · GST ₹22.50 ₹472.50");
    await tap("Copy");
    await expect(said(page, "copied")).toHaveText("Bill total copied — ₹472.50");
    expect(await page.evaluate(() => navigator.clipboard.readText())).toBe("472.5");

    await button(page, "Cash given").tap();
    await tap("4 00");
    await expect(said(page, "Still to pay")).toHaveText("Still to pay ₹72.50");
    await expectAccessible(page);
    await tap("Clear 5 00");
    await expect(said(page, "Return this")).toHaveText("Return this ₹27.50");
    await expectAccessible(page);
    await tap("New");
    await expect(page.getByText("No lines yet. Type an amount and press Add.")).toBeVisible();
  });
});

test("GST from the keyboard, a held backspace, and the small calculators", async ({ page }) => {
  await page.clock.install();
  await openShop(page);
  await visit(page, { path: "/calculator" });
  await page.keyboard.press("Enter");
  await expect(said(page, "copied")).toHaveText("Bill total copied — ₹0");

  await page.getByRole("tab", { name: "GST & Discount" }).click();
  await page.keyboard.type("1234567,89");
  const amount = display(page, "Amount before GST");
  await expect(amount).toHaveText("12,34,567.89");

  await test.step("a rate may begin like a slab", async () => {
    const other = page.getByLabel("Any other slab");
    await other.pressSequentially("12.5");
    await expect(page.getByText("Customer pays").locator("..")).toContainText("₹13,88,888.88");
    await other.fill("5");
    await other.blur();
    await expect(other).toHaveValue("");
    await expect(button(page, "5%")).toHaveAttribute("aria-pressed", "true");
  });

  await test.step("a field and a dialog keep their keys", async () => {
    await page.getByLabel("Any other slab").pressSequentially("3x");
    await expect(page.getByText("GST on top at 3%")).toBeVisible();
    await page.keyboard.press("Control+k");
    await page.getByRole("dialog").getByRole("button").first().focus();
    await page.keyboard.press("5");
    await page.keyboard.press("Escape");
    await expect(page.getByRole("dialog")).toBeHidden();
    await expect(amount).toHaveText("12,34,567.89");
  });

  await test.step("backspace repeats until the pointer leaves it", async () => {
    await button(page, "Backspace, hold to delete faster").hover();
    await page.clock.pauseAt(await page.evaluate(() => Date.now() + 10_000));
    await page.mouse.down();
    await page.clock.runFor(399);
    await expect(amount).toHaveText("12,34,567.8");
    await page.clock.runFor(1 + 3 * 70);
    await expect(amount).toHaveText("1,23,456");
    await page.mouse.move(0, 0);
    await page.clock.runFor(1000);
    await page.mouse.up();
    await page.clock.resume();
    await expect(amount).toHaveText("1,23,456");
  });

  await button(page, "Save to tape").click();
  await page.getByRole("tab", { name: "Tape" }).click();
  await page.getByRole("button", { name: /^GST entry/ }).click();
  await expect(page.getByText("Customer pays").locator("..")).toContainText("₹1,27,159.68");
  await page.keyboard.press("Escape");
  await expect(amount).toHaveText("0");

  await button(page, "EMI, SIP, margin, discount and breakeven").click();
  await button(page, "Breakeven").click();
  const breakeven = page.getByRole("region", { name: "Breakeven" });
  const cost = breakeven.getByLabel("Cost", { exact: true });
  await cost.fill("301");
  await cost.hover();
  await page.mouse.wheel(0, 100);
  await expect(cost).not.toBeFocused();
  await expect(breakeven).toContainText("252 units/mo");
  await button(page, "Reset").click();
  await expect(breakeven).toContainText("250 units/mo");
  await cost.fill("1");
  await button(page, "Margin").click();
  await expect(page.getByRole("region", { name: "Margin" })).toContainText("Margin 27.3%");
  await expectAccessible(page);

  await page.getByRole("link", { name: "Home" }).first().press("Enter");
  await expect(page).toHaveURL("/");
});
