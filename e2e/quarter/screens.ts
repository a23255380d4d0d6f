import type { Page } from "@playwright/test";
import { expect } from "../pages/app";
import { openBank } from "../pages/bank";
import { closeKhata, expectBalance, openKhata } from "../pages/khata";
import { print } from "../pages/print";
import { expectKhata, openSupplierKhata } from "../pages/purchases";
import { amountOf, openMonthReport, openReportSince } from "../pages/reports";
import { figureOf } from "../pages/staff";
import { visit } from "../pages/tour";
import * as hand from "./figures";

/** Rupees as India writes them, with paise only where there are some. */
function rs(amount: number) {
  const minimumFractionDigits = Number.isInteger(amount) ? 0 : 2;
  return amount.toLocaleString("en-IN", { style: "currency", currency: "INR", minimumFractionDigits });
}
const whole = (amount: number) => rs(Math.round(amount));

/** Every page that tells of money, on the evening of 30 June. */
export async function expectScreens(page: Page) {
  await expectHome(page);
  await expectKhatas(page);
  await expectSuppliers(page);
  await expectBankBook(page);
  await expectPayroll(page);
  await expectReports(page);
  await expectAnalytics(page);
}

async function expectHome(page: Page) {
  const { LAST_WEEK, SURAT, RANGOLI, MEENA } = hand;
  await visit(page, { path: "/" });
  const card = (name: string) => page.getByRole("main").getByRole("region", { name });
  await expect(page.locator(".stat")).toHaveText([
    `Sales this week${whole(LAST_WEEK.revenue)}▲ ${LAST_WEEK.revenueUp}% vs before`,
    `Profit${whole(LAST_WEEK.profit)}▲ ${LAST_WEEK.profitUp}% after stock and expenses`,
    `To collect${whole(hand.TO_COLLECT)} 3 parties owe you`,
    new RegExp(`^Pending orders${whole(hand.STILL_ORDERED)} 1 order`),
  ]);
  await expect(card("Who owes the most").locator(".home-meter")).toHaveText([
    `Surat Provisions${rs(SURAT.due)}`,
    `Rangoli General Store${rs(RANGOLI.due)}`,
    `Meena Kirana${rs(MEENA.due)}`,
  ]);
  await expect(card("Stock to reorder")).toContainText(`Basmati Rice${hand.STOCK.rice} left`);
}

async function expectKhatas(page: Page) {
  await visit(page, { path: "/crm?tab=khata" });
  await expect(page.getByRole("main")).toContainText(`Total due${rs(hand.TO_COLLECT)}`);
  const parties = { "Surat Provisions": hand.SURAT, "Rangoli General Store": hand.RANGOLI, "Meena Kirana": hand.MEENA };
  for (const [name, { due, ages }] of Object.entries(parties)) {
    const khata = await openKhata(page, name);
    await expectBalance(khata, rs(due));
    await expect(khata.getByRole("definition")).toHaveText(ages.map(rs));
    const statement = await print(khata.getByRole("button", { name: "Print statement" }));
    expect(statement).toContain(`Balance due ${rs(due)}`);
    expect(statement.match(/(?<=\d\+? days\s+)₹\S+/g)).toEqual(ages.map(rs));
    expect(statement.match(/₹\S+/g)?.at(-1)).toBe(rs(due));
    await closeKhata(page);
  }
}

async function expectSuppliers(page: Page) {
  const { K101, DN1 } = hand;
  await visit(page, { path: "/purchases" });
  await expect(page.getByText(`2 bills · ${rs(hand.TO_PAY)} to pay suppliers.`)).toBeVisible();
  await expectKhata(await openSupplierKhata(page, "Kesar Mills"), [
    ["Opening balance", "₹20,000", "", "₹20,000"],
    ["Bill K-101", rs(K101.total), "", rs(hand.sum(20_000, K101.total))],
    ["Paid with bill (CASH)", "", "₹30,000", rs(hand.sum(20_000, K101.total, -30_000))],
    ["CHEQUE · Chq 007001", "", "₹40,000", rs(hand.sum(hand.OWED_TO_KESAR, DN1.total))],
    ["Return DN-0001", "", rs(DN1.total), rs(hand.OWED_TO_KESAR)],
  ]);
  await closeKhata(page);
}

