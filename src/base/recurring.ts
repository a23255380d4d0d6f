import { addDays, daysBetween, daysInMonth, weekdayOf } from "./dates";

/** When a bill that comes again and again is to be paid. */
export interface RecurringSchedule {
  freq: "daily" | "weekly" | "monthly";
  /** Due day of a monthly bill. */
  dayOfMonth?: number;
  /** Due day of a weekly bill, 0 for Sunday to 6 for Saturday. */
  weekday?: number;
  /** How many days ahead a monthly bill counts as due. */
  leadDays?: number;
  paidPeriods?: readonly string[];
}

export interface RecurDueInfo {
  dueDate: string;
  /** Names the day, week or month that a payment is for. */
  periodKey: string;
  state: "paid" | "overdue" | "due" | "upcoming";
  daysLeft: number;
}

/** Where a recurring bill stands on a given day. */
export function recurDue(bill: RecurringSchedule, today: string): RecurDueInfo {
  const { dueDate, periodKey } = currentPeriod(bill, today);
  if (bill.paidPeriods?.includes(periodKey)) return { dueDate, periodKey, state: "paid", daysLeft: 0 };

  const daysLeft = daysBetween(today, dueDate);
  const state = daysLeft < 0 ? "overdue" : daysLeft <= Math.max(0, bill.leadDays || 0) ? "due" : "upcoming";
  return { dueDate, periodKey, state, daysLeft };
}

function currentPeriod(bill: RecurringSchedule, today: string) {
  if (bill.freq === "monthly") {
    const month = today.slice(0, 7);
    const day = Math.min(Math.max(1, bill.dayOfMonth || 1), daysInMonth(month));
    return { dueDate: `${month}-${String(day).padStart(2, "0")}`, periodKey: month };
  }
  if (bill.freq === "weekly") {
    const dueDate = addDays(today, -((weekdayOf(today) - (bill.weekday || 0) + 7) % 7));
    const monday = addDays(dueDate, -((weekdayOf(dueDate) + 6) % 7));
    return { dueDate, periodKey: `W${monday}` };
  }
  return { dueDate: today, periodKey: today };
}
