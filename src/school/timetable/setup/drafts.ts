import { numberOf, type Typed } from "@/base/figures";
import { idOf, type WithId } from "@/base/lists";
import { latinDigits } from "@/base/typed";
import type { New } from "@/store/recordList";
import type { SchoolTiming, Subject } from "@/store/records/school";
import type { Staff } from "@/store/records/staff";
import { blockedSlotsIn, DEFAULT_TIMING, MONDAY_TO_SATURDAY } from "@/store/school/week";
import { responsibilitiesOf } from "./responsibilities";

const MOST_PERIODS = 12;
const USUAL_BREAK = DEFAULT_TIMING.breaks[0];

/** The entries with which the timing form opens. */
export const timingDraft = ({ breaks, ...timing }: SchoolTiming) => ({
  ...timing,
  periodsPerDay: timing.periodsPerDay as Typed,
  periodMinutes: timing.periodMinutes as Typed,
  breaks: breaks.map(({ afterPeriod, minutes }) => `${afterPeriod}:${minutes}`).join(", "),
});

/** The timing to save; what is empty or 0 is taken from the usual school day. */
export const timingOf = (draft: ReturnType<typeof timingDraft>): SchoolTiming => ({
  start: draft.start,
  end: draft.end,
  periodsPerDay: Math.min(Math.max(numberOf(draft.periodsPerDay) || DEFAULT_TIMING.periodsPerDay, 1), MOST_PERIODS),
  periodMinutes: numberOf(draft.periodMinutes) || DEFAULT_TIMING.periodMinutes,
  breaks: latinDigits(draft.breaks)
    .split(",")
    .filter((piece) => piece.trim())
    .map((piece) => {
      const [period, minutes] = piece.split(":").map(Number);
      return { afterPeriod: period || USUAL_BREAK.afterPeriod, minutes: minutes || USUAL_BREAK.minutes };
    }),
  days: orUsualDays(draft.days),
});

/** The entries with which the subject form opens. A new subject is for every class. */
export const subjectDraft = (subject: Subject | undefined, school: Record<"classes" | "teachers", WithId[]>) => ({
  name: subject?.name ?? "",
  periodsPerWeek: (subject?.periodsPerWeek ?? 5) as Typed,
  teacherIds: stillThere(subject?.teacherIds, school.teachers),
  classIds: subject ? stillThere(subject.classIds, school.classes) : school.classes.map(idOf),
});

/** The subject to save. */
export const subjectOf = (draft: ReturnType<typeof subjectDraft>): New<Subject> => ({
  ...draft,
  name: draft.name.trim(),
  periodsPerWeek: Math.max(numberOf(draft.periodsPerWeek), 0),
});

/** The entries with which the teacher form opens. */
export const teacherDraft = (
  teacher: Staff | undefined,
  school: Record<"subjects" | "classes" | "sections", WithId[]>,
) => ({
  name: teacher?.name ?? "",
  phone: teacher?.phone ?? "",
  subjectIds: stillThere(teacher?.subjectIds, school.subjects),
  classIds: stillThere(teacher?.classIds, school.classes),
  sectionIds: stillThere(teacher?.sectionIds, school.sections),
  responsibilities: responsibilitiesOf(teacher),
  availableDays: orUsualDays(teacher?.availableDays),
  unavailableSlots: teacher?.unavailableSlots?.join(", ") ?? "",
  status: teacher?.status ?? "active",
});

/** The fields of a teacher that this form writes. */
export const teacherOf = (draft: ReturnType<typeof teacherDraft>) =>
  ({
    ...draft,
    name: draft.name.trim(),
    phone: draft.phone.replace(/\D/g, ""),
    availableDays: orUsualDays(draft.availableDays),
    unavailableSlots: blockedSlotsIn(draft.unavailableSlots),
  }) satisfies Partial<Staff>;

/** What a new teacher has besides; the staff page fills in pay and picture. */
export const NEW_TEACHER = {
  kind: "teacher",
  post: "Teacher",
  gender: "other",
  email: "",
  avatar: "",
  photo: "",
  salaryType: "monthly",
  salary: 0,
} satisfies Partial<Staff>;

const orUsualDays = (days: number[] = []) => (days.length > 0 ? days.toSorted((a, b) => a - b) : MONDAY_TO_SATURDAY);

/** What was removed has no chip by which it could be switched off. */
const stillThere = (ids: string[] | undefined, records: WithId[]) =>
  (ids ?? []).filter((id) => records.some((record) => record.id === id));
