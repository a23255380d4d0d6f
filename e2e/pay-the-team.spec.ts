import type { Page } from "@playwright/test";
import { busyShop } from "../src/test/busyShop/busyShop";
import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/app";
import { openFilledShop, openShop, unlock } from "./pages/shop";
import { figureOf, hireByTheDay, openTab, savedCsv, scanned } from "./pages/staff";
import { visit } from "./pages/tour";

const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true }).last();
const tab = (page: Page, name: string) => page.getByRole("tabpanel").getByRole("tab", { name });
const lines = (page: Page, name: string) => page.getByRole("list", { name, exact: true }).getByRole("listitem");

test("a month of one shop: payroll, slip and reports agree before and after paying", async ({ page }) => {
  await page.clock.setSystemTime("2026-07-01T10:00:00+05:30");
  const store = await openShop(page);
  await store.evaluate((biz) => biz.getState().setBusiness({ upiId: "navrangi@example" }));
  await visit(page, { path: "/staff" });
  await addTwoMembers(page);
  await answerLeave(page);
  await giveAdvance(page);

  await page.clock.setSystemTime("2026-07-31T19:00:00+05:30");
  await markTheMonth(page);
  await expectTheSameEverywhere(page, "Pending,N/A,N/A");
  await payRavi(page);
  await page.reload();
  await unlock(page);
  await expectTheSameEverywhere(page, "Paid,UPI,2026-07-31");

  await openTab(page, "Payroll");
  await expect(lines(page, "Payroll").first()).toContainText("UPI · 31 Jul 2026");
  await expect(figureOf(page, "Paid")).toHaveText("₹11,250");
  await expect(figureOf(page, "To pay")).toHaveText("₹12,500");
  await button(page, "Pay ₹12,500").click();
  await expect(page.getByRole("dialog")).toContainText("No UPI or bank details saved for this person.");
  await expect(page.getByRole("dialog").getByRole("img", { name: "UPI QR" })).toHaveCount(0);
  await page.keyboard.press("Escape");

  await button(page, "− ₹1,500").click();
  await expect(page.getByLabel("Staff member").locator(":checked")).toHaveText("Ravi Kale");
  await expect(figureOf(page, "Recovered")).toHaveText("₹1,500");
  await tab(page, "Settled").click();
  await button(page, "Mark as pending again").click();
  await expect(figureOf(page, "Advances to recover")).toHaveText("₹1,500");

  await openTab(page, "Reports");
  await tab(page, "Leave").click();
  expect(await savedCsv(button(page, "Export CSV"))).toEqual([
    "leave-analytics-30days-2026-07-31.csv",
    "Employee Name,Department / Role,Leave Type,Start Date,End Date,Days in Window,Status,Applied On,Decided By,Remark",
    "Meena Bhagat,Cashier,Sick Leave,2026-07-05,2026-07-07,2,approved,2026-07-01,Owner,Approved by manager.",
    "Ravi Kale,Cashier,Sick Leave,2026-07-05,2026-07-07,2,rejected,2026-07-01,Owner,Busy season",
  ]);
});

async function addTwoMembers(page: Page) {
  const form = page.getByRole("dialog");
  await button(page, "Add staff").click();
  await form.getByLabel("Full name").fill("Ravi Kale");
  await form.getByLabel("Phone").fill("9600000001");
  await form.getByLabel("Monthly salary").fill("15000");
  await form.getByLabel("Payment details").fill("ravi@okbank");
  await button(page, "Add member").click();
  await expect(form).toBeHidden();

  await hireByTheDay(page, "Meena Bhagat", 500);
}

