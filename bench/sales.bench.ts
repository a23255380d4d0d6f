/*
 * Goes through the sales page as a shop would: a product form opened and dropped, a sale of 20
 * lines saved to its receipt, then a credit collected. The steps share one page, so each dialog is
 * closed before the next part starts. The 20 lines are there to make the form heavy before its
 * keys are timed.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The page of sales: it and its forms open within 200 ms, a key answers within 50, a saved sale shows its receipt. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  // Text matches any part of a label, regardless of case, while a pattern such as /^Save / must
  // fit the start. Several buttons may fit, and `first` picks one.
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const field = (name: string) => page.getByRole("dialog").getByRole("textbox", { name }).first();

  await time.page("opening the page (aim: under 200)", "/sales", page.getByRole("list", { name: "Sales" }));
  await time.press("one piece more in the strip", button("Stock in"));
  await time.dialog("opening the form of a product (aim: under 200)", button("Add item"));
  await time.keys("slowest key in it (aim: under 50)", "dal gold", field("Product name"));
  await page.keyboard.press("Escape");
  await button("Discard").click();

  await time.dialog("opening a new sale (aim: under 200)", button("New sale"));
  const goods = page.getByRole("combobox", { name: "Add product" });
  await time.keys("slowest key in the search for goods (aim: under 50)", "dal gold", goods);
  // The search is filled anew for each line, and `nth` moves on by one: the first round takes
  // option 0, the last option 19. So "dal" must find at least 20 products, or the click waits
  // until its timeout.
  for (let place = 0; place < 20; place++) {
    await goods.fill("dal");
    await page.getByRole("option").nth(place).click();
  }
  await time.keys("slowest key in the name, with 20 lines (aim: under 50)", "Meena", field("Customer"));
  await time.keys("slowest key in a quantity (aim: under 50)", "12", field("Quantity of"));
  const receipt = page.getByRole("dialog", { name: "Receipt" });
  await time.press("from saving to the receipt (aim: under 200)", button(/^Save /), receipt);
  // The receipt is a dialog over the page and has to go before the Credit tab can be clicked.
  await page.keyboard.press("Escape");

  const credits = page.getByRole("list", { name: "Credit" });
  await time.press("opening all that is owed", page.getByRole("tab", { name: "Credit" }), credits);
  await time.scrolling("them");
  await credits.getByRole("button").first().click();
  await time.dialog("opening the collection (aim: under 200)", button("Mark collected"));
  await time.closing("marking it collected", button("Mark collected via"));
  return rows;
}
