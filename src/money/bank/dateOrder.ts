import { addDays, todayISO } from "@/base/dates";
import { parseDate } from "@/documents/sheets/values";

/** A day and a month in figures, whichever comes first; a time of day may follow the year. */
const IN_FIGURES = /^(\d{1,2})([-/.])(\d{1,2})(?=\2\d{2,4}(?:\W+\d{1,2}:.*)?$)/;

/** Dates within a text, as banks print them. */
const PRINTED = /(?<!\d)\d\d([-/.])\d\d\1(?:20)?\d\d(?!\d)/g;

export const isInFigures = (cell: string) => IN_FIGURES.test(cell);

/** A date with its day and its month the other way round. Whatever else stands in a cell stays. */
export const turnedDate = (cell: string) => cell.replace(IN_FIGURES, "$3$2$1");

/**
 * What comes first in the dates of a statement, whose title may name the period, and whose lines may have other dates
 * beside them; nothing where they may as well be read the other way.
 */
export function firstInDates(
  cells: readonly string[],
  beside: readonly string[],
  title: string,
): "day" | "month" | undefined {
  const inFigures = cells.filter(isInFigures);
  const dates = [...new Set(inFigures)];
  // A spreadsheet may have turned the dates, but not the title. It writes them without zeros.
  const isAsPrinted = dates.some((cell) => /(?:^|[-/.])0/.test(cell));
  const printed = isAsPrinted ? (title.match(PRINTED) ?? []) : [];
  const isProof = (cell: string) => isInFigures(cell) && !parseDate(cell) !== !parseDate(turnedDate(cell));
  const proof = dates.find(isProof) ?? beside.find(isProof) ?? printed.find(isProof);
  if (proof) return parseDate(proof) ? "day" : "month";

  const datesOf = (read: (cell: string) => string) => dates.flatMap((cell) => parseDate(read(cell)) ?? []);
  const [ifDay, ifMonth] = [datesOf(String), datesOf(turnedDate)];
  if (ifMonth.every((date, at) => date === ifDay[at])) return "day";
  // No bank knows of tomorrow.
  const isOfTomorrow = ifMonth.some((date) => date > todayISO());
  // Who matches his bank every day has one date in the file, and that of these days.
  const isOfThisWeek = isAsPrinted && ifDay.every((date) => date <= todayISO() && date > addDays(todayISO(), -7));
  // The same day of many months has a rent or an instalment, and not several lines each time.
  const days = new Set(ifDay);
  const isOfOneMonth = new Set(ifDay.map((date) => date.slice(0, 7))).size === 1;
  const isOfBusyDays = isOfOneMonth && days.size > 2 && inFigures.length >= 2 * days.size;
  return isOfTomorrow || isOfThisWeek || isOfBusyDays ? "day" : undefined;
}
