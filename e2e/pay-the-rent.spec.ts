import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openShop, unlock } from "./pages/shop";
import { visit } from "./pages/tour";

test("the rent is set up once, paid once, and falls due again the next month", async ({ page }) => {
  await page.clock.setSystemTime("2026-03-06T10:00:00+05:30");
  const store = await openShop(page);
  await visit(page, { path: "/expenses" });
  await expect(page.getByText("0 entries · ₹0 this month.")).toBeVisible();

  // Shown in Hindi, the category is still stored as the word that the filter knows.
  const { keyboard } = page;
  await store.evaluate((biz) => biz.getState().setLang("hi"));
  await page.getByRole("button", { name: "+ Add" }).press("Enter");
  await expect(page.getByRole("dialog").getByRole("option").first()).toHaveText("किराया");
  await keyboard.type("Shop Rent");
  await keyboard.press("Tab");
  await keyboard.type("18,000");
  await expectAccessible(page);
  await keyboard.press("Enter");
  await expect(page.getByRole("list", { name: "हर महीने के बिल" })).toBeVisible();
  await store.evaluate((biz) => biz.getState().setLang("en"));
  const rent = page.getByRole("list", { name: "Recurring bills" }).getByRole("listitem");
  await expect(rent).toContainText("Shop Rent · monthlyOverdue since 5 Mar 2026₹18,000");
  await expectAccessible(page);

  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await expect(button("Delete recurring")).toBeHidden();
  await button("Pause").click();
  await expect(page.getByText("Recurring bills (0 active)")).toBeVisible();
  await expect(button("Pay")).toBeHidden();
  await button("Resume").click();
  await button("Pay").dblclick();
  await expect(rent).toContainText("Paid for this period");

  await button("Expense").click();
  await expect(button("Save expense")).toBeDisabled();
  await keyboard.type("720.50");
  await keyboard.press("Escape");
  await page.getByRole("link", { name: "Staff" }).first().click();
  await button("Keep typing").click();
  await button("Expense").click();
  await page.getByRole("radio", { name: "Utilities" }).check();
  await page.getByRole("radio", { name: "UPI" }).check();
  await page.getByLabel("Date").fill("");
  await keyboard.press("Control+s");
  await expect(page.getByRole("dialog")).toBeHidden();

  await page.reload();
  await unlock(page);
  const entries = page.getByRole("list", { name: "Expenses" }).getByRole("listitem");
  await expect(entries).toHaveText([
    "Utilities6 Mar 2026 · UPI− ₹720.50",
    "Rent6 Mar 2026 · Shop Rent (2026-03-05)− ₹18,000",
  ]);
  await page.getByLabel("Category").selectOption("Rent");
  await expect(entries).toHaveText([/^Rent/]);
  await expect(page.getByText("2 entries · ₹18,720.50 this month.")).toBeVisible();

  await page.clock.setSystemTime("2026-04-02T10:00:00+05:30");
  await visit(page, { path: "/more" });
  await visit(page, { path: "/expenses" });
  await expect(rent).toContainText("Due in 3d · 5 Apr 2026");
  await expect(page.getByText("No expenses here")).toBeVisible();

  await button("Expense").click();
  await keyboard.type("250");
  await page.getByLabel("Date").fill("2026-03-31");
  await keyboard.press("Control+s");
  await expect(page.getByText("Saved in March 2026.")).toBeVisible();
  await expect(page.getByText("No expenses here")).toBeVisible();

  await button("Pause").click();
  await button("Delete recurring").click();
  await expect(rent).toBeHidden();
  await page.getByLabel("Month").fill("2026-03");
  await button("Delete expense").first().click();
  await expect(page.getByText("3 entries")).toBeVisible();
  await page.getByRole("alertdialog").getByRole("button", { name: "Remove" }).click();
  await expect(page.getByText("2 entries · ₹18,720.50 this month.")).toBeVisible();
});
