/*
 * Collects warnings about a period in two steps: first against the stored periods of the same
 * slot, then against the teacher's own days and blocked periods. It changes nothing; the caller
 * gets the texts in that order.
 */
import type { New } from "../recordList";
import type { TimetableEntry } from "../records/school";
import type { Staff } from "../records/staff";
import { isBlocked, worksOn } from "./week";

/** What speaks against a period that is about to be saved by hand; nothing when it may be saved. */
export function checkTimetableEntry(
  entry: New<TimetableEntry> & { id?: string },
  timetable: readonly TimetableEntry[],
  teachers: readonly Staff[],
  whereIs: (other: TimetableEntry) => string = () => "another class",
): string[] {
  const { id, sectionId, day, period, subjectId, teacherId } = entry;
  // A break, or a period with neither subject nor teacher, occupies nobody.
  if (entry.isBreak || (!subjectId && !teacherId)) return [];
  const teacher = teachers.find((one) => one.id === teacherId);
  const name = teacher?.name ?? "Teacher";
  const warnings: string[] = [];

  for (const other of timetable) {
    // The id keeps an edited entry from clashing with its stored self. An entry without one is
    // compared with all.
    if (other.isBreak || other.day !== day || other.period !== period || (id && other.id === id)) continue;
    if (teacherId && other.teacherId === teacherId)
      warnings.push(`${name} already teaches ${whereIs(other)} in Period ${period}. Pick another teacher or period.`);
    if (other.sectionId === sectionId && other.subjectId)
      warnings.push(`This section already has a class in Period ${period}. Swap instead of stacking.`);
  }
  // An unknown teacher has no days to check, but can still clash above.
  if (teacher && !worksOn(teacher, day)) warnings.push(`${name} is marked unavailable on this day.`);
  if (teacher && isBlocked(teacher, entry)) warnings.push(`${name} is unavailable in Period ${period}.`);
  return warnings;
}
