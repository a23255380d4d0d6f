/*
 * Times the log's page step by step in one browser page of the busy shop. Each step builds on the
 * state the one before it left, so the order counts. The list returned is the one that came with
 * the stopwatch.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The page of activity with a full log: it opens, and another period shows, within 300 ms. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const entries = page.getByRole("list", { name: "Activity Ledger" }).getByRole("button");
  const search = page.getByPlaceholder("Search by action");

  await time.page("opening the page (aim: under 300)", "/audit", entries);
  await time.press("exporting the log", button("Export CSV"));
  await time.press("thirty more entries", button(/^Show more/));
  await time.keys("slowest key in the search (aim: under 50)", "invoice.", search);
  await time.press("opening an entry", entries.first());
  // Opening the filters and focusing the box stay outside the timing, so the row covers the arrow
  // key alone.
  await button("Filters").click();
  await page.getByRole("combobox", { name: "Date Range" }).focus();
  await time.press("another period (aim: under 300)", () => page.keyboard.press("ArrowDown"));
  return rows;
}
