import { latinDigits } from "@/base/typed";
import type { SchoolTiming } from "../records/school";
import type { Staff } from "../records/staff";

/** One period of one day. Days count from 0, Sunday; periods from 1. */
export interface Slot {
  day: number;
  period: number;
}

/** What of the school's timing decides where lessons can be. */
export interface SchoolWeek {
  periodsPerDay: number;
  days: readonly number[];
  breaks: readonly { afterPeriod: number }[];
}

export const DAY_NAMES = ["Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"];
export const MONDAY_TO_SATURDAY = [1, 2, 3, 4, 5, 6];

export const DEFAULT_TIMING: SchoolTiming = {
  start: "08:00",
  end: "14:00",
  periodsPerDay: 8,
  periodMinutes: 40,
  breaks: [{ afterPeriod: 4, minutes: 30 }],
  days: MONDAY_TO_SATURDAY,
};

/** "1:3" is Monday's third period. */
export const slotKey = ({ day, period }: Slot): string => `${day}:${period}`;

/** The id of a section's lesson in that slot: the same on two devices that both fill it, or it would hold two lessons. */
export const lessonId = (sectionId: string, slot: Slot): string => `tte_${sectionId}_${slotKey(slot)}`;

/** The school days, Sunday first. */
export const schoolDays = (week: SchoolWeek): number[] => [...new Set(week.days)].toSorted((a, b) => a - b);

/** The periods of a day, breaks included. */
export const periodsOf = (week: SchoolWeek): number[] =>
  Array.from({ length: week.periodsPerDay }, (_, index) => index + 1);

/** A break takes the numbered period itself; it is no gap between two periods. */
export const isBreakPeriod = (week: SchoolWeek, period: number): boolean =>
  week.breaks.some(({ afterPeriod }) => afterPeriod === period);

/** Every slot that can hold a lesson, the earliest first. */
export function lessonSlots(week: SchoolWeek): Slot[] {
  const periods = periodsOf(week).filter((period) => !isBreakPeriod(week, period));
  return schoolDays(week).flatMap((day) => periods.map((period) => ({ day, period })));
}

/** The teachers among the staff, active or not. */
export const teachersOf = (staff: readonly Staff[]): Staff[] => staff.filter(({ kind }) => kind === "teacher");

/** Whether a class teacher is still there. Whoever is deleted among the teachers stays an inactive helper, for his wages. */
export const isThere = ({ kind, status }: Staff): boolean => kind === "teacher" || status !== "inactive";

/** Whether a teacher comes to school on that day. */
export const worksOn = (teacher: Staff, day: number): boolean =>
  (teacher.availableDays ?? MONDAY_TO_SATURDAY).includes(day);

/** Whether a teacher has that period, or its whole day, off. */
export const isBlocked = ({ unavailableSlots: off = [] }: Staff, slot: Slot): boolean =>
  off.length > 0 && (off.includes(slotKey(slot)) || off.includes(`${slot.day}:*`));

/** The slots of a typed "1:1, 5:*", written as `isBlocked` looks for them. "5:" is the whole day; the rest is dropped. */
export function blockedSlotsIn(text: string): string[] {
  return latinDigits(text)
    .split(",")
    .flatMap((piece) => {
      const [, wholeDay, day, period] = /^(?:(\d):\*?|0*(\d+):0*(\d+))$/.exec(piece.trim()) ?? [];
      return wholeDay ? `${wholeDay}:*` : day ? `${day}:${period}` : [];
    });
}
