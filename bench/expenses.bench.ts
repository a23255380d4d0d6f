/*
 * Walks through the expenses and then the assets in one busy shop, as a user would, and returns
 * the rows that the stopwatch gathers. The steps build on each other: the amount goes into the
 * form just opened, Enter saves it, and the asset opened later is the one that gets a cost and is
 * edited.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** Expenses and assets beside 20,000 expenses: a page opens within 300 ms, and a key answers within 50. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  // Without exact, "Expense" would also match "Delete expense", since Playwright otherwise accepts
  // a part of the name. It has no effect on a regular expression.
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true }).first();
  const field = (name: string) => page.getByRole("dialog").getByLabel(name, { exact: true });

  await time.page("opening the expenses (aim: under 300)", "/expenses", page.getByRole("list", { name: "Expenses" }));
  await time.scrolling("the month");
  await time.dialog("opening the form of an expense", button("Expense"));
  await time.keys("slowest key in its amount (aim: under 50)", "1250", field("Amount"));
  await time.closing("saving it", () => page.keyboard.press("Enter"));
  await time.press("deleting it", button("Delete expense"));

  await time.page("opening the assets (aim: under 300)", "/assets", page.getByRole("list", { name: "Assets" }));
  await time.dialog("opening an asset", button(/^Delivery tempo Vehicle/));
  await button("Add cost").click();
  await time.keys("slowest key in a running cost (aim: under 50)", "2400", field("Amount (₹)"));
  await button("Edit").click();
  await time.keys("slowest key in the form of an asset (aim: under 50)", "tempo", field("Name"));
  return rows;
}
