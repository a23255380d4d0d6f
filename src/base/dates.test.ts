import { afterEach, expect, it, vi } from "vitest";
import {
  addDays,
  addMonths,
  daysBetween,
  daysInMonth,
  fmtDate,
  lastNDays,
  monthLabel,
  shortDay,
  todayISO,
} from "./dates";

afterEach(() => void vi.useRealTimers());

it("takes today from the clock on the wall", () => {
  // Half past midnight in India is still the day before in UTC.
  vi.useFakeTimers({ now: new Date("2026-03-31T19:00:00Z") });
  expect(todayISO()).toBe("2026-04-01");
  expect(lastNDays(3)).toEqual(["2026-03-30", "2026-03-31", "2026-04-01"]);
  expect(lastNDays(1)).toEqual(["2026-04-01"]);
});

it("counts months and days across the year's end", () => {
  expect(addMonths("2026-12", 1)).toBe("2027-01");
  expect(addMonths("2026-01", -1)).toBe("2025-12");
  expect(daysInMonth("2024-02")).toBe(29);
  expect(addDays("2025-12-31", 1)).toBe("2026-01-01");
  expect(daysBetween("2026-03-01", "2026-02-27")).toBe(-2);
});

it("writes dates as in India", () => {
  // Browsers differ in "Sep" and "Sept".
  const written = (options: Intl.DateTimeFormatOptions) => new Date(2026, 8, 5).toLocaleDateString("en-IN", options);
  expect(fmtDate("2026-09-05")).toBe(written({ day: "numeric", month: "short", year: "numeric" }));
  expect(monthLabel("2026-09")).toBe(written({ month: "long", year: "numeric" }));
  expect(shortDay("2026-09-05")).toBe(written({ weekday: "narrow" }));
  expect(fmtDate("2026-02-30")).toBe(fmtDate("2026-03-02"));
  expect([fmtDate(""), fmtDate(undefined), fmtDate("soon")]).toEqual(["—", "—", "—"]);
});
