import { latinDigits } from "@/base/typed";
import type { RxMedicine } from "@/store/records/clinic";

const readable = (text = "") =>
  latinDigits(text)
    .toLowerCase()
    .replace(/½|half|आध[ीाे]/g, " 1/2");

/** A number such as "2", "1.5", "1/2" or "1 1/2", and the word behind it. */
const NUMBER = /(?:(\d+)\s+(?=\d+\s*\/))?(\d+(?:\.\d+)?)(?:\s*\/\s*(\d+))?\s*([\p{L}\p{M}%]*)/gu;
const PIECES = /^(?:tab|cap|pill|sachet|vial|amp|x$|गोल|$)/;

/** How many pieces a dose is. "500 mg" and "5 ml" are what is in one. */
function piecesIn(dose: string): number {
  for (const [, whole = 0, above, below = 1, word] of dose.matchAll(NUMBER))
    if (PIECES.test(word)) return Number(whole) + Number(above) / Number(below);
  return 1;
}

/** What "1-0-1" or "1/2-0-1" comes to in a day; nothing for a text without three times. */
function sumOfTimes(text: string): number | undefined {
  const times = text.split(/[-–]/);
  return times.length > 2 ? times.reduce((sum, time) => sum + piecesIn(time), 0) : undefined;
}

/** SOS is counted as once a day. */
const TIMES_A_DAY: Record<string, number | undefined> = { od: 1, bd: 2, tds: 3, sos: 1 };

/** The first number of a duration with its unit, which in "2-3 weeks" stands behind the second. */
const COURSE = /(\d+(?:\.\d+)?)\s*(?:(?:[-–]|to)\s*\d+\s*)?([\p{L}\p{M}]*)/u;
const LONG_UNITS: [RegExp, days: number][] = [
  [/^(?:week|wk|हफ़?्त|सप्ताह)/, 7],
  [/^(?:month|मही|माह)/, 30],
];

/** The days of a course, the shorter of two; five where the text names no number. */
function daysOf(duration: string): number {
  const [, count = "5", unit = ""] = COURSE.exec(duration) ?? [];
  return Number(count) * (LONG_UNITS.find(([name]) => name.test(unit))?.[1] ?? 1);
}

/** What is not taken every day, and every how many. It may stand in any of the fields. */
const RARE: [RegExp, days: number][] = [
  [/weekly|(?:once|every|per|a) (?:a )?week\b/, 7],
  [/monthly|(?:once|every|per|a) (?:a )?month\b/, 30],
  [/alternate|every other/, 2],
];

/** How much a whole course takes of a batch that is counted in this unit: dose × times a day × days. */
export function quantityFor({ form = "", ...medicine }: RxMedicine, unit = ""): number {
  if (/\b(bottle|tube)s?\b/i.test(unit) || /syrup|drops|ointment|inhaler/.test(form)) return 1;
  const [dose, frequency, duration] = [medicine.dosage, medicine.frequency, medicine.duration].map(readable);
  const times = sumOfTimes(frequency) ?? TIMES_A_DAY[frequency] ?? 1;
  const aDay = sumOfTimes(dose) ?? piecesIn(dose) * times;
  const every = RARE.find(([words]) => words.test(`${dose} ${frequency} ${duration}`))?.[1] ?? 1;
  return Math.max(1, Math.ceil(Number(((aDay * daysOf(duration)) / every).toFixed(6))));
}
