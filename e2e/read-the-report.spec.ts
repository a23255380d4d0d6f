import { readFile } from "node:fs/promises";
import type { Page } from "@playwright/test";
import { EMPTY_STATE } from "../src/store/records/document";
import { aSale } from "../src/test/builders";
import { expect, test } from "./pages/app";
import { openFilledShop } from "./pages/shop";
import { visit } from "./pages/tour";

async function openMarch(page: Page, path: string) {
  await page.clock.setFixedTime(new Date("2026-03-10T12:00+05:30"));
  const store = await openFilledShop(page, {
    ...EMPTY_STATE,
    business: { ...EMPTY_STATE.business, name: "Navrangi Traders", type: "Wholesale" },
    sales: [
      aSale({ date: "2026-03-09", amount: 1180, tax: 180, cost: 700 }),
      aSale({ date: "2026-02-28", amount: 2000, cost: 1500, mode: "upi" }),
    ],
    expenses: [{ id: "exp_1", date: "2026-03-05", category: "Rent", amount: 800 }],
  });
  await visit(page, { path });
  return store;
}

test("the owner picks a period, saves its report and prints it without the frame", async ({ page }) => {
  await openMarch(page, "/reports");
  const main = page.getByRole("main");
  const button = (name: string) => page.getByRole("button", { name }).last();
  const saved = async (name: string) => (await Promise.all([page.waitForEvent("download"), button(name).click()]))[0];
  await expect(main).toContainText("March 2026 · revenue ₹1,000 · profit -₹500.");

  const month = page.getByLabel("Month", { exact: true });
  await month.fill("2026-02");
  await month.fill("");
  await month.blur();
  await expect(month).toHaveValue("Feb 2026");
  await expect(main).toContainText("February 2026 · revenue ₹2,000 · profit ₹500.");
  expect(await readFile(await (await saved("CSV")).path(), "utf8")).toContain('"Net profit","500"');
  expect((await saved("Excel")).suggestedFilename()).toBe("ravelkit-report-2026-02-01-to-2026-02-28.xlsx");

  await page.getByRole("tab", { name: "Custom" }).click();
  await page.getByLabel("To", { exact: true }).fill("2026-03-09");
  await expect(main).toContainText("The date cannot be after 9 Mar 2026.");
  await page.getByLabel("From", { exact: true }).fill("2026-02-28");
  await expect(main).toContainText("28 Feb 2026 → 9 Mar 2026 · revenue ₹3,000 · profit ₹0.");

  await page.evaluate(() => (window.print = () => void (document.title = "printed")));
  await button("Print").click();
  await expect(page).toHaveTitle("printed");
  await button("Share").click();
  expect((await saved("Excel")).suggestedFilename()).toBe("ravelkit-report-2026-02-28-to-2026-03-09.xlsx");
  await page.emulateMedia({ media: "print" });
  await expect(page.locator("nav, dialog, button, input").filter({ visible: true })).toHaveCount(0);
  await expect(page.getByText("Total revenue (2 sales)")).toBeVisible();
});

test("the analytics compare a week with the one before, and show staff no profit", async ({ page }) => {
  const store = await openMarch(page, "/analytics");
  await page.getByRole("button", { name: "7 days" }).click();
  const figures = page.locator(".stat");
  await expect(figures).toHaveText([
    "Revenue₹1,000▼ 50% vs before",
    "Expenses₹800",
    "Loss₹500▼ 200% vs before",
    "Sales1▲ 0% vs before",
    "Avg bill₹1,000",
    "Margin-50%costs exceeded revenue",
  ]);
  await store.evaluate((biz) =>
    biz.setState({ session: { kind: "staff", staffId: "s1", name: "Bablu", perms: ["reports"] } }),
  );
  await expect(figures.filter({ hasText: "—" })).toHaveText(["Profit—", "Margin—"]);
});
