/*
 * Takes the purchases page through three dialogs in turn: a return, a new bill and a supplier's
 * khata. Each must be gone before the next begins, whether discarded or saved, since the next step
 * works on the page beneath it. Keys typed without a named field go wherever the opened dialog has
 * put the focus.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The page of purchases with 5,000 bills: it and its dialogs open within 200 ms, and a key answers within 50 ms. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const escape = () => page.keyboard.press("Escape");

  await time.page("opening the page (aim: under 200)", "/purchases", page.getByRole("article"));
  await time.scrolling("the bills");
  await time.dialog("opening a return (aim: under 200)", button(/^Return goods from bill/));
  await time.keys("slowest key in a return (aim: under 50)", "1.5");
  await escape();
  // With an amount typed, Escape leads to a question, and the return closes only once Discard is
  // pressed.
  await button("Discard").click();

  await time.dialog("opening the form (aim: under 200)", () => page.keyboard.press("F4"));
  // A supplier is chosen before the clock runs, so that the bill can be saved further down; index
  // 1 is the second option of the list.
  await page.getByLabel("Supplier *").selectOption({ index: 1 });
  await time.keys("slowest key in the bill's number (aim: under 50)", "R-1182", page.getByLabel("Supplier bill no."));
  await time.keys("slowest key in an item's name (aim: under 50)", "toor dal", page.locator('[data-field="name"]'));
  await page.keyboard.press("Enter");
  await time.closing("saving the bill", () => page.keyboard.press("Control+s"));

  const suppliers = page.getByRole("list", { name: "Suppliers" }).getByRole("button");
  await time.press("showing the suppliers", page.getByRole("tab", { name: "Suppliers" }), suppliers);
  await time.dialog("opening a khata (aim: under 200)", suppliers.first());
  await time.keys("slowest key in the amount (aim: under 50)", "12500", page.getByLabel("Amount paid to supplier"));
  await time.press("paying", () => page.keyboard.press("Enter"));
  return rows;
}
