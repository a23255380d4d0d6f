import { expect, it } from "vitest";
import { performances } from "@/store/school/performance";
import { isFound, rollOf } from "./roll";

it("counts a class through its sections, and judges it by its pupils rather than by its sections", () => {
  const classes = ["seven", "eight"].map((id) => ({ id, name: id, createdDate: "2026-04-01" }));
  const sections = [
    { id: "A", classId: "seven", name: "A", classTeacherId: "rao" },
    { id: "B", classId: "seven", name: "B", classTeacherId: "rao" },
    { id: "C", classId: "seven", name: "C" },
  ];
  const students = ["A", "A", "B", "C", "deleted"].map((sectionId, at) => ({ id: `stu${at}`, name: "", sectionId }));
  const days = ["present", "present", "absent"].map((status, at) => ({ studentId: `stu${at}`, status }));

  const [seven, eight] = rollOf(classes, sections, students, performances([], days));
  expect(seven).toMatchObject({ students: 4, teachers: 1, performance: 67 });
  expect(seven.sections.map(({ students, performance }) => [students, performance])).toEqual([
    [2, 100],
    [1, 0],
    [1, null],
  ]);
  expect(eight).toMatchObject({ sections: [], students: 0, teachers: 0, performance: null });
});

it.each([
  [" sCIENCE ", "Science", true],
  ["11 sci", "Science", true],
  ["  ", undefined, true],
  ["undefined", undefined, false],
  ["arts", "Science", false],
])("a search for %j in Class 11 of the stream %s finds it: %s", (query, stream, found) => {
  expect(isFound(query, "Class 11", stream)).toBe(found);
});
