/*
 * Turns a window's span into two lists of days that meet without a gap or an overlap.
 */
import { addDays, addMonths, daysBetween } from "@/base/dates";

export const ANALYTICS_WINDOWS = [
  { span: "7d", label: "7 days" },
  { span: "30d", label: "30 days" },
  { span: "90d", label: "90 days" },
  { span: "12m", label: "12 months" },
] as const;

export type AnalyticsWindow = (typeof ANALYTICS_WINDOWS)[number]["span"];

/**
 * Both ends count, hence the + 1: the 14th to the 20th gives 7 days.
 */
const daysFrom = (first: string, last: string) =>
  Array.from({ length: daysBetween(first, last) + 1 }, (_, count) => addDays(first, count));

/** The days of a window that ends today, and those of the one before it; oldest first. */
export function windowDays(span: AnalyticsWindow, today: string): { current: string[]; previous: string[] } {
  // With "7d" on the 20th, one window back starts at 1 - 7 = -6 days, the 14th, and two back at
  // -13, the 7th.
  const startOf = (windowsBack: number) =>
    span === "12m"
      ? `${addMonths(today.slice(0, 7), 1 - 12 * windowsBack)}-01`
      : addDays(today, 1 - parseInt(span, 10) * windowsBack);
  return { current: daysFrom(startOf(1), today), previous: daysFrom(startOf(2), addDays(startOf(1), -1)) };
}
