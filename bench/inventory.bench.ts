import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { UNSOLD_ITEM } from "@/test/busyShop/goods";
import { openBusyShop } from "./stopwatch";

/** The list of goods: a key in the search answers within 50 ms, and no picture is dropped while the list scrolls. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  const search = page.getByPlaceholder("Search name, SKU, barcode…");

  await time.page("opening the list", "/inventory", search);
  for (const order of ["by recent change", "by name"]) {
    await time.keys(`slowest key in the search, ${order} (aim: under 50)`, "dal gold", search);
    await search.fill("");
    await time.press("another order", button("Change sort order"));
  }
  await time.scrolling("the list");

  // All bills are looked through for its last sales.
  await search.fill(UNSOLD_ITEM);
  await time.dialog("opening an item", button(new RegExp(`^${UNSOLD_ITEM}`)));
  await page.keyboard.press("Escape");
  await button("Add item").click();
  await time.keys("slowest key in the form of an item (aim: under 50)", "dal gold", page.getByLabel("Item name"));
  return rows;
}
