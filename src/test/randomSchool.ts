import type { Section, Subject, TimetableEntry } from "@/store/records/school";
import type { Staff } from "@/store/records/staff";
import type { Dice } from "./dice";

interface School {
  sections: Section[];
  subjects: Subject[];
  teachers: Staff[];
  timing: { periodsPerDay: number; days: number[]; breaks: { afterPeriod: number }[] };
  timetable: TimetableEntry[];
}

interface Outcome {
  timetable: TimetableEntry[];
  unmet: { sectionId: string; subjectId: string; missing: number }[];
}

const WEEK = [0, 1, 2, 3, 4, 5, 6];
const CLASSES = ["c1", "c2", "c3"];
const TEACHERS = ["t1", "t2", "t3", "t4", "t5"];

/** A small school without a timetable, whose teachers are often too few. */
export function randomSchool({ below, pick, oneIn }: Dice): School {
  const some = <T>(list: T[]) => list.filter(() => !oneIn(3));
  const times = <T>(count: number, make: (at: number) => T) => Array.from({ length: count }, (_, at) => make(at));
  return {
    sections: times(1 + below(6), (at) => ({ id: `sec${at}`, classId: pick(CLASSES), name: "A" })),
    subjects: times(1 + below(6), (at) => ({
      id: `sub${at}`,
      name: "Subject",
      periodsPerWeek: below(9),
      classIds: some(CLASSES),
      teacherIds: [...new Set(times(below(4), () => pick([...TEACHERS, "gone"])))],
    })),
    teachers: TEACHERS.map((id) => ({
      id,
      name: id,
      status: oneIn(6) ? "inactive" : "active",
      availableDays: oneIn(2) ? undefined : some(WEEK),
      unavailableSlots: times(below(5), () => `${pick(WEEK)}:${oneIn(4) ? "*" : 1 + below(4)}`),
    })),
    timing: {
      periodsPerDay: 1 + below(8),
      days: some(WEEK),
      breaks: times(below(3), () => ({ afterPeriod: 1 + below(6) })),
    },
    timetable: [],
  };
}

/** All that is wrong with a generated timetable. It shares no code with the generator, so that both cannot err alike. */
export function faultsOf(school: School, classId: string | undefined, { timetable, unmet }: Outcome): string[] {
  const { timing } = school;
  const faults: string[] = [];
  const demand = (holds: boolean, fault: string) => holds || faults.push(fault);
  const isLessonTime = (day: number, period: number) =>
    timing.days.includes(day) &&
    period >= 1 &&
    period <= timing.periodsPerDay &&
    timing.breaks.every((pause) => pause.afterPeriod !== period);
  const canTeach = (teacherId: string | undefined, day: number, period: number) =>
    school.teachers.some(
      ({ id, status, availableDays, unavailableSlots }) =>
        id === teacherId &&
        status === "active" &&
        (availableDays ? availableDays.includes(day) : day !== 0) &&
        !unavailableSlots?.some((off) => off === `${day}:*` || off === `${day}:${period}`),
    );

  const kept = school.timetable.filter((entry) => entry.locked || (classId && entry.classId !== classId));
  demand(
    kept.every((entry, at) => timetable[at] === entry),
    "a locked period or another class was touched",
  );

  const taken = new Set<string>();
  for (const { day, period, sectionId, teacherId } of timetable)
    for (const who of [sectionId, teacherId]) {
      demand(!taken.has(`${who} ${day} ${period}`), `${who} twice at ${day}:${period}`);
      taken.add(`${who} ${day} ${period}`);
    }

  for (const { day, period, subjectId, teacherId, ...entry } of timetable.slice(kept.length)) {
    const subject = school.subjects.find(({ id }) => id === subjectId);
    demand(!classId || entry.classId === classId, `${entry.sectionId} was not asked for`);
    demand(isLessonTime(day, period), `a lesson outside the lessons at ${day}:${period}`);
    demand(canTeach(teacherId, day, period), `${teacherId} is off at ${day}:${period}`);
    demand(subject?.teacherIds.includes(teacherId ?? "") ?? false, `${teacherId} does not take ${subjectId}`);
  }

  for (const section of school.sections.filter((one) => !classId || one.classId === classId))
    for (const subject of school.subjects) {
      const isTheirs = (one: { sectionId: string; subjectId?: string }) =>
        one.sectionId === section.id && one.subjectId === subject.id;
      const asked = subject.classIds.includes(section.classId) ? subject.periodsPerWeek : 0;
      const held = timetable.filter((entry) => isTheirs(entry) && isLessonTime(entry.day, entry.period));
      const locked = held.filter((entry) => entry.locked).length;
      const missing = unmet.filter(isTheirs).reduce((sum, short) => sum + short.missing, 0);
      const what = `${subject.id} in ${section.id}`;
      demand(held.length + missing === Math.max(asked, locked), `${what}: ${held.length} + ${missing} for ${asked}`);

      if (missing === 0) continue;
      for (const day of WEEK)
        for (let period = 1; period <= 12; period++) {
          const isFree = (who: string) => !taken.has(`${who} ${day} ${period}`);
          const hasTeacher = subject.teacherIds.some((id) => isFree(id) && canTeach(id, day, period));
          const fits = isLessonTime(day, period) && isFree(section.id) && hasTeacher;
          demand(!fits, `${what} is short, but fits at ${day}:${period}`);
        }
    }
  return faults;
}