async function answerLeave(page: Page) {
  const form = page.getByRole("dialog");
  await openTab(page, "Leave");
  await button(page, "Apply for leave").click();
  await button(page, "Sick").click();
  await form.getByLabel("From").fill("2026-07-05");
  await form.getByRole("textbox", { name: "Reason" }).fill(" Operation ");
  await button(page, "Submit").click();
  await expect(form.getByRole("alert")).toHaveText("The end date is before the start date.");
  await form.getByLabel("To", { exact: true }).fill("2026-07-07");
  await expect(form).toContainText("2 days in total");
  await expectAccessible(page);
  await button(page, "Submit").click();
  await expect(lines(page, "Leave requests")).toContainText(["2 daysSick · 5 Jul 2026 – 7 Jul 2026“Operation”"]);
  await expect(lines(page, "Leave balance").nth(1)).toHaveText("Sick10Used 0 · Pending 2");
  await button(page, "Reject").click();
  await page.keyboard.type("  ");
  await expect(button(page, "Reject")).toBeDisabled();
  await page.keyboard.type("Busy season");
  await button(page, "Reject").click();
  await expect(lines(page, "Leave balance").nth(1)).toHaveText("Sick12Used 0");

  await button(page, "Apply for leave").click();
  await form.getByRole("combobox").selectOption({ index: 1 });
  await form.getByRole("textbox", { name: "Reason" }).fill("Fever");
  await button(page, "Submit").click();
  await button(page, "Approve").click();
  await expect(page.getByText("Leave approved")).toBeVisible();
}

async function giveAdvance(page: Page) {
  await openTab(page, "Advances");
  await button(page, "Give advance").click();
  await page.keyboard.type("100.5");
  await expect(button(page, "Give advance")).toBeDisabled();
  await page.getByRole("textbox", { name: "Amount" }).fill("1500");
  await expectAccessible(page);
  await button(page, "Give advance").dblclick();
  await expect(page.getByText("Advance of ₹1,500 recorded")).toBeVisible();
  await expect(lines(page, "Advances")).toContainText(["₹1,500Pending"]);
}

/** From the 31st back to the 6th. Ravi has one half day; Meena is absent once and on leave twice. */
async function markTheMonth(page: Page) {
  const odd: Record<number, string> = {
    20: "Ravi Kale: Half day",
    15: "Meena Bhagat: Absent",
    7: "Meena Bhagat: Leave",
    6: "Meena Bhagat: Leave",
  };
  await openTab(page, "Attendance");
  for (let day = 31; day >= 6; day--) {
    if (odd[day]) await button(page, odd[day]).press("Enter");
    await button(page, "Mark rest present").press("Enter");
    await button(page, "Previous").press("Enter");
  }
  await tab(page, "Monthly").click();
  await expect(page.getByRole("row").locator("td.n")).toHaveText("25 1 0 0 25.5 23 0 2 1 25".split(" "));
  const [file] = await Promise.all([page.waitForEvent("download"), button(page, "Export Excel").click()]);
  expect(file.suggestedFilename()).toMatch(/attendance-2026-07-01-to-2026-07-31\.xlsx$/);
}

async function payRavi(page: Page) {
  const dialog = page.getByRole("dialog");
  await openTab(page, "Payroll");
  await button(page, "Pay ₹11,250").click();
  await expect(dialog).toContainText("Earned (25.5 days)₹12,750Advance cut− ₹1,500Net pay₹11,250");
  await expectAccessible(page);
  expect(await scanned(dialog.getByRole("img", { name: "UPI QR" }))).toEqual([
    "upi://pay?pa=ravi%40okbank&pn=Ravi%20Kale&cu=INR&am=11250.00",
  ]);

  await page.evaluate(() => void (navigator.clipboard.writeText = () => Promise.reject(new Error("Refused"))));
  await button(page, "Copy").click();
  await expect(page.getByText("Could not copy. Try again.")).toBeVisible();
  expect(await button(page, "Copied").count()).toBe(0);

  await button(page, "Mark paid by UPI").dblclick();
  await expect(page.getByText("Ravi Kale paid ₹11,250")).toBeVisible();
}

