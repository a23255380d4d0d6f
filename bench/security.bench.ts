/*
 * Opens three settings sections, then changes the PIN twice and times the sealing of all the
 * shop's data. Security is opened last because the form for the change stands there. The second
 * change starts from the PIN that the first one set and puts the old one back.
 */
import { OWNER_PIN } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { openBusyShop } from "./stopwatch";

/** The sections that guard the shop, and sealing all of it under a new PIN. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows } = await openBusyShop(tools);
  const card = page.getByRole("form", { name: "Change App PIN" });
  await time.page("opening Privacy (aim: under 200)", "/settings/privacy", page.getByRole("switch"));
  await time.page("opening the danger zone (aim: under 200)", "/settings/danger", page.getByText("There is no undo"));
  await time.page("opening Security (aim: under 200)", "/settings/security", card);
  await time.keys("slowest key of the PIN (aim: under 50)", OWNER_PIN, card.getByPlaceholder("Enter current PIN"));

  async function change(what: string, from: string, to: string) {
    await card.getByPlaceholder("Enter current PIN").fill(from);
    await card.getByPlaceholder("New PIN", { exact: true }).fill(to);
    await card.getByPlaceholder("Repeat new PIN").fill(to);
    // The fields are filled before the clock starts, so the figure runs from Enter to the message
    // of success.
    await time.work(what, async () => {
      await page.keyboard.press("Enter");
      // Waiting for the work to begin first keeps a message left from the change before from
      // ending the second measurement at once.
      await card.getByText("Re-encrypting...").waitFor();
      await card.getByText("re-encrypted successfully").waitFor({ timeout: 120_000 });
    });
  }
  // The first change also waits for the morning's save.
  await change("changing the PIN (aim: under 20,000)", OWNER_PIN, "771204");
  // Waits until the pending save is done, so that the next figure holds the change alone.
  await store.evaluate((biz) => biz.getState().flushSave());
  await change("changing it with no save under way", "771204", OWNER_PIN);
  return rows;
}
