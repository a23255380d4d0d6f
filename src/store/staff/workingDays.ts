import { addDays, daysBetween, weekdayOf } from "@/base/dates";
import { DEFAULT_ATTENDANCE_RULE, type AttendanceRule } from "../records/staff";

const FIRST_DAY = "1970-01-01";

/**
 * The number of a day, counted from 1 January 1970; a missing month or day counts as the first. NaN for a text that is
 * no date.
 */
export function dayIndex(date: string | null | undefined): number {
  const day = (date ?? "").slice(0, 10);
  return /^\d{4}(-|$)/.test(day) ? daysBetween(FIRST_DAY, `${day}-1-1`) : NaN;
}

/** A day by its number, as "YYYY-MM-DD". */
export function dateOfIndex(index: number): string {
  return addDays(FIRST_DAY, index);
}

/** Every date from one to another, both included. */
export function dateRange(from: string, to: string): string[] {
  const first = dayIndex(from);
  const days = dayIndex(to) - first + 1;
  return days > 0 ? Array.from({ length: days }, (_, offset) => dateOfIndex(first + offset)) : [];
}

/** A business's attendance rule with the standard settings where it has none of its own. */
export function resolveRule(
  rule?: Partial<AttendanceRule> | null,
): Omit<AttendanceRule, "entitlements"> & Partial<AttendanceRule> {
  const { entitlements: _, ...standard } = DEFAULT_ATTENDANCE_RULE;
  return {
    ...standard,
    ...rule,
    weeklyOffs: Array.isArray(rule?.weeklyOffs) ? rule.weeklyOffs : standard.weeklyOffs,
    holidays: Array.isArray(rule?.holidays) ? rule.holidays : [],
  };
}

/** Whether nobody works on a date. */
export function isRestDay(date: string, rule: Pick<AttendanceRule, "weeklyOffs" | "holidays">): boolean {
  return rule.weeklyOffs.includes(weekdayOf(date)) || rule.holidays.includes(date);
}

/** Working days from one date to another: what a leave costs. */
export function leaveDays(from: string, to: string, rule?: Partial<AttendanceRule> | null): number {
  const resolved = resolveRule(rule);
  return dateRange(from, to).filter((date) => !isRestDay(date, resolved)).length;
}
