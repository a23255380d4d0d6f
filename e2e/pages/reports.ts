import type { Page } from "@playwright/test";
import { visit } from "./tour";

/** Opens the report of a month, "2025-07". */
export async function openMonthReport(page: Page, month: string) {
  await visit(page, { path: "/reports" });
  await page.getByRole("tab", { name: "Monthly" }).click();
  await page.getByLabel("Month", { exact: true }).fill(month);
}

/** Opens the report from a day until today. */
export async function openReportSince(page: Page, day: string) {
  await visit(page, { path: "/reports" });
  await page.getByRole("tab", { name: "Custom" }).click();
  await page.getByLabel("From", { exact: true }).fill(day);
}

/** The amount of a line of the statement of profit and loss. */
export const amountOf = (page: Page, line: string) => page.getByRole("term").filter({ hasText: line }).locator("+ dd");
