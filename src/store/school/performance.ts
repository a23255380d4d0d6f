import { groupBy } from "@/base/lists";
import type { ExamMark, StudentAttendance } from "../records/school";

interface PerformanceWeights {
  marksWeight: number;
  attendanceWeight: number;
}

type ExamMarks = readonly Pick<ExamMark, "studentId" | "marks" | "maxMarks">[];
type Days = readonly Pick<StudentAttendance, "studentId" | "status">[];

/** Whole percentages, or null where there are neither marks nor attendance. */
export interface Performances {
  ofGroup(studentIds: readonly string[]): number | null;
}

const MOSTLY_MARKS: PerformanceWeights = { marksWeight: 0.7, attendanceWeight: 0.3 };

/** Sorts marks and attendance by pupil once, for a page that shows many figures. */
export function performances(marks: ExamMarks, attendance: Days, weights = MOSTLY_MARKS): Performances {
  const marksOf = groupBy(marks, (mark) => mark.studentId);
  const daysOf = groupBy(attendance, (day) => day.studentId);
  const ofStudent = (id: string) => judge(marksOf.get(id) ?? [], daysOf.get(id) ?? [], weights);

  return {
    ofGroup(studentIds) {
      const average = mean(studentIds.flatMap((id) => ofStudent(id) ?? []));
      return average === null ? null : wholePercent(average);
    },
  };
}

/** One pupil's marks and attendance as one percentage. */
export function studentPerformance(
  id: string,
  marks: ExamMarks,
  attendance: Days,
  weights = MOSTLY_MARKS,
): number | null {
  const isOwn = ({ studentId }: { studentId: string }) => studentId === id;
  return judge(marks.filter(isOwn), attendance.filter(isOwn), weights);
}

/** The mean of the pupils' rounded percentages; a pupil without one is left out. */
export function groupPerformance(
  studentIds: readonly string[],
  marks: ExamMarks,
  attendance: Days,
  weights = MOSTLY_MARKS,
): number | null {
  return performances(marks, attendance, weights).ofGroup(studentIds);
}

function judge(marks: ExamMarks, days: Days, weights: PerformanceWeights): number | null {
  const scored = mean(marks.filter((mark) => mark.maxMarks > 0).map((mark) => (mark.marks / mark.maxMarks) * 100));
  const attended = mean(days.map(({ status }) => (status === "present" ? 100 : status === "half" ? 50 : 0)));
  const marksWeight = scored === null ? 0 : weights.marksWeight;
  const attendanceWeight = attended === null ? 0 : weights.attendanceWeight;
  const weight = marksWeight + attendanceWeight;
  return weight === 0
    ? null
    : wholePercent(((scored ?? 0) * marksWeight + (attended ?? 0) * attendanceWeight) / weight);
}

const mean = (values: number[]) => (values.length ? values.reduce((sum, value) => sum + value) / values.length : null);

// Dividing can leave an exact half a hair below it: 29 of 200 comes out as 14.499999999999998.
const wholePercent = (percent: number) => Math.round(percent + 1e-9);
