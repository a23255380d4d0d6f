import { inOneLine } from "@/base/dotted";
import type { SchoolTiming, Student } from "@/store/records/school";
import { DEFAULT_TIMING, schoolDays, MONDAY_TO_SATURDAY } from "@/store/school/week";

const rollNoOf = (pupil: Student) => String(pupil.rollNo ?? "");
const BY_NUMBERS = new Intl.Collator("en", { numeric: true });

/** What stands on a pupil's tile: "07 · Asha". */
export const tileText = (pupil: Student): string => inOneLine(rollNoOf(pupil), pupil.name.trim().split(/\s+/)[0]);

/** The pupils of a section by roll number, 2 before 10; those without one follow by name. */
export const pupilsOf = (students: readonly Student[], sectionId: string): Student[] =>
  students
    .filter((pupil) => pupil.sectionId === sectionId)
    .sort((a, b) => BY_NUMBERS.compare(rollNoOf(a) || a.name, rollNoOf(b) || b.name));

/** The days and the number of periods to look through, and the day to begin with. */
export function schoolWeek(timing: SchoolTiming | null) {
  const days = timing?.days.length ? schoolDays(timing) : MONDAY_TO_SATURDAY;
  return {
    days,
    firstDay: days.includes(1) ? 1 : days[0],
    periods: timing?.periodsPerDay || DEFAULT_TIMING.periodsPerDay,
  };
}
