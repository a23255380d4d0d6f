/*
 * Takes one shop through a large count and then through changes to all its goods. The count is
 * filled by scanning, closed and opened again, so that its opening is timed with the items in it.
 * The later steps use up the goods: they get a category, are archived, and are deleted from the
 * archive, so this order cannot change.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { scanAll } from "./scanAll";
import { openBusyShop } from "./stopwatch";

/** A count of 1,000 items, and changes to all 5,000 at once. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, goTo, pause } = await openBusyShop(tools);
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  // Of the last 1,001 products, the first is kept aside and the other 1,000 are scanned into the
  // count. That one is then still new to the count when its scan is timed.
  const [scanned, ...shelf] = await store.evaluate((biz) =>
    biz
      .getState()
      .products.slice(-1001)
      .map((item) => item.barcode!),
  );

  await goTo("/inventory");
  await button(/^Count$/).click();
  await page.getByLabel("Barcode", { exact: true }).focus();
  await scanAll(page, shelf);
  await page.keyboard.press("Escape");
  await time.dialog("opening a count of 1,000 items (aim: under 200)", button(/^Count$/));
  // The line break at the end is typed as Enter, which finishes the scan.
  await time.keys(
    "slowest key of a scan into it, Enter included (aim: under 50)",
    `${scanned}\n`,
    page.getByLabel("Barcode", { exact: true }),
  );
  await time.keys("slowest key in a tally (aim: under 50)", "12.5", page.getByLabel(/^Counted /).nth(1));
  await time.scrolling("the count");
  await time.closing("saving the count", button(/^Save count/));

  // Needed before each change to all items, as each starts from a new selection.
  async function pickAll() {
    await pause();
    await button(/^Select /).click();
    await button(/^Select all/).click();
  }
  await pickAll();
  await button("Category / supplier").click();
  await page.getByPlaceholder("Grocery").fill("Kirana");
  await time.closing("a new category for all items (aim: under 500)", () => page.keyboard.press("Enter"));
  // Timed apart from the row above, which ends when the dialog closes.
  await time.work("storing it", () => store.evaluate((biz) => biz.getState().whenStored()));
  await pickAll();
  await time.press("archiving all items (aim: under 500)", button(/^Archive$/));

  await page.getByRole("tab", { name: "Archived" }).click();
  await pickAll();
  await button(/^Delete$/).click();
  await button("Delete all").click();
  await time.closing("deleting all items", button(/^Delete \d+ items/));
  return rows;
}
