/*
 * Checks the weighing of marks against attendance and where the rounding falls. Each row of the
 * table goes through both the single-pupil and the group function, which must agree for a group of
 * one.
 */
import { expect, it } from "vitest";
import { groupPerformance, studentPerformance } from "./performance";

const mark = (marks: number, maxMarks = 100, studentId = "a") => ({ studentId, marks, maxMarks });
const days = (...statuses: string[]) => statuses.map((status) => ({ studentId: "a", status }));

// First row: marks average (70 + 80) / 2 = 75, attendance 66.67, so 52.5 + 20 = 72.5 goes up to
// 73. In the second, pupil b's 99 must not count.
it.each([
  ["70 % marks and 30 % attendance", [mark(35, 50), mark(80)], days("present", "present", "absent"), 73],
  ["marks alone, a half going up", [mark(29, 200), mark(99, 100, "b")], [], 15],
  ["attendance alone, a half going up", [], days("half", "late", "absent", "absent"), 13],
  ["nothing by an exam out of 0", [mark(5, 0)], [], null],
])("judges a pupil by %s", (_, marks, attendance, percent) => {
  expect(studentPerformance("a", marks, attendance)).toBe(percent);
  expect(groupPerformance(["a"], marks, attendance)).toBe(percent);
});

it("counts a weight only where the pupil has that part", () => {
  const attendanceOnly = { marksWeight: 0, attendanceWeight: 2 };
  expect(studentPerformance("a", [mark(90)], days("half"), attendanceOnly)).toBe(50);
  expect(studentPerformance("a", [mark(90)], [], attendanceOnly)).toBeNull();
});

// 79.6 and 80.6 round to 80 and 81, whose mean 80.5 gives 81; averaging the raw figures would give
// 80.
it("averages the rounded figures of a group, without those who have none", () => {
  expect(groupPerformance(["a", "b", "c"], [mark(79.6), mark(80.6, 100, "b")], [])).toBe(81);
});
