import { addDays, todayISO } from "@/base/dates";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { type BusinessDocument, EMPTY_STATE } from "@/store/records/document";
import type { Staff } from "@/store/records/staff";
import { DEFAULT_TIMING } from "@/store/school/week";
import { dice } from "./dice";

const FIRST = ["Asha", "Ravi", "Meena", "Imran", "Sunita", "Joseph", "Kavya", "Harpreet", "Lata", "Dinesh", "Noor"];
const LAST = ["Pawar", "Sharma", "Iyer", "Khan", "Das", "Reddy", "Gill"];
/** Together, the 42 periods of the usual week. */
const SUBJECTS = {
  Mathematics: 7,
  English: 7,
  Hindi: 6,
  Science: 6,
  "Social Science": 6,
  Computer: 4,
  Art: 3,
  Games: 3,
};
const STATUSES = ["present", "present", "present", "present", "half", "absent"];

const many = <T>(count: number, make: (at: number) => T): T[] => Array.from({ length: count }, (_, at) => make(at));
const nameAt = (at: number) => `${FIRST[at % FIRST.length]} ${LAST[at % LAST.length]}`;

/** A school with an empty timetable. To 10 classes come 40 sections, 1,600 pupils, 10,000 marks and 50,000 days. */
export function busySchool({ classes = 10, today = todayISO() } = {}): BusinessDocument {
  const { below, pick } = dice(7);
  const schoolClasses = many(classes, (at) => ({ id: `cls_${at}`, name: `Class ${at + 1}`, createdDate: today }));
  const staff: Staff[] = [];
  const subjects = Object.entries(SUBJECTS).map(([name, periodsPerWeek], at) => {
    const id = `sub_${at}`;
    const teacherIds = many(Math.ceil((classes * periodsPerWeek) / 6), (nth) => `st_${at}_${nth}`);
    for (const teacherId of teacherIds)
      staff.push({ id: teacherId, name: nameAt(staff.length), status: "active", kind: "teacher", subjectIds: [id] });
    return { id, name, periodsPerWeek, teacherIds, classIds: schoolClasses.map((one) => one.id) };
  });
  const sections = many(classes * 4, (at) => ({
    id: `sec_${at}`,
    classId: `cls_${Math.floor(at / 4)}`,
    name: "ABCD"[at % 4],
    room: String(101 + at),
    classTeacherId: staff[at].id,
  }));
  const students = many(classes * 160, (at) => ({
    id: `stu_${at}`,
    name: nameAt(at),
    sectionId: `sec_${Math.floor(at / 40)}`,
    rollNo: (at % 40) + 1,
  }));
  const whose = (at: number) => ({ studentId: `stu_${at % students.length}`, round: Math.floor(at / students.length) });

  return {
    ...EMPTY_STATE,
    business: { ...EMPTY_BUSINESS, name: "Vidya Niketan", owner: "Lata Rao", type: "School", workshop: "school" },
    schoolTiming: DEFAULT_TIMING,
    schoolClasses,
    sections,
    subjects,
    staff,
    students,
    marks: many(classes * 1000, (at) => {
      const { studentId, round } = whose(at);
      const result = { exam: "Half-yearly", marks: 30 + below(71), maxMarks: 100, date: today };
      return { id: `mrk_${at}`, studentId, subjectId: `sub_${round}`, ...result };
    }),
    studentAttendance: many(classes * 5000, (at) => {
      const { studentId, round } = whose(at);
      const date = addDays(today, -round);
      return { id: `sa_${studentId}_${date}`, studentId, date, status: pick(STATUSES) };
    }),
  };
}
