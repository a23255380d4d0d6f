import { addDays, todayISO } from "@/base/dates";
import type { BusinessDocument } from "@/store/records/document";
import type { Attendance, AttendanceStatus, Staff } from "@/store/records/staff";
import { expectedOn, hasJoined } from "@/store/staff/leave";
import { NO_MARKS, type MarkTotals } from "@/store/staff/markIndex";

/** Who came on one day. */
export interface Register {
  /** The active members. */
  members: Staff[];
  statusOf: ReadonlyMap<string, AttendanceStatus>;
  /** The day's marks, also of those who have left since. */
  counts: MarkTotals;
  marked: number;
  unmarked: number;
  /** How many of these are expected at work: "Mark rest" marks them. */
  rest: number;
}

/** The register of a day, from the marks of that day. */
export function registerOf(
  books: Pick<BusinessDocument, "staff" | "leaveRequests">,
  date: string,
  marks: readonly Attendance[],
): Register {
  const members = books.staff.filter(({ status }) => status === "active");
  const joined = members.filter((member) => hasJoined(member, date));
  const statusOf = new Map(marks.map(({ staffId, status }) => [staffId, status]));
  const counts = { ...NO_MARKS };
  for (const { status } of marks) counts[status]++;
  return {
    members,
    statusOf,
    counts,
    marked: marks.length,
    unmarked: Math.max(0, joined.length - marks.length),
    rest: expectedOn(books, date).filter(({ id }) => !statusOf.has(id)).length,
  };
}

export type Period = "month" | "30" | "all";

/** The first and last day of a period that ends today. */
export function periodRange(period: Period, today = todayISO()): { from: string; to: string } {
  const first = { all: "1970-01-01", "30": addDays(today, -29), month: `${today.slice(0, 7)}-01` };
  return { from: first[period], to: today };
}
