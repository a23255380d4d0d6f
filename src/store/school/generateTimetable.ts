import { indexById } from "@/base/lists";
import type { New } from "../recordList";
import type { Subject, TimetableEntry } from "../records/school";
import type { Staff } from "../records/staff";
import { isBlocked, lessonId, lessonSlots, slotKey, worksOn, type Slot, type SchoolWeek } from "./week";

interface SectionPair {
  classId: string;
  sectionId: string;
}

export interface TimetableRequest {
  /** Earlier sections have the first choice of the teachers' time. */
  sections: readonly SectionPair[];
  subjects: readonly Subject[];
  teachers: readonly Staff[];
  timing: SchoolWeek;
  locked?: readonly (New<TimetableEntry> & { id?: string })[];
  /** How many of a subject's weekly periods a section has already. Without it, locked periods come on top. */
  alreadyHas?: (sectionId: string, subjectId: string) => number;
}

/** The periods of one subject that one section did not get. */
export interface UnmetRequirement extends SectionPair {
  subjectId: string;
  subjectName: string;
  missing: number;
  reason: string;
}

export interface GeneratedTimetable {
  /** The locked entries, then the placed ones. */
  entries: TimetableEntry[];
  unmet: UnmetRequirement[];
  /** For each teacher and day, the number of periods held. */
  load: Record<string, Record<number, number>>;
}

/** Fills the week of each section in turn. A subject takes the earliest free slots; it is not spread over the week. */
export function generateTimetable(request: TimetableRequest): GeneratedTimetable {
  const active = indexById(request.teachers.filter(({ status }) => status === "active"));
  const slots = lessonSlots(request.timing);
  const plan = emptyPlan();
  const unmet: UnmetRequirement[] = [];

  for (const entry of request.locked ?? []) plan.add({ ...entry, id: entry.id || lessonId(entry.sectionId, entry) });

  for (const { classId, sectionId } of request.sections) {
    const needs = request.subjects
      .filter((subject) => subject.classIds.includes(classId))
      .map((subject) => ({
        subject,
        candidates: subject.teacherIds.flatMap((id) => active.get(id) ?? []),
        periods: subject.periodsPerWeek - (request.alreadyHas?.(sectionId, subject.id) ?? 0),
      }))
      // What is hardest to place goes first.
      .toSorted((a, b) => a.candidates.length - b.candidates.length || b.periods - a.periods);

    for (const { subject, candidates, periods } of needs) {
      let missing = periods;
      // One pass is enough: a slot that was passed over never comes free.
      for (const slot of slots) {
        if (!(missing > 0)) break;
        const teacher = plan.teacherFor(sectionId, slot, candidates);
        if (!teacher) continue;
        const id = lessonId(sectionId, slot);
        plan.add({ id, classId, sectionId, ...slot, subjectId: subject.id, teacherId: teacher.id });
        missing--;
      }
      if (missing > 0) {
        const reason = whyShort(subject, candidates, missing);
        unmet.push({ classId, sectionId, subjectId: subject.id, subjectName: subject.name, missing, reason });
      }
    }
  }
  return { entries: plan.entries, unmet, load: Object.fromEntries(plan.load) };
}

function emptyPlan() {
  const entries: TimetableEntry[] = [];
  const load = new Map<string, Record<number, number>>();
  const busy = new Map<string, { sections: Set<string>; teachers: Set<string> }>();
  const loadOf = (id: string, day: number) => load.get(id)?.[day] ?? 0;

  function busyIn(slot: Slot) {
    const key = slotKey(slot);
    if (!busy.has(key)) busy.set(key, { sections: new Set(), teachers: new Set() });
    return busy.get(key)!;
  }

  return {
    entries,
    load,
    add(entry: TimetableEntry) {
      const { sectionId, teacherId, day } = entry;
      const { sections, teachers } = busyIn(entry);
      entries.push(entry);
      sections.add(sectionId);
      if (!teacherId || entry.isBreak) return;
      teachers.add(teacherId);
      load.set(teacherId, { ...load.get(teacherId), [day]: loadOf(teacherId, day) + 1 });
    },
    /** Of those who can take the section in that slot, the first with the fewest periods that day. */
    teacherFor(sectionId: string, slot: Slot, candidates: Staff[]): Staff | undefined {
      const { sections, teachers } = busyIn(slot);
      if (sections.has(sectionId)) return undefined;
      return candidates
        .filter((one) => !teachers.has(one.id) && worksOn(one, slot.day) && !isBlocked(one, slot))
        .toSorted((a, b) => loadOf(a.id, slot.day) - loadOf(b.id, slot.day))[0];
    },
  };
}

function whyShort({ name }: Subject, candidates: Staff[], missing: number): string {
  if (candidates.length === 0) return `${name} has no active teacher assigned. Assign a teacher first.`;
  const who = `${candidates.map((teacher) => teacher.name).join(", ")} ${candidates.length === 1 ? "is" : "are"}`;
  return `${name} needs ${missing} more period(s) for this section, but ${who} fully booked or unavailable in the remaining slots. Free a slot or add availability.`;
}
