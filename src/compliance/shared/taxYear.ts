import { addMonths } from "@/base/dates";
import { fyLabel, fyOf } from "@/store/assets/depreciation";

/** The financial year of a date, as its label: "2025-26". */
export const fyLabelOf = (date: string): string => fyLabel(fyOf(date));

/** Tells of a date whether it lies in the year with this label. */
export function withinYear(label: string): (date: string) => boolean {
  const start = label.slice(0, 4);
  const [first, last] = [`${start}-04-01`, `${Number(start) + 1}-03-31`];
  return (date) => date >= first && date <= last;
}

/** The quarter of the financial year: "Q1" from April to June. */
export function quarterOf(date: string): string {
  return `Q${Math.floor(((Number(date.slice(5, 7)) + 8) % 12) / 3) + 1}`;
}

/** The day by which the TDS of a month must be deposited: the 7th of the next, but for March the end of April. */
export function tdsDueDate(month: string): string {
  return `${addMonths(month.slice(0, 7), 1)}-${month.slice(5, 7) === "03" ? "30" : "07"}`;
}
