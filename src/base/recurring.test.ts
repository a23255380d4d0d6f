import { expect, it } from "vitest";
import { recurDue } from "./recurring";

const rent = { freq: "monthly", dayOfMonth: 31, weekday: 0, leadDays: 3, paidPeriods: [] } as const;
const wages = { ...rent, freq: "weekly", weekday: 5 } as const;
const milk = { ...rent, freq: "daily" } as const;

it.each([
  ["rent in a short month", rent, "2026-04-26", "2026-04-30", "2026-04", "upcoming", 4],
  ["rent within its lead days", rent, "2026-04-27", "2026-04-30", "2026-04", "due", 3],
  ["rent in February", rent, "2026-02-28", "2026-02-28", "2026-02", "due", 0],
  ["rent after its day", { ...rent, dayOfMonth: 5 }, "2026-04-07", "2026-04-05", "2026-04", "overdue", -2],
  ["rent once paid", { ...rent, paidPeriods: ["2026-04"] }, "2026-04-30", "2026-04-30", "2026-04", "paid", 0],
  ["Friday's wages on Friday", wages, "2026-01-02", "2026-01-02", "W2025-12-29", "due", 0],
  ["Friday's wages on Thursday", wages, "2026-01-08", "2026-01-02", "W2025-12-29", "overdue", -6],
  ["Sunday's wages on Monday", { ...wages, weekday: 0 }, "2026-01-05", "2026-01-04", "W2025-12-29", "overdue", -1],
  ["the milk", milk, "2026-01-05", "2026-01-05", "2026-01-05", "due", 0],
])("%s", (_, bill, today, dueDate, periodKey, state, daysLeft) => {
  expect(recurDue(bill, today)).toEqual({ dueDate, periodKey, state, daysLeft });
});
