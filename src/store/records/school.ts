export interface Student {
  id: string;
  name: string;
  age?: string;
  className?: string;
  school?: string;
  parent?: string;
  parentPhone?: string;
  batchId?: string;
  feeTotal?: number;
  createdDate?: string;
  sectionId?: string;
  rollNo?: string | number;
  gender?: string;
  /** Free text; no screen asks for it. */
  dob?: string;
  address?: string;
}

/** A coaching group, not a stock batch. */
export interface CoachingBatch {
  id: string;
  name: string;
  timing?: string;
  days?: string;
}

export interface FeeEntry {
  id: string;
  studentId: string;
  amount: number;
  date: string;
  mode?: string;
  note?: string;
}

export interface SchoolClass {
  id: string;
  name: string;
  stream?: string;
  createdDate: string;
}

export interface Section {
  id: string;
  classId: string;
  name: string;
  room?: string;
  classTeacherId?: string;
}

export interface Subject {
  id: string;
  name: string;
  teacherIds: string[];
  classIds: string[];
  periodsPerWeek: number;
}

export interface SchoolTiming {
  start: string;
  end: string;
  periodsPerDay: number;
  periodMinutes: number;
  /** Despite its name, `afterPeriod` is the period that the break takes. */
  breaks: { afterPeriod: number; minutes: number }[];
  /** Weekdays, 0 = Sunday. */
  days: number[];
}

export interface TimetableEntry {
  id: string;
  classId: string;
  sectionId: string;
  day: number;
  period: number;
  /** None in a free period that only holds a teacher. */
  subjectId?: string;
  teacherId?: string;
  /** Fixed by hand: generating leaves it where it is. */
  locked?: boolean;
  /** No class, so it clashes with nothing. No screen sets it, but stored entries may carry it. */
  isBreak?: boolean;
}

export interface StudentAttendance {
  id: string;
  studentId: string;
  date: string;
  status: string;
}

export interface ExamMark {
  id: string;
  studentId: string;
  subjectId: string;
  exam: string;
  marks: number;
  maxMarks: number;
  date: string;
}
