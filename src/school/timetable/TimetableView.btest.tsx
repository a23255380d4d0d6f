import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { aLesson, aSubject, aTeacher } from "@/test/builders";
import { draw } from "@/test/draw";
import { TimetableView } from "./TimetableView";

const button = (name: string | RegExp) => page.getByRole("button", { name });
const list = (name: string) => page.getByRole("dialog").getByRole("combobox", { name });

it("shows what was removed as it is, and empties periods by hand and with their teacher", async () => {
  const stale = aLesson({ id: "stale", subjectId: "Gone", teacherId: "Old" });
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    schoolClasses: [{ id: "7", name: "Class 7", createdDate: "2026-04-01" }],
    sections: [{ id: "7A", classId: "7", name: "A", room: "12" }],
    subjects: [aSubject("Maths", 3, ["Asha"])],
    staff: [aTeacher("Asha"), aTeacher("Old", { status: "inactive" })],
    timetable: [stale, ...[2, 3, 5].map((period) => aLesson({ id: `p${period}`, period }))],
  });
  const left = () => useBiz.getState().timetable.map(({ id }) => id);
  draw(<TimetableView />);

  await button(/^Mon P1 \? Old$/).click();
  await expect.element(list("Subject")).toHaveDisplayValue("?");
  await expect.element(list("Teacher")).toHaveDisplayValue("Old (inactive)");
  await list("Subject").selectOptions("Free period");
  await button("Save period").click();
  await button(/^Mon P1 — Old$/).click();
  await list("Teacher").selectOptions("No teacher");
  await button("Save period").click();
  await button("Mon P2").click();
  await button("Clear").click();
  expect(left()).toEqual(["p3", "p5"]);

  await page.getByRole("tab", { name: "Setup" }).click();
  await button("Delete teacher").first().click();
  const question = page.getByRole("alertdialog", { name: "Remove Asha? Their timetable slots become empty." });
  await question.getByRole("button", { name: "Delete teacher" }).click();
  expect(left()).toEqual([]);
  await expect.element(page.getByText("? · 1 classes")).toBeVisible();
});

it("keeps a removed teacher who has earned pay among the staff who have left", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    staff: [aTeacher("Asha"), aTeacher("Meera")],
    attendance: [{ id: "att_1", staffId: "Asha", date: "2026-07-17", status: "present" }],
  });
  draw(<TimetableView />);
  await page.getByRole("tab", { name: "Setup" }).click();
  for (const name of ["Asha", "Meera"]) {
    await button("Delete teacher").first().click();
    const question = page.getByRole("alertdialog", { name: `Remove ${name}?` });
    await question.getByRole("button", { name: "Delete teacher" }).click();
  }
  await expect.element(button("Delete teacher")).not.toBeInTheDocument();
  expect(useBiz.getState().staff).toMatchObject([{ name: "Asha", status: "inactive" }]);
});

it("lets staff edit a teacher, but neither remove nor deactivate one", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "staff", staffId: "Ravi", name: "Ravi", perms: ["home"] },
    staff: [aTeacher("Asha")],
  });
  draw(<TimetableView />);

  await page.getByRole("tab", { name: "Setup" }).click();
  await expect.element(button("Edit teacher")).toBeVisible();
  expect(button("Delete teacher").query()).toBeNull();
  await button("Edit teacher").click();
  await expect.element(button("Save teacher")).toBeVisible();
  expect(page.getByText("Inactive").query()).toBeNull();
});

it("changes only what was edited of a teacher, so the days set meanwhile on another device stay", async () => {
  const asha = aTeacher("Asha", { phone: "9600000001", availableDays: [1, 2] });
  useBiz.setState({ ...EMPTY_STATE, cloudOff: true, session: { kind: "owner" }, staff: [asha] });
  draw(<TimetableView />);

  await page.getByRole("tab", { name: "Setup" }).click();
  await button("Edit teacher").click();
  useBiz.setState({ staff: [{ ...asha, availableDays: [4], phone: "9600000002" }] });
  await page.getByRole("textbox", { name: "Full name" }).fill("Asha Rao");
  await button("Save teacher").click();
  expect(useBiz.getState().staff).toMatchObject([{ name: "Asha Rao", availableDays: [4], phone: "9600000002" }]);
});
