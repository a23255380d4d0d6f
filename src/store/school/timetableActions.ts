/*
 * Writes the school's timing and its lessons into the shared state and schedules a save after each
 * change. A lesson without an id gets one from its section and slot, so filling the same slot
 * twice leaves one lesson.
 */
import { dropById } from "@/base/lists";
import type { New } from "../recordList";
import type { SchoolTiming, TimetableEntry } from "../records/school";
import type { Slice } from "../slice";
import { lessonId } from "./week";

export interface TimetableActions {
  setSchoolTiming(timing: SchoolTiming | null): void;
  /** Replaces the whole timetable. */
  setTimetable(timetable: TimetableEntry[]): void;
  /** Adds a lesson, or replaces the one of the same id. */
  upsertTimetableEntry(entry: New<TimetableEntry> & { id?: string }): void;
  deleteTimetableEntry(id: string): void;
}

export const timetableActions = ({ set, scheduleSave }: Slice): TimetableActions => ({
  setSchoolTiming(schoolTiming) {
    set({ schoolTiming });
    scheduleSave();
  },

  setTimetable(timetable) {
    set({ timetable });
    scheduleSave();
  },

  upsertTimetableEntry(entry) {
    // An id that is given wins. Otherwise section s1 on day 1, period 3 becomes "tte_s1_1:3".
    const id = entry.id || lessonId(entry.sectionId, entry);
    set((state) => ({ timetable: [...dropById(state.timetable, id), { ...entry, id }] }));
    scheduleSave();
  },

  deleteTimetableEntry(id) {
    set((state) => ({ timetable: dropById(state.timetable, id) }));
    scheduleSave();
  },
});
