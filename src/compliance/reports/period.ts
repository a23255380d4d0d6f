import { addDays, fmtDate, monthLabel } from "@/base/dates";
import type { ReportPeriod } from "@/store/sales/profitReport";

/** What the pickers of the page stand on. */
export interface PeriodChoice {
  kind: "week" | "month" | "custom";
  month: string;
  from: string;
  to: string;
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
