/*
 * Opens a shop that is still locked, so that unlocking can be timed as well, then goes through the
 * tabs of the staff screen one by one. The locators for choices look inside the current tab panel,
 * so each tab must be open before its lists, searches and periods are used. Marks are set before
 * the save is timed, which gives that save something to write.
 */
import type { Locator } from "playwright";
import { storeOf } from "../e2e/pages/shop";
import { openTab } from "../e2e/pages/staff";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { stopwatch } from "./stopwatch";

/** The staff screen with 200 members and three years of attendance, beside 50,000 bills. */
export async function measure(tools: Tools): Promise<Row[]> {
  // The stopwatch is attached by hand here because the shop must stay locked until the first timed
  // press.
  const page = await tools.openLockedShop({ team: 200 });
  const { time, rows } = await stopwatch(page, tools);
  const panel = page.getByRole("tabpanel");
  const list = (name: string) => page.getByRole("list", { name, exact: true });
  const button = (name: string) => page.getByRole("button", { name, exact: true }).first();
  // Kept to the panel because names recur: "Leave" is a tab of the screen and also a choice within
  // Reports.
  const choose = (name: string) => panel.getByRole("tab", { name });
  const open = (name: string, shows?: Locator) =>
    time.press(`opening ${name} (aim: under 200)`, () => openTab(page, name), shows);

  // The PIN is already typed when the page is handed over, so Enter alone unlocks, and the figure
  // ends when the navigation shows.
  await time.press("unlocking (aim: under 3000)", () => page.keyboard.press("Enter"), page.getByRole("navigation"));
  await time.page("opening the screen (aim: under 200)", "/staff", list("Attendance"));
  await open("Team");
  await time.keys("slowest key in its search (aim: under 50)", "pawar", panel.getByRole("textbox"));

  await open("Attendance", list("Attendance"));
  await time.press("a mark for today (aim: under 50)", button("Ravi Kale: Absent"));
  // Must follow the first mark, as it replaces that one; marking the rest comes after both, when
  // one member already has a mark.
  await time.press("changing it (aim: under 50)", button("Ravi Kale: Half day"));
  await time.press("marking the rest present (aim: under 300)", button("Mark rest present"));
  const store = await storeOf(page);
  // The promise is awaited, so the work lasts until the save is done.
  await time.work("saving (aim: holds the page under 50)", () => store.evaluate((biz) => biz.getState().flushSave()));
  await time.scrolling("the register");
  await time.press("the marks of this month (aim: under 200)", choose("Monthly"));
  await time.press("those of all time (aim: under 300)", choose("All time"));

  await open("Leave", list("Leave requests"));
  await time.press("all requests (aim: under 200)", choose("All"));
  await time.scrolling("the requests");

  await open("Payroll", list("Payroll"));
  await time.press("a step to another month (aim: under 100)", button("Previous"));
  await time.scrolling("the payroll");
  await time.keys("slowest key in its search (aim: under 50)", "pawar", panel.getByRole("textbox", { name: "Search" }));

  await open("Advances", list("Advances"));
  // Not timed: it only widens the list before the keys in its search are measured.
  await choose("All").click();
  await time.keys("slowest key in its search (aim: under 50)", "pawar", panel.getByRole("textbox"));

  await open("Reports", list("By staff member"));
  await time.press("a step to another month (aim: under 100)", button("Previous"));
  await time.press("the leave report (aim: under 200)", choose("Leave"), list("Leave records"));
  return rows;
}
