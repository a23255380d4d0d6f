import { round2 } from "@/base/money";
import type { TextKey } from "@/language/texts";
import type { BusinessDocument } from "@/store/records/document";
import type { FeeEntry, Student } from "@/store/records/school";
import type { Staff } from "@/store/records/staff";
import { studentPerformance } from "@/store/school/performance";
import { DAY_NAMES, MONDAY_TO_SATURDAY } from "@/store/school/week";

export type CardLine = [label: string, value: string];
type Words = (key: TextKey) => string;

const orDash = (value: string | number | undefined) => String(value ?? "") || "—";
const listed = (names: readonly string[] = []) => orDash(names.join(", "));

/** The fees that a pupil has paid. */
export const feesPaidBy = (pupilId: string, fees: readonly FeeEntry[]): number =>
  round2(fees.reduce((sum, fee) => (fee.studentId === pupilId ? sum + fee.amount : sum), 0));

/** The lines of a pupil's ID card. */
export function studentLines(
  pupil: Student,
  { marks, studentAttendance, fees }: Pick<BusinessDocument, "marks" | "studentAttendance" | "fees">,
  t: Words,
): CardLine[] {
  const isOwn = ({ studentId }: { studentId: string }) => studentId === pupil.id;
  const days = studentAttendance.filter(isOwn);
  const attended = studentPerformance(pupil.id, [], days);
  const performance = studentPerformance(pupil.id, marks, days);
  return [
    ["Parent", orDash(pupil.parent)],
    ["Phone", orDash(pupil.parentPhone)],
    [t("sr_roll_no"), orDash(pupil.rollNo)],
    ["Age", orDash(pupil.age)],
    ["Gender", orDash(pupil.gender)],
    ["Address", orDash(pupil.address)],
    ["Attendance", attended === null ? t("sr_no_record") : `${attended}% (${days.length} days)`],
    ["Performance", performance === null ? t("sr_no_data") : `${performance}%`],
    ["Fees", `${feesPaidBy(pupil.id, fees)} paid${pupil.feeTotal ? ` / ${pupil.feeTotal} total` : ""}`],
  ];
}

/** The lines of a teacher's ID card. */
export function teacherLines(
  teacher: Staff,
  { subjects, timetable }: Pick<BusinessDocument, "subjects" | "timetable">,
  t: Words,
): CardLine[] {
  const taught = subjects.filter(({ id }) => teacher.subjectIds?.includes(id));
  const lessons = timetable.filter(({ teacherId, isBreak }) => teacherId === teacher.id && !isBreak);
  return [
    ["Phone", orDash(teacher.phone)],
    ["Subjects", listed(taught.map(({ name }) => name))],
    ["Responsibilities", listed(teacher.responsibilities)],
    [t("sr_available_days"), listed((teacher.availableDays ?? MONDAY_TO_SATURDAY).map((day) => DAY_NAMES[day]))],
    [t("sr_weekly_periods"), String(lessons.length)],
    ["Status", teacher.status],
  ];
}
