import { expect, it } from "vitest";
import { en } from "@/language/en/en";
import type { TextKey } from "@/language/texts";
import { EMPTY_STATE } from "@/store/records/document";
import { DEFAULT_TIMING } from "@/store/school/week";
import { pupilsOf, schoolWeek, tileText } from "./classroom";
import { studentLines, teacherLines } from "./idCards";

const t = (key: TextKey) => en[key as keyof typeof en];

it("seats pupils by roll number, and those without one after them by name", () => {
  const pupils = [
    ["Zoya Khan", ""],
    ["Om Rao", "10"],
    ["Asha Jain", undefined],
    ["Dev Das", 2],
    ["Ira Gill", "01"],
  ] as const;
  const students = pupils.map(([name, rollNo]) => ({ id: name, name, rollNo, sectionId: "A" }));
  const seated = pupilsOf([...students, { id: "other", name: "Yash", sectionId: "B" }], "A");
  expect(seated.map(tileText)).toEqual(["01 · Ira", "2 · Dev", "10 · Om", "Asha", "Zoya"]);
});

it.each([
  [null, [1, 2, 3, 4, 5, 6], 1, 8],
  [{ days: [], periodsPerDay: 5 }, [1, 2, 3, 4, 5, 6], 1, 5],
  [{ days: [4, 1, 0] }, [0, 1, 4], 1, 8],
  [{ days: [5, 3] }, [3, 5], 3, 8],
])("the timing %j gives the days %j, beginning on %i, with %i periods", (timing, days, firstDay, periods) => {
  expect(schoolWeek(timing && { ...DEFAULT_TIMING, ...timing })).toEqual({ days, firstDay, periods });
});

it("puts a pupil's own attendance, marks and fees on the ID card", () => {
  const entry = { id: "", studentId: "asha", date: "2026-09-21" };
  const books = {
    studentAttendance: ["present", "half", "absent"].map((status) => ({ ...entry, status })),
    marks: [{ ...entry, subjectId: "", exam: "", marks: 45, maxMarks: 50 }],
    fees: [1200.1, 1100.2].map((amount) => ({ ...entry, amount })),
  };
  const cardOf = (id: string, feeTotal: number) =>
    Object.fromEntries(studentLines({ id, name: "", feeTotal }, books, t));
  expect(cardOf("asha", 2400)).toMatchObject({
    Attendance: "50% (3 days)",
    Performance: "78%",
    Fees: "2300.3 paid / 2400 total",
  });
  expect(cardOf("dev", 0)).toMatchObject({
    Parent: "—",
    Attendance: "No record yet",
    Performance: "No data yet",
    Fees: "0 paid",
  });
});

it("counts a teacher's periods in all sections, breaks left out", () => {
  const subjects = ["Maths", "Hindi", "Art"].map((name) => ({
    id: name,
    name,
    teacherIds: [],
    classIds: [],
    periodsPerWeek: 1,
  }));
  const lesson = { id: "", classId: "", sectionId: "A", day: 1, period: 1, subjectId: "Art", teacherId: "rao" };
  const timetable = [
    lesson,
    { ...lesson, sectionId: "B" },
    { ...lesson, isBreak: true },
    { ...lesson, teacherId: "das" },
  ];
  const teacher = { id: "rao", name: "Rao", status: "active" as const, subjectIds: ["Art", "Maths"] };
  expect(teacherLines(teacher, { subjects, timetable }, t)).toEqual([
    ["Phone", "—"],
    ["Subjects", "Maths, Art"],
    ["Responsibilities", "—"],
    ["Available days", "Mon, Tue, Wed, Thu, Fri, Sat"],
    ["Weekly periods", "2"],
    ["Status", "active"],
  ]);
  expect(teacherLines({ ...teacher, availableDays: [] }, EMPTY_STATE, t)[3]).toEqual(["Available days", "—"]);
});
