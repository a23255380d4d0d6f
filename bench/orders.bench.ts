/*
 * Walks one browser through the orders page in a fixed course: first its tabs, then the booking
 * form from opening to saving. Each step starts from the state that the one before left, so a step
 * moved elsewhere would not find its tab, dialog or focused field.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** Orders. Aims: the page and its form open in 200 ms, a key answers in 50 ms, the route and the salesmen stand in 500. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const form = page.getByRole("dialog");
  const tab = (name: string) => page.getByRole("tab", { name });
  const button = (key: string) => page.keyboard.press(key);

  await time.page("opening the page (aim: under 200)", "/orders", page.getByRole("article"));
  await time.press("the salesmen (aim: under 500)", tab("Salesmen"), page.getByRole("table"));
  await time.press("today's route (aim: under 500)", tab("Today's route"));
  await time.press("the route of another day", page.getByRole("button", { name: "Wed" }));
  await time.press("the finished orders", tab("Done"), page.getByRole("article"));
  await time.scrolling("the finished orders");

  await time.dialog("opening the form (aim: under 200)", () => button("F6"));
  // No field is named for these keys, so they rely on the focus that the form sets when it opens.
  await time.keys("slowest key while choosing a party (aim: under 50)", "patil");
  await form.getByLabel("Item 1 name").click();
  await time.keys("slowest key while searching an item", "toor dal");
  // Enter takes the item found, so that the next keys land in the quantity.
  await button("Enter");
  await time.keys("slowest key in the quantity", "12");
  await time.keys("slowest key in the note", "by van", form.getByLabel("Note"));
  await time.closing("booking, until the list shows", () => button("Control+s"));
  return rows;
}
