import { byText } from "@/base/lists";

/** Whole rupees; a half goes upward, also below zero. */
export const whole = (amount: number): number => Math.round(amount) || 0;

/** The records with the highest figure; of equal ones the earlier goes first. */
export function topBy<T>(records: readonly T[], figureOf: (record: T) => number, count: number): T[] {
  return records.toSorted((a, b) => figureOf(b) - figureOf(a)).slice(0, count);
}

/** Records by their dates, the latest first; those of one date keep their order. */
export const newestFirst = <T extends { date: string }>(records: readonly T[]): T[] =>
  records.toSorted((a, b) => byText(b.date, a.date));

/** Records by their dates, the earliest first; those of one date keep their order. */
export const oldestFirst = <T extends { date: string }>(records: readonly T[]): T[] =>
  records.toSorted((a, b) => byText(a.date, b.date));

/** The date of the latest record. */
export function lastDate(records: readonly { date: string }[]): string | undefined {
  return records.reduce((last, { date }) => (date > last ? date : last), "") || undefined;
}

/** How many records there are under each name; "?" stands for a missing one. */
export function countsBy<T>(records: readonly T[], nameOf: (record: T) => string | undefined): Record<string, number> {
  const counts = new Map<string, number>();
  for (const record of records) {
    const name = nameOf(record) || "?";
    counts.set(name, (counts.get(name) ?? 0) + 1);
  }
  return Object.fromEntries(counts);
}

/** Amounts under their labels, in whole rupees after each addition. */
export function rupeesBy<T extends { amount: number }>(records: readonly T[], labelOf: (record: T) => string) {
  const sums = new Map<string, number>();
  for (const record of records) {
    const label = labelOf(record);
    sums.set(label, whole((sums.get(label) ?? 0) + (record.amount || 0)));
  }
  return Object.fromEntries(sums);
}

/** By how many whole per cent a figure has changed. */
export const changePct = (now: number, before: number): number => whole(((now - before) * 100) / before);
