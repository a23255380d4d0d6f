/*
 * Measures the loading of the sample school, then fills the shop with a far larger one and times
 * the classes, the timetable and its setup on that. The larger school must be in place before the
 * first page opens. Within the timetable the order counts too: a period can be opened only after a
 * week has been generated.
 */
import { fillShop } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/benchEntry.mjs";
import { busySchool } from "../src/test/busySchool";
import { openBusyShop } from "./stopwatch";

/** The sample school, then a school of 40 sections, 1,600 pupils, 10,000 marks and 50,000 days of attendance. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, pause } = await openBusyShop(tools, { bills: 200 });
  await time.work("the sample school, built and saved (aim: under 2,000)", () =>
    store.evaluate(async (biz) => {
      // The load reports failure in its result, so the result is checked here. Without the throw,
      // a load that failed early would pass as a very quick one.
      const loaded = await biz.getState().loadDemoSchool();
      if (!loaded.ok) throw new Error(loaded.error);
    }),
  );
  await pause();
  await fillShop(page, store, busySchool());
  await pause();
  const button = (name: string) => page.getByRole("button", { name }).first();
  const tab = (name: string) => page.getByRole("tab", { name });
  const placed = page.getByText("periods placed");

  await time.page(
    "opening the classes with their figures (aim: under 200)",
    "/classes",
    page.getByText("Performance:"),
  );
  // The search stays filled, which leaves the class that the next step opens in the list.
  await time.keys("slowest key in their search (aim: under 50)", "class 7", page.getByPlaceholder("Search classes"));
  await time.press("opening a class (aim: under 200)", button("Class 7"), page.getByText("% performance"));
  await time.press("opening a section (aim: under 200)", button("Section A"));

  await time.page("opening the timetable (aim: under 200)", "/timetable", page.getByRole("table"));
  await tab("Generate").click();
  await time.press("generating all sections (aim: under 200)", button("Generate timetable"), placed);
  await pause();
  // The scope is narrowed to one class after the whole school has its timetable, so this run has
  // periods to replace.
  await page.getByRole("combobox", { name: "Scope" }).selectOption({ label: "Class 5 only" });
  await button("Generate timetable").click();
  // The confirming button bears the same name as the one on the page. Looking inside the alert
  // dialog keeps the two apart, and only the confirming press is timed.
  const replace = page.getByRole("alertdialog").getByRole("button", { name: "Generate timetable" });
  await time.press("generating one class again (aim: under 200)", replace, placed);
  await pause();
  await time.press("showing a full week (aim: under 200)", tab("Timetable"), page.getByRole("table"));
  await time.dialog("opening a period (aim: under 200)", button("Mon P1"));
  await time.closing("saving it (aim: under 200)", button("Save period"));
  await pause();
  await time.press("opening the setup (aim: under 200)", tab("Setup"), page.getByText("School timing"));
  await button("Edit teacher").click();
  await time.keys("slowest key in a teacher's name (aim: under 50)", "Noor", page.getByLabel("Full name"));
  await page.keyboard.press("Escape");
  return rows;
}
