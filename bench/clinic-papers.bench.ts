/*
 * Walks through the doctor's pages of a big clinic in one browser page: writing and signing a
 * prescription, then the history, the documents and the specialty desks. The pad is one continuous
 * story, in which the patient, the lines and the switch have to be set before "Finalize
 * Prescription". What only prepares a step is done without timing.
 */
import { fillShop } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { busyClinic } from "../src/test/busyClinic";
import { openBusyShop } from "./stopwatch";

/** The doctor's pages in a clinic with 20,000 patients, 30,000 prescriptions and 2,000 batches. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, pause } = await openBusyShop(tools, { bills: 200 });
  // The clinic's records are filled in after the page has opened with a small shop, and the pause
  // lets the page settle before the first timing.
  await fillShop(page, store, busyClinic());
  await pause();
  // Asks for the items and not for the list, so an empty list does not count as shown.
  const list = (name: string) => page.getByRole("list", { name }).getByRole("listitem");
  const button = (name: string) => page.getByRole("button", { name }).first();
  const search = page.getByRole("main").getByPlaceholder(/^Search/);
  // Locators look anew at each use, so this one serves both the pad and the specialty desks.
  const picker = page.getByRole("combobox", { name: /Patient/ });
  const medicine = page.getByLabel("Medicine Brand / Salt");

  await time.page("opening the pad (aim: under 200)", "/prescriptions", medicine);
  await time.keys("slowest key in the patient picker (aim: under 50)", "lata rao", picker);
  // Several patients have that name, so Enter alone would take none.
  await page.keyboard.press("ArrowDown");
  await page.keyboard.press("Enter");
  await time.keys("slowest key in a medicine (aim: under 50)", "Not in stock", medicine);
  // Takes the second choice, whatever its label is.
  await page.getByRole("combobox", { name: "Frequency" }).selectOption({ index: 1 });
  // Enter is pressed in the medicine field, and choosing the frequency may have left the focus
  // elsewhere.
  await medicine.focus();
  await time.press("adding the line (aim: under 50)", () => page.keyboard.press("Enter"));
  // Three more lines without timing, so that the prescription signed below has several.
  for (const name of ["Paracetamol", "Amoxicillin", "Cetirizine"]) {
    await medicine.fill(name);
    await page.keyboard.press("Enter");
  }
  await page.getByRole("switch", { name: "Auto-dispense" }).click();
  await time.press(
    "signing and dispensing (aim: under 200)",
    button("Finalize Prescription"),
    page.getByRole("dialog"),
  );
  // The dialog has to go before the tabs behind it can be clicked.
  await button("Close").click();
  await pause();

  const history = page.getByRole("tab", { name: "Rx History" });
  await time.press("opening the history (aim: under 200)", history, list("Prescriptions"));
  await time.scrolling("the history");
  await time.keys("slowest key in its search (aim: under 50)", "lata rao", search);

  await time.page("opening the documents (aim: under 200)", "/medical-reports", list("Documents"));
  await time.keys("slowest key in their search (aim: under 50)", "lata rao", search);
  await time.page("opening the specialty desks (aim: under 200)", "/specialty", picker);
  return rows;
}
