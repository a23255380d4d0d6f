/*
 * Goes from the customers to the khata and the collections, then opens the khata of the biggest
 * party and receives a payment there. The first visit to the khata tab is timed apart from a later
 * one, so nothing may open that tab earlier. The payment needs the khata that the step before has
 * opened.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { BIGGEST_PARTY } from "@/test/busyShop/parties";
import { openBusyShop } from "./stopwatch";

/** The page of parties, and the longest khata of the shop: over 2,000 rows. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const list = (name: string) => page.getByRole("list", { name });
  const tab = (name: string) => page.getByRole("tab", { name });
  const search = page.getByPlaceholder("Search party…");
  const amount = page.getByLabel("Amount received");

  await time.page("opening the customers (aim: under 300)", "/crm", list("Customers"));
  await time.keys("slowest key in their search (aim: under 50)", "traders", page.getByPlaceholder("Search customers…"));
  await time.press("to the khata tab, the first time (aim: under 300)", tab("Khata"), list("Parties"));
  await time.scrolling("the parties");
  // Goes back without timing it, so that the next row shows the khata tab when it has been open
  // before.
  await tab("Customers").click();
  await time.press("to the khata tab (aim: under 300)", tab("Khata"), list("Parties"));
  await time.press("to the collections (aim: under 300)", tab("Collections"), list("Collections"));
  await tab("All parties").click();
  await time.keys("slowest key in the search for a party (aim: under 50)", "traders", search);

  // The name is filled in beforehand; only Enter and what follows it are timed.
  await search.fill(BIGGEST_PARTY);
  await time.dialog("opening the longest khata (aim: under 200)", () => search.press("Enter"));
  await time.keys("slowest key in the amount (aim: under 50)", "1250", amount);
  await time.press("from Receive to the new balance (aim: under 100)", () => amount.press("Enter"));
  return rows;
}
