import { fillShop } from "../e2e/pages/shop";
import type { Row, Tools } from "../scripts/bench.mjs";
import { busySchool } from "../src/test/busySchool";
import { openBusyShop } from "./stopwatch";

/** A school of 40 sections, 1,600 pupils, 10,000 marks and 50,000 days of attendance. */
export async function measure(tools: Tools): Promise<Row[]> {
  const { page, store, time, rows, pause } = await openBusyShop(tools, { bills: 200 });
  await fillShop(page, store, busySchool());
  await pause();
  const press = (name: string) => () => page.getByRole("button", { name }).first().click();
  const openTab = (name: string) => () => page.getByRole("tab", { name }).click();
  const placed = page.getByText("periods placed");

  await time.page("opening the timetable (aim: under 200)", "/timetable", page.getByRole("table"));
  await openTab("Generate")();
  await time.press("generating all sections (aim: under 200)", press("Generate timetable"), placed);
  await pause();
  await page.getByRole("combobox", { name: "Scope" }).selectOption({ label: "Class 5 only" });
  await time.press("generating one class again (aim: under 200)", press("Generate timetable"), placed);
  await pause();
  await time.press("showing a full week (aim: under 200)", openTab("Timetable"), page.getByRole("table"));
  await time.dialog("opening a period (aim: under 200)", press("Mon P1"));
  await time.closing("saving it (aim: under 200)", press("Save period"));
  await pause();
  await time.press("opening the setup (aim: under 200)", openTab("Setup"), page.getByText("School timing"));
  await press("Edit teacher")();
  await time.keys("slowest key in a teacher's name (aim: under 50)", "Noor", page.getByLabel("Full name"));
  await page.keyboard.press("Escape");
  return rows;
}
