import { addDays, daysInMonth, fmtDate, monthLabel } from "@/base/dates";

/** What the pickers of the page stand on. */
export interface PeriodChoice {
  kind: "week" | "month" | "custom";
  month: string;
  from: string;
  to: string;
}

export interface ReportPeriod {
  start: string;
  /** Dates are compared as texts, so every month ends at "-31". */
  end: string;
  label: string;
}

/** The page opens on this month. */
export const firstChoice = (today: string): PeriodChoice => ({
  kind: "month",
  month: today.slice(0, 7),
  from: today,
  to: today,
});

/** The days that a choice stands for. */
export function chosenPeriod({ kind, month, from, to }: PeriodChoice, today: string): ReportPeriod {
  if (kind === "week") return { start: addDays(today, -6), end: today, label: "Last 7 days" };
  if (kind === "month") return { start: `${month}-01`, end: `${month}-31`, label: monthLabel(month) };
  return { start: from, end: to, label: `${fmtDate(from)} → ${fmtDate(to)}` };
}

/** The period's last day that the calendar has: depreciation counts days. */
export function accountingEnd({ end }: ReportPeriod): string {
  const month = end.slice(0, 7);
  const monthEnd = `${month}-${daysInMonth(month)}`;
  return end > monthEnd ? monthEnd : end;
}
