import { expect, it } from "vitest";
import { page } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { aTeacher } from "@/test/builders";
import { draw } from "@/test/draw";
import { ClassesPage } from "./ClassesList";

const button = (name: string) => page.getByRole("button", { name, exact: true });

it("takes a class teacher who has left off the section, and keeps one who is inactive or teaches no more", async () => {
  const section = { classId: "7", room: "12" };
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    schoolClasses: [{ id: "7", name: "Class 7", createdDate: "2026-04-01" }],
    sections: ["Asha", "Mohan", "Rao"].map((id) => ({ ...section, id, name: id, classTeacherId: id })),
    staff: [
      aTeacher("Asha", { status: "inactive" }),
      aTeacher("Mohan", { kind: "helper" }),
      aTeacher("Rao", { kind: "helper", status: "inactive" }),
    ],
  });
  draw(<ClassesPage />);

  await button("Class 7").click();
  await expect.element(page.getByText("Class teacher: Asha")).toBeVisible();
  await expect.element(page.getByText("No class teacher")).toBeVisible();
  for (const at of [0, 1, 2]) {
    await button("Edit").nth(at).click();
    await button("Save").click();
  }
  expect(useBiz.getState().sections.map(({ classTeacherId }) => classTeacherId)).toEqual(["Asha", "Mohan", undefined]);
});