async function expectTheSameEverywhere(page: Page, state: string) {
  await openTab(page, "Overview");
  await expect(figureOf(page, "This month's payroll")).toHaveText("₹23,750");

  await openTab(page, "Payroll");
  const ravi = lines(page, "Payroll").first();
  await expect(lines(page, "Payroll")).toContainText(["25.5 paid days₹11,250₹12,750 − ₹1,500", "₹12,500₹12,500"]);
  await expect(figureOf(page, "Total to pay")).toHaveText("₹23,750");
  const chat = decodeURIComponent((await ravi.getByRole("link", { name: "WhatsApp" }).getAttribute("href"))!);
  expect(chat).toMatch(/919600000001.*Gross: ₹12,750\nAdvance deducted: ₹1,500\n\*Net payable: ₹11,250\*/s);
  await ravi.getByRole("button", { name: "Share salary slip" }).click();
  const slip = await savedCsv(page.getByRole("button", { name: "Excel (CSV)" }));
  expect([slip[0], ...slip.slice(8, 11)]).toEqual([
    "salary-slip-2026-07-Ravi-Kale.csv",
    "Gross,12750",
    "Advance deducted,1500",
    "Net payable,11250",
  ]);
  await page.keyboard.press("Escape");

  await openTab(page, "Reports");
  await tab(page, "Payroll").click();
  await expect(figureOf(page, "Earned")).toHaveText("₹25,250");
  await expect(lines(page, "Salary ledger").first()).toContainText("₹12,750 − ₹1,500₹11,250");
  expect(await savedCsv(button(page, "Export CSV"))).toEqual([
    "payroll-report-2026-07.csv",
    "Employee Name,Role / Post,Month,Days Counted,Gross Salary,Advance Deducted,Net Payout,Payment Status,Payment Mode,Payment Date",
    `Ravi Kale,Cashier,July 2026,25.5,12750,1500,11250,${state}`,
    "Meena Bhagat,Cashier,July 2026,25,12500,0,12500,Pending,N/A,N/A",
  ]);
}

test.describe("with one thumb", () => {
  test.use({ viewport: { width: 360, height: 740 }, hasTouch: true, isMobile: true });

  test("the day's attendance", async ({ page }) => {
    await page.clock.setSystemTime("2026-07-17T09:30:00+05:30");
    const store = await openFilledShop(page, busyShop({ bills: 30, today: "2026-07-17", team: 6 }));
    await visit(page, { path: "/attendance" });
    await expect(button(page, "Next")).toBeDisabled();
    await page.getByRole("textbox", { name: "Date" }).fill("2026-07-18");
    await expect(page.getByRole("textbox", { name: "Date" })).toHaveValue("2026-07-17");

    const late = button(page, "Imran Sayyed: Half day");
    const { width, height } = (await late.boundingBox())!;
    expect(Math.min(width, height)).toBeGreaterThanOrEqual(44);
    await button(page, "Imran Sayyed: Absent").tap();
    await late.tap();
    await button(page, "Ganesh Lokhande: Absent").tap();
    await expect(late).toHaveAttribute("aria-pressed", "true");
    await expect(page.getByText("2 of 6 marked")).toBeVisible();
    await expectAccessible(page);
    await button(page, "Mark rest present").tap();
    await expect(page.getByText("4 marked Present")).toBeVisible();
    await expect(button(page, "Mark rest absent")).toBeHidden();

    await button(page, "Previous").tap();
    await expect(page.getByRole("heading", { name: "16 Jul 2026" })).toBeVisible();
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);
    await button(page, "Today").tap();
    await tab(page, "Shift rules").tap();
    await expect(page.getByLabel("Grace time (minutes)")).toHaveValue("10");
    await page.getByLabel("Grace time (minutes)").fill("0");
    await button(page, "Save rules").tap();
    await expect(page.getByText("Shift rules saved")).toBeVisible();
    expect(await store.evaluate((biz) => biz.getState().attendanceRule.graceMinutes)).toBe(15);

    await page.reload();
    await unlock(page);
    await expect(page.getByText("6 of 6 marked")).toBeVisible();
    await expect(page.getByText("Present 4Half day 1Leave 0Absent 1")).toBeVisible();
    expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(360);
  });
});
