import { daysBetween, fmtDate } from "@/base/dates";

interface Countdown {
  text: string;
  tone: "neg" | "warn" | "muted";
}

/** Whole days from today to a date; 0 when there is none or it cannot be read. */
const daysUntil = (date: string | undefined, today: string): number => (date && daysBetween(today, date)) || 0;

/** The deadline on a project's card: it warns from three days before. */
export function projectCountdown(deadline: string | undefined, today: string): Countdown {
  const days = daysUntil(deadline, today);
  if (days < 0) return { text: `Overdue by ${-days}d`, tone: "neg" };
  return {
    text: days === 0 ? "Due today" : `${days}d left (${fmtDate(deadline)})`,
    tone: days <= 3 ? "warn" : "muted",
  };
}

/** The deadline on a task's card: it warns from two days before. */
export function taskCountdown(deadline: string, today: string): Countdown {
  const days = daysUntil(deadline, today);
  if (days < 0) return { text: `${-days}d late`, tone: "neg" };
  return { text: `${days}d`, tone: days <= 2 ? "warn" : "muted" };
}
