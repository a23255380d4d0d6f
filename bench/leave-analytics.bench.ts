/*
 * Opens the leave analytics of a shop with a team of 200, then times a change of period, the PDF
 * export up to its notice, and typing in the search, all on the same page.
 */
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The leave of 200 members: the page opens within 200 ms, and a key answers within 50. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools, { team: 200 });
  const search = page.getByPlaceholder("Search name, remark or date...");

  await time.page("opening the page (aim: under 200)", "/leave/analytics", search);
  await time.press("the last 60 days (aim: under 100)", page.getByRole("tab", { name: "Last 60 days" }));
  await time.press("the PDF", page.getByRole("button", { name: "PDF" }), page.getByText("Export ready."));
  await time.keys("slowest key in the search (aim: under 50)", "salesman", search);
  return rows;
}
