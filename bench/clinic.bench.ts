/*
 * Follows a day at the front desk of a big clinic: the queue, the token desk, the patients, the
 * recalls, the dispensary and the equipment. All of it happens in one browser page, and tokens and
 * dispensed medicine stay in the records for the later steps. Steps that open, type and close a
 * dialog depend on each other, so they can't be reordered singly. The pauses after a booking keep
 * its remaining work out of the next row.
 */
import { fillShop } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { busyClinic } from "../src/test/busyClinic";
import { openBusyShop } from "./stopwatch";

/** The front desk of a clinic with 20,000 patients, 50,000 tokens and 30,000 prescriptions. */
export async function measure(tools: Tools): Promise<Row[]> {
  // A small shop is enough to open with, since the clinic's records are filled in next.
  const { page, store, time, rows, pause } = await openBusyShop(tools, { bills: 200 });
  await fillShop(page, store, busyClinic());
  await pause();
  const list = (name: string) => page.getByRole("list", { name }).getByRole("listitem");
  const button = (name: string | RegExp) => page.getByRole("button", { name }).first();
  // Only the search field in the main part of the page is meant, not one in a frame around it.
  const search = page.getByRole("main").getByPlaceholder(/^Search/);
  const dialog = page.getByRole("dialog");
  // Many have that name, so Enter would choose none of them.
  const chooseFirst = () => dialog.getByRole("option").first().click();

  await time.page("opening the command centre (aim: under 200)", "/clinic", list("Today's Patient Queue"));
  await time.page("opening the queue (aim: under 200)", "/opd", list("Active OPD Roster"));
  await time.press("calling a patient in (aim: under 50)", button("Call In"));
  await time.keys("slowest key in its search (aim: under 50)", "pawar", search);
  await time.dialog("opening the token desk (aim: under 200)", button("Issue New Token"));
  await time.keys("slowest key in a name (aim: under 50)", "Noor", dialog.getByLabel("Full Name *"));
  await time.closing("a token for a walk-in (aim: under 200)", button(/^Generate Token/));
  await pause();
  // The desk was timed on its first opening, so this second one is only clicked.
  await button("Issue New Token").click();
  // The dialog may have more than one combobox, and the first is the patient's.
  await time.keys(
    "slowest key in the patient picker (aim: under 50)",
    "lata rao",
    dialog.getByRole("combobox").first(),
  );
  await chooseFirst();
  await time.closing("a token for a registered patient (aim: under 200)", button(/^Generate Token/));
  await pause();

  await time.page("opening the patients (aim: under 200)", "/patients", list("Patients"));
  await time.scrolling("the roster");
  await time.keys("slowest key in its search (aim: under 50)", "lata rao", search);
  await time.press("opening a case sheet (aim: under 200)", button("Case Sheet"), dialog);
  // An open case sheet would lie over the page, so it is closed before the next one is opened.
  await button("Close").click();

  await time.page("opening the recalls (aim: under 200)", "/recalls", list("Recalls"));
  await time.scrolling("the recalls");
  await time.keys("slowest key in its search (aim: under 50)", "lata rao", search);

  await time.page("opening the dispensary, 2,000 batches (aim: under 200)", "/dispensary", list("Batches"));
  await time.scrolling("the batches");
  await time.keys("slowest key in its search (aim: under 50)", "b70", search);
  // Passes over batches whose button is disabled and takes the first that can be dispensed.
  await page.getByRole("button", { name: "Dispense", disabled: false }).first().click();
  await time.keys("slowest key in its patient picker (aim: under 50)", "lata rao", dialog.getByRole("combobox"));
  await chooseFirst();
  // Needs the patient chosen just above; the row covers the press and the closing, not the search.
  await time.closing("dispensing at the counter (aim: under 200)", button("Confirm Dispense"));
  await pause();
  await time.page("opening the equipment (aim: under 200)", "/equipment", list("Machines"));
  return rows;
}
