import { addDays } from "@/base/dates";
import { commonEnds } from "@/base/lists";
import type { Attendance, AttendanceStatus } from "../records/staff";
import { onePerMember } from "./latest";

/** How many marks there are of each kind. */
export type MarkTotals = Record<AttendanceStatus, number>;

/** The tally of each member who has a mark. */
export type Tallies = ReadonlyMap<string, MarkTotals>;

export const NO_MARKS: Readonly<MarkTotals> = { present: 0, half: 0, leave: 0, absent: 0 };

const STATUSES = Object.keys(NO_MARKS) as AttendanceStatus[];

/** Answers about attendance that would otherwise walk the marks of all years. A member's day counts once. */
export interface MarkIndex {
  /** The marks of a date, in the order of the list. */
  on(marks: readonly Attendance[], date: string): Attendance[];
  /** All that is written for a member's day, also a mark that another device's has overruled. */
  written(marks: readonly Attendance[], date: string, staffId: string): Attendance[];
  /** The marks of a period; both days count. */
  during(marks: readonly Attendance[], from: string, to: string): Attendance[];
  inMonth(marks: readonly Attendance[], month: string): Tallies;
  /** Both days count. */
  between(marks: readonly Attendance[], from: string, to: string): Tallies;
}

/** Whoever writes past the program could else be paid for the 31st of June, which the register does not show. */
const isDay = (date: string) => addDays(date, 0) === date;

/** Keeps the marks by their date, and counts a month when it is first asked for. It learns of changes by itself. */
export function createMarkIndex(): MarkIndex {
  const days = new Map<string, Attendance[]>();
  const months = new Map<string, Tallies>();
  let known: readonly Attendance[] = [];

  /** New marks come at the end, so only what follows the unchanged start of the list is sorted in again. */
  function follow(marks: readonly Attendance[]) {
    if (marks === known) return;
    const same = commonEnds(known, marks).start;

    const changed = new Set<string>();
    for (const { date } of known.slice(same)) {
      days.get(date)!.pop();
      changed.add(date);
    }
    for (const mark of marks.slice(same)) {
      const day = days.get(mark.date);
      if (day) day.push(mark);
      else days.set(mark.date, [mark]);
      if (months.size > 0) changed.add(mark.date);
    }
    for (const date of changed) months.delete(date.slice(0, 7));
    known = marks;
  }

  function count(isWanted: (date: string) => boolean): Tallies {
    const tallies = new Map<string, MarkTotals>();
    for (const [date, marks] of days) {
      if (!isWanted(date) || !isDay(date)) continue;
      for (const { staffId, status } of onePerMember(marks)) {
        let tally = tallies.get(staffId);
        if (!tally) tallies.set(staffId, (tally = { ...NO_MARKS }));
        if (status in tally) tally[status]++;
      }
    }
    return tallies;
  }

  return {
    on(marks, date) {
      follow(marks);
      return onePerMember(days.get(date) ?? []);
    },
    written(marks, date, staffId) {
      follow(marks);
      return days.get(date)?.filter((mark) => mark.staffId === staffId) ?? [];
    },
    during(marks, from, to) {
      follow(marks);
      return [...days].flatMap(([date, ofDay]) => (date >= from && date <= to ? onePerMember(ofDay) : []));
    },
    inMonth(marks, month) {
      follow(marks);
      const tallies = months.get(month) ?? count((date) => date.startsWith(month));
      months.set(month, tallies);
      return tallies;
    },
    between(marks, from, to) {
      follow(marks);
      return count((date) => date >= from && date <= to);
    },
  };
}

/** Several tallies as one. */
export function sumOfTallies(tallies: Iterable<MarkTotals>): MarkTotals {
  const sum = { ...NO_MARKS };
  for (const tally of tallies) for (const status of STATUSES) sum[status] += tally[status];
  return sum;
}

/** Days to be paid: present and leave count whole, half days half. */
export const paidDaysOf = ({ present, half, leave }: MarkTotals): number => present + leave + half / 2;
