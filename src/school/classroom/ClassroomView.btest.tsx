import { expect, it } from "vitest";
import { page, userEvent } from "vitest/browser";
import { EMPTY_STATE } from "@/store/records/document";
import { useBiz } from "@/store/useBiz";
import { draw } from "@/test/draw";
import { ClassesPage } from "../classes/ClassesList";

const button = (name: string) => page.getByRole("button", { name, exact: true });
const name = page.getByRole("textbox", { name: "Student name" });

it("admits a pupil to another section than the one typed in first, and says what goes with a pupil", async () => {
  useBiz.setState({
    ...EMPTY_STATE,
    cloudOff: true,
    session: { kind: "owner" },
    schoolClasses: [{ id: "7", name: "Class 7", createdDate: "2026-04-01" }],
    sections: ["A", "B"].map((section) => ({ id: section, classId: "7", name: section, room: "12" })),
  });
  draw(<ClassesPage />);

  await button("Class 7").click();
  await button("Section A").click();
  await button("Add student").click();
  await name.fill("Lata");
  await userEvent.keyboard("{Escape}");
  await button("Sections").click();
  await button("Section B").click();
  await button("Add student").click();
  await expect.element(name).toHaveValue("Lata");
  await button("Admit student").click();
  await button("Add student").click();
  await expect.element(name).toHaveValue("");
  await userEvent.keyboard("{Escape}");

  const [{ id, sectionId }] = useBiz.getState().students;
  expect(sectionId).toBe("B");
  useBiz.getState().addFee({ studentId: id, amount: 4500.5, date: "2026-04-02", mode: "Cash" });
  await button("Lata").click();
  await button("Remove student").click();
  const question = page.getByRole("alertdialog", { name: "Remove Lata from this section?" });
  await expect.element(question).toHaveTextContent("whole record is deleted. The ₹4,500.50 paid in fees stay");
});
