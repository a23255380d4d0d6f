import { roundPaise } from "@/base/money";

/** A figure of a record; what is no number counts as 0. */
export const figure = (value: unknown) => Number(value) || 0;

/** A figure as a cell holds it: with two decimals at most. */
export const hundredths = (value: unknown) => roundPaise(figure(value)) || 0;

/** One figure of some records, added up and not rounded. */
export function cellSum<T>(records: readonly T[], value: (record: T) => unknown): number {
  return records.reduce((sum, record) => sum + figure(value(record)), 0);
}