async function expectBankBook(page: Page) {
  await openBank(page, "Cheques");
  await expect(page.locator(".stat")).toHaveText([
    /^To collect₹30,000\s?1 received$/,
    /^To pay out₹0\s?0 given$/,
    /^Bounced1\s?₹25,000$/,
  ]);
  await page.getByRole("button", { name: "All", exact: true }).click();
  await expect(page.getByRole("article")).toHaveText([
    /^Surat Provisions.*Chq 118822.*\+₹30,000Not cleared/,
    /^Kesar Mills.*Chq 007001.*cleared 23 May 2025−₹40,000Cleared/,
    /^Rangoli General Store.*Chq 004512.*bounced 19 May 2025\+₹25,000Bounced$/,
  ]);
  await openBank(page, "Match bank statement");
  await expect(page.getByRole("list", { name: "Not yet seen in the bank" }).getByRole("listitem")).toHaveText([
    /^Surat Provisions27 Jun 2025 · CHEQUE.*\+₹30,000$/,
    "Rangoli General Store10 Jun 2025 · UPI+₹15,000",
    "Surat Provisions12 May 2025 · UPI+₹20,000",
  ]);
}

async function expectPayroll(page: Page) {
  const { earned, advance, paid } = hand.WAGE;
  await visit(page, { path: "/salary" });
  await page.getByRole("button", { name: "Previous" }).click();
  await expect(page.getByRole("list", { name: "Payroll" })).toContainText(`${rs(paid)}${rs(earned)} − ${rs(advance)}`);
  await expect(figureOf(page, "Paid")).toHaveText(rs(paid));
}

async function expectReports(page: Page) {
  async function expectStatement({ revenue, gst, cost, expense, wear, net }: typeof hand.QUARTER) {
    await expect(page.locator(".stat .value")).toHaveText([revenue, cost, expense, net].map(rs));
    await expect(amountOf(page, "Less: depreciation")).toHaveText(`− ${rs(wear)}`);
    await expect(amountOf(page, "GST collected")).toHaveText(rs(gst));
  }
  for (const [month, figures] of Object.entries({ "2025-04": hand.APRIL, "2025-05": hand.MAY, "2025-06": hand.JUNE })) {
    await openMonthReport(page, month);
    await expectStatement(figures);
  }
  await openReportSince(page, "2025-04-01");
  await expectStatement(hand.QUARTER);
  await expect(amountOf(page, "Profit before depreciation")).toHaveText(rs(hand.TRADING_PROFIT));
  await expect(amountOf(page, "Stock bought via Expenses")).toHaveText(rs(hand.SPENT.looseGoods));
  await expect(page.getByRole("list", { name: "Rate-wise tax" }).getByRole("listitem")).toHaveText(
    hand.BY_RATE.map(({ rate, taxable, gst }) => `${rate}% GSTtaxable ${rs(taxable)} · tax ${rs(gst)}`),
  );
}

async function expectAnalytics(page: Page) {
  const { QUARTER, LAST_WEEK, SPENT } = hand;
  const figures = ["Revenue", "Expenses", "Profit", "Sales"].map((name) => figureOf(page, name));
  const windows = {
    // They begin on 2 April, before the first sale.
    "90 days": [rs(QUARTER.revenue), rs(QUARTER.expense), rs(hand.TRADING_PROFIT), "5"],
    "7 days": [rs(LAST_WEEK.revenue), rs(SPENT.fuel), rs(LAST_WEEK.profit), "1"],
  };
  await visit(page, { path: "/analytics" });
  for (const [name, expected] of Object.entries(windows)) {
    await page.getByRole("button", { name }).click();
    for (const [at, figure] of figures.entries()) await expect(figure).toHaveText(expected[at]);
  }
}
