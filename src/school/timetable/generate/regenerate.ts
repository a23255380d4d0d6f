import { groupBy } from "@/base/lists";
import type { Section, Subject, TimetableEntry } from "@/store/records/school";
import type { Staff } from "@/store/records/staff";
import { generateTimetable, type UnmetRequirement } from "@/store/school/generateTimetable";
import { lessonSlots, slotKey, type SchoolWeek } from "@/store/school/week";

export interface School {
  sections: readonly Section[];
  subjects: readonly Subject[];
  teachers: readonly Staff[];
  timing: SchoolWeek;
  timetable: readonly TimetableEntry[];
}

export interface Regenerated {
  /** The whole school's: what stays, in its old order, and then what is new. */
  timetable: TimetableEntry[];
  placed: number;
  unmet: UnmetRequirement[];
}

/** Fills the week of one class anew, or of all, around its locked periods and the periods of the other classes. */
export function regenerate(school: School, onlyClassId?: string): Regenerated {
  const { subjects, timing, timetable } = school;
  const scope = school.sections.filter(({ classId }) => !onlyClassId || classId === onlyClassId);
  const classOf = new Map(scope.map(({ id, classId }) => [id, classId]));
  const isInScope = (entry: TimetableEntry) => classOf.get(entry.sectionId) === entry.classId;
  const locked = timetable.filter((entry) => entry.locked && isInScope(entry));
  const elsewhere = timetable.filter((entry) => !isInScope(entry));

  const { entries, unmet } = generateTimetable({
    sections: scope.map(({ id, classId }) => ({ classId, sectionId: id })),
    subjects,
    teachers: blockedBy(elsewhere, school.teachers),
    timing,
    locked,
    alreadyHas: lessonCounter(locked, timing),
  });
  const placed = entries.filter((entry) => !entry.locked);
  const kept = timetable.filter((entry) => entry.locked || !isInScope(entry));
  return { timetable: [...kept, ...placed], placed: placed.length, unmet };
}

const lessonKey = ({ sectionId, subjectId, teacherId, ...slot }: TimetableEntry) =>
  [sectionId, slotKey(slot), subjectId, teacherId].join();

/** The periods that a new week leaves out: another lesson or none stands in their place. */
export function lostPeriods(before: readonly TimetableEntry[], after: readonly TimetableEntry[]): TimetableEntry[] {
  const lessons = new Set(after.map(lessonKey));
  return before.filter((entry) => !lessons.has(lessonKey(entry)));
}

/** The teachers as the generator is to see them: off wherever these periods hold them. */
function blockedBy(entries: TimetableEntry[], teachers: readonly Staff[]): Staff[] {
  const held = groupBy(
    entries.filter(({ isBreak }) => !isBreak),
    ({ teacherId }) => teacherId,
  );
  return teachers.map((teacher) => ({
    ...teacher,
    unavailableSlots: [...(teacher.unavailableSlots ?? []), ...(held.get(teacher.id) ?? []).map(slotKey)],
  }));
}

/** A locked period that a new timing has turned into a break or a holiday is not taught, and does not count. */
function lessonCounter(locked: TimetableEntry[], timing: SchoolWeek) {
  const open = new Set(lessonSlots(timing).map(slotKey));
  const taught = locked.filter((entry) => !entry.isBreak && open.has(slotKey(entry)));
  const bySection = groupBy(taught, ({ sectionId }) => sectionId);
  return (sectionId: string, subjectId: string) =>
    bySection.get(sectionId)?.filter((entry) => entry.subjectId === subjectId).length ?? 0;
}
