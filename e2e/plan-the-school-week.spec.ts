import { expectAccessible } from "./pages/accessible";
import { expect, test } from "./pages/general";
import { OWNER_PIN, storeOf, unlock } from "./pages/shop";

// A trace of so many steps takes longer than the steps.
test.use({ reducedMotion: "reduce", trace: "off" });

test("a school comes from the wizard to a timetable with locked periods, and generates one class again", async ({
  page,
}) => {
  const dialog = page.getByRole("dialog");
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const openTab = (name: string) => page.getByRole("tab", { name }).click();
  const openPage = (name: string) => page.getByRole("navigation").getByRole("link", { name }).first().click();
  const inDialog = (name: string) => dialog.getByRole("button", { name, exact: true }).click();
  const choose = (name: string, label: string) => page.getByRole("combobox", { name }).selectOption({ label });
  const cell = (slot: string) => page.getByRole("table").getByRole("button", { name: slot });
  /** Monday's and Tuesday's lessons of a section. */
  const expectWeek = async (section: string, lessons: string[]) => {
    await choose("Section", section);
    await expect(page.getByRole("table").locator("button > b, button > .small:nth-child(2)")).toHaveText(lessons);
  };

  await page.goto("/");
  await page.getByRole("textbox", { name: "PIN", exact: true }).fill(OWNER_PIN);
  await page.getByRole("textbox", { name: "Confirm PIN" }).fill(OWNER_PIN);
  await page.keyboard.press("Enter");
  await page.getByLabel("First name").fill("Lata");
  await page.getByRole("button", { name: "Continue to Business Details" }).click();
  await page.getByLabel("Business or Brand Name").fill("Vidya Niketan");
  for (const name of ["School / Coaching / Academy", "Choose apps", "Skip & launch now"])
    await page.getByRole("button", { name }).click();

  await openPage("Classes");
  for (const [name, room] of [
    ["Class 8", "21"],
    ["Class 7", "12"],
  ]) {
    await button("Add class").click();
    await dialog.getByLabel("Class name").fill(name);
    await inDialog("Add class");
    await page.getByRole("button", { name }).first().click();
    await button("Add section").click();
    await dialog.getByLabel("Section name").fill("A");
    await dialog.getByLabel("Room number").fill(room);
    await inDialog("Add section");
    await page.getByRole("button", { name: "All classes" }).click();
  }

  await openPage("Timetable");
  await expect(page.getByRole("cell", { name: "Break" })).toHaveCount(6);
  await openTab("Setup");
  for (const [name, off] of [
    ["Asha Pawar", ""],
    ["Ravi Iyer", "1:"],
  ]) {
    await button("Teacher").click();
    await dialog.getByLabel("Full name").fill(name);
    await dialog.getByLabel("Never available").fill(off);
    await inDialog("Save teacher");
  }
  await expect(page.getByText("Off: 1:*")).toBeVisible();
  for (const [name, perWeek, teacher] of [
    ["Maths", "3", "Asha Pawar"],
    ["Art", "1", "Ravi Iyer"],
  ]) {
    await button("Subject").click();
    await dialog.getByLabel("Subject name").fill(name);
    await dialog.getByLabel("Per week").fill(perWeek);
    await inDialog(teacher);
    await inDialog("Save subject");
  }

  await openTab("Generate");
  await expect(button("Generate timetable")).toBeDisabled();
  await openTab("Setup");
  await page.getByLabel("Periods/day").fill("4");
  await page.getByLabel("Breaks").fill("3:20");
  for (const name of ["Wed", "Thu", "Fri", "Sat", "Save timing"]) await button(name).click();
  await expectAccessible(page);

  await openTab("Timetable");
  await cell("Tue P4").click();
  await choose("Subject", "Maths");
  await choose("Teacher", "Asha Pawar");
  await dialog.getByLabel("Lock this period").check();
  await inDialog("Save period");
  await openTab("Generate");
  await button("Generate timetable").click();
  await expect(page.getByText("7 periods placed")).toBeVisible();
  await expect(page.getByText("All requirements fulfilled.")).toBeVisible();

  await openTab("Timetable");
  const [SEVEN, EIGHT, FREE] = ["Class 7 A (Room 12)", "Class 8 A (Room 21)", "+ Add"];
  const weekOfSeven = ["Maths", "Maths", FREE, "Art", FREE, "Maths"];
  await expectWeek(SEVEN, weekOfSeven);
  await expectWeek(EIGHT, [FREE, FREE, "Maths", "Maths", "Maths", "Art"]);

  await cell("Mon P1").click();
  await choose("Subject", "Maths");
  await choose("Teacher", "Asha Pawar");
  await inDialog("Save period");
  await expect(dialog.getByRole("alert")).toHaveText(
    "Asha Pawar already teaches Class 7 A in Period 1. Pick another teacher or period.",
  );
  await expectAccessible(page);
  await page.keyboard.press("Escape");
  await button("Discard").click();
  await cell("Tue P2").click();
  await choose("Subject", "Art");
  await choose("Teacher", "Ravi Iyer");
  await dialog.getByLabel("Lock this period").check();
  await inDialog("Save period");

  // Art now stands in one of the three periods that Class 7 leaves Asha.
  await openTab("Generate");
  await choose("Scope", "Class 8 only");
  await button("Generate timetable").click();
  const question = page.getByRole("alertdialog", { name: "Replace this timetable?" });
  await question.getByRole("button", { name: "Generate timetable" }).click();
  await expect(page.getByText("2 periods placed")).toBeVisible();
  await expect(page.getByText("Class 8 A · Maths: 1 short")).toBeVisible();
  await expectAccessible(page);

  await (await storeOf(page)).evaluate((biz) => biz.getState().whenStored());
  await page.reload();
  await unlock(page);
  await openPage("Timetable");
  await expectWeek(SEVEN, weekOfSeven);
  await expectWeek(EIGHT, [FREE, FREE, "Maths", "Maths", "Art", FREE]);
  await expect(cell("Tue P2")).toHaveAccessibleName("Tue P2 Locked Art Ravi");
  await expectAccessible(page);
});
