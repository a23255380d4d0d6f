import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The sections for the business and for access: each opens within 200 ms, and a key press answers within 50 ms. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, time, rows } = await openBusyShop(tools);
  const card = (name: string) => page.getByRole("region", { name });

  await time.page("opening Business (aim: under 200)", "/settings/business", card("UPI collection"));
  await page.getByLabel("UPI display name").focus();
  await time.press("a letter of the UPI name (aim: under 50)", () => page.keyboard.press("a"));
  await time.press("team mode (aim: under 50)", page.getByRole("button", { name: "Individual" }));
  await time.page("opening Staff & access (aim: under 200)", "/settings/access", card("Website connection"));
  return rows;
}
