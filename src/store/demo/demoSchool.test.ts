/*
 * Pins down the generated sample school, from its overall counts to single pupils, teachers and
 * lessons. Most expected values follow from list positions and remainders, so a reordered class,
 * group or name list shows up here. The school is built once and only read by the tests.
 */
import { expect, it } from "vitest";
import { buildDemoSchool } from "./demoSchool";
import * as names from "./demoSchoolNames";

const school = buildDemoSchool();

it("is the same school every time, of a known size", () => {
  expect(buildDemoSchool()).toEqual(school);
  // timing is not a list and has no length to count.
  const { timing: _, ...lists } = school;
  expect(Object.fromEntries(Object.entries(lists).map(([name, list]) => [name, list.length]))).toEqual({
    schoolClasses: 19,
    sections: 37,
    staff: 49,
    subjects: 30,
    students: 1111,
    fees: 833,
    marks: 285,
    attendance: 3333,
    timetable: 817,
  });
  const { BOYS, GIRLS, SURNAMES, PARENTS, TEACHERS, LOCALITIES } = names;
  expect([BOYS, GIRLS, SURNAMES, PARENTS, TEACHERS, LOCALITIES].map((list) => new Set(list).size)).toEqual([
    30, 30, 30, 20, 45, 10,
  ]);
  const phones = [...school.students.map((pupil) => pupil.parentPhone), ...school.staff.map((member) => member.phone)];
  // 1111 parents and 37 teachers have different numbers. Helpers have an empty phone, which the
  // pattern drops.
  expect(new Set(phones.filter((phone) => /^5\d{9}$/.test(phone ?? ""))).size).toBe(1111 + 37);
});

it("counts its pupils through all sections", () => {
  // Place 1110 gives day 1 + 1110 % 27 = 4, month 1110 % 6 = 0 for Jan, and year 2010 + 1110 % 8 =
  // 2016.
  expect(school.students[1110]).toMatchObject({
    className: "Class 12 Humanities",
    sectionId: "dsec_18_0",
    dob: "4 Jan 2016",
  });
  expect(school.students[1110].address).toMatch(/^31, .+, Indore$/);
  // Keys 0 and 4 have not paid, so the list runs 1, 2, 3, 5.
  expect(school.fees.slice(2, 4).map(({ studentKey, mode }) => [studentKey, mode])).toEqual([
    [3, "UPI"],
    [5, "UPI"],
  ]);
  // A pupil is absent when key + day divides by 23: 49 keys on the first day, 48 on each of the
  // others.
  expect(school.attendance.filter(({ status }) => status === "absent")).toHaveLength(49 + 48 + 48);
  expect(new Set(school.marks.map((mark) => school.students[mark.studentKey].sectionId))).toEqual(
    new Set(["dsec_4_0", "dsec_4_1"]),
  );
});

it("staffs the groups in their order, and leaves English in the streams without a teacher", () => {
  expect(school.sections.filter(({ classId }) => classId === "dcls_8")).toEqual([
    { id: "dsec_8_0", classId: "dcls_8", name: "A", room: "133", classTeacherId: "dtch_22" },
    { id: "dsec_8_1", classId: "dcls_8", name: "B", room: "134" },
    { id: "dsec_8_2", classId: "dcls_8", name: "C", room: "135" },
  ]);
  expect(school.staff[26]).toMatchObject({ subjectIds: ["dsub_3_4", "dsub_3_0"], gender: "female", salary: 22_379 });
  // A stream has two sections and so two teachers, who cover subjects 0, 1 and 1, 2 of its four.
  expect(school.subjects.filter(({ teacherIds }) => teacherIds.length === 0).map(({ id }) => id)).toEqual([
    "dsub_4_3",
    "dsub_5_3",
    "dsub_6_3",
  ]);
  // Accounts has seven periods a week, and all of them land on Monday.
  const monday = school.timetable.filter(({ sectionId, day }) => sectionId === "dsec_13_0" && day === 1);
  expect(monday.map(({ period, subjectId }) => `${period} ${subjectId}`)).toEqual(
    [1, 2, 3, 5, 6, 7, 8].map((period) => `${period} dsub_4_0`),
  );
});
