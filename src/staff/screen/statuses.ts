import type { AttendanceStatus } from "@/store/records/staff";

/** The order of the marks in every legend, bar, table and picker. */
export const ATTENDANCE_ORDER = ["present", "half", "leave", "absent"] as const satisfies AttendanceStatus[];

/** The tone of a mark on a `Badge` or a `Stat`. */
export const ATTENDANCE_TONE = { present: "green", half: "amber", leave: "blue", absent: "red" } as const;

/** A mark's colours: `solid` for text and a pressed button, `soft` as its ground, `bar` for bars and legend dots. */
export const ATTENDANCE_STYLES = {
  present: { solid: "var(--pos)", soft: "var(--pos-soft)", bar: "var(--chart-1)" },
  half: { solid: "var(--warn)", soft: "var(--warn-soft)", bar: "var(--chart-5)" },
  leave: { solid: "var(--info)", soft: "var(--info-soft)", bar: "var(--chart-3)" },
  absent: { solid: "var(--neg)", soft: "var(--neg-soft)", bar: "var(--chart-2)" },
} as const;

/** Counts of marks as the parts of a `StackedBar`. */
export const attendanceParts = (counts: Readonly<Record<AttendanceStatus, number>>) =>
  ATTENDANCE_ORDER.map((status) => ({ value: counts[status], color: ATTENDANCE_STYLES[status].bar }));

/** The tone of a leave request's `Badge`. */
export const leaveTone = (status: string) =>
  status === "approved" ? "green" : status === "pending" ? "amber" : status === "rejected" ? "red" : "gray";
