import { remembered } from "./remembered";

/**
 * Calendar dates as "YYYY-MM-DD" and months as "YYYY-MM". "Today" follows the clock of the device; everything else is
 * counted in UTC, where each day has 24 hours, so that no change of clocks or time zone shifts a date.
 */
const DAY = 86_400_000;

const shown = (options: Intl.DateTimeFormatOptions) =>
  new Intl.DateTimeFormat("en-IN", { ...options, timeZone: "UTC" });
const dayFormat = shown({ day: "numeric", month: "short", year: "numeric" });
const monthFormat = shown({ month: "long", year: "numeric" });
const weekdayFormat = shown({ weekday: "narrow" });

/** Reads year, month and day; a month or day out of range rolls over. */
function toDay(date: string): Date {
  const [year, month, day = "1"] = date.split("-");
  return new Date(Date.UTC(parseInt(year, 10), parseInt(month, 10) - 1, parseInt(day, 10)));
}

const isoDay = (day: Date) => (Number.isNaN(day.getTime()) ? "" : day.toISOString().slice(0, 10));
const two = (number: number) => String(number).padStart(2, "0");
const write = (format: Intl.DateTimeFormat, day: Date) => (Number.isNaN(day.getTime()) ? "—" : format.format(day));

const timeOf = remembered((date: string) => toDay(date).getTime());
const dateAt = remembered((time: number) => isoDay(new Date(time)));

/** The local date: "2026-03-31". */
export function todayISO(date = new Date()): string {
  return `${monthISO(date)}-${two(date.getDate())}`;
}

/** The date in UTC, which in India turns at 5:30 in the morning. */
export const todayUTC = (): string => isoDay(new Date());

/** The local month: "2026-03". */
export function monthISO(date = new Date()): string {
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}`;
}

/** The local time: "14:05". */
export function clockTime(date = new Date()): string {
  return `${two(date.getHours())}:${two(date.getMinutes())}`;
}

/** Now, as a file tells when it was written: "5 Jan 2026, 2:30 pm". */
export function timeStamp(): string {
  return new Date().toLocaleString("en-IN", { dateStyle: "medium", timeStyle: "short" });
}

/** The month n months later, or earlier for a negative n. */
export function addMonths(month: string, n: number): string {
  const start = toDay(month);
  start.setUTCMonth(start.getUTCMonth() + n);
  return isoDay(start).slice(0, 7);
}

/** The date n days later, or earlier for a negative n. */
export function addDays(date: string, n: number): string {
  return dateAt(timeOf(date) + n * DAY);
}

/** Whole days from one date to another; negative when the second is earlier. */
export function daysBetween(from: string, to: string): number {
  return Math.round((timeOf(to) - timeOf(from)) / DAY);
}

/** Number of days of a month. */
export function daysInMonth(month: string): number {
  return daysBetween(`${month}-01`, `${addMonths(month, 1)}-01`);
}

/** The days of the week, as `weekdayOf` counts them. */
export const WEEKDAYS = ["Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"] as const;

/** Day of the week, 0 for Sunday to 6 for Saturday. */
export function weekdayOf(date: string): number {
  return toDay(date).getUTCDay();
}

/** The last n dates, oldest first, today last. */
export function lastNDays(n: number): string[] {
  const today = todayISO();
  return Array.from({ length: n }, (_, index) => addDays(today, index + 1 - n));
}

/** A date as the shop writes it: "31 Mar 2026"; "—" when there is none. */
export function fmtDate(date: string | null | undefined): string {
  return date ? write(dayFormat, toDay(date)) : "—";
}

/** A month's name: "March 2026". */
export function monthLabel(month: string): string {
  return write(monthFormat, toDay(month));
}

/** The weekday's first letter, for narrow charts. */
export function shortDay(date: string): string {
  return write(weekdayFormat, toDay(date));
}

const MONTHS = ["jan", "feb", "mar", "apr", "may", "jun", "jul", "aug", "sep", "oct", "nov", "dec"];

/** The number of a month that a file names by three letters: 7 for "Jul", 0 for what is no month. */
export function monthNumber(name: string): number {
  return MONTHS.indexOf(name.toLowerCase()) + 1;
}
