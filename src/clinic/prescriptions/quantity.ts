import { latinDigits } from "@/base/typed";
import type { RxMedicine } from "@/store/records/clinic";

/** A text in small letters, with its digits and fractions as "0.5" or " 1/2". */
const readable = (text = "") =>
  latinDigits(text)
    .toLowerCase()
    .replace(/[¼-¾]/g, (sign) => ` ${sign.normalize("NFKC").replace("⁄", "/")}`)
    .replace(/(?:(?:\band|&|\+)\s*(?:a\s+)?)?(?:half|आध[ीाे]|1\/2)/g, " 1/2")
    .replace(/(?<=\d),(?=\d\d)/g, "")
    .replace(/(?<!\d)\.(?=\d)/g, "0.");

/** A number such as "2", "1.5", "1/2" or "1 1/2", and the word behind it. */
const NUMBER = /(?:(\d+)\s+(?=\d+\s*\/))?(\d+(?:\.\d+)?)(?:\s*\/\s*(\d+))?\s*([\p{L}\p{M}%]*)/gu;
const PIECES = /^(?:tab|cap|pill|sachet|vial|amp|x$|गोल)/;
/** A number without a word is a strength from here on: "650" is one tablet. */
const STRENGTH = 10;

/** How many pieces a dose is. "500 mg" and "5 ml" are what is in one. */
function piecesIn(dose: string): number {
  for (const [, whole = 0, above, below = 1, word] of dose.matchAll(NUMBER))
    if (PIECES.test(word) || (!word && Number(above) < STRENGTH)) return Number(whole) + Number(above) / Number(below);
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
  [/^(?:w|हफ़?्त|सप्ताह)/, 7],
  [/^(?:m$|mth|month|मही|माह)/, 30],
  [/^(?:y|साल|वर्ष)/, 365],
];

/** The days of a course, the shorter of two; these where the text names no number. */
function daysOf(duration: string, usual: number): number {
  const [, count = usual, unit = ""] = COURSE.exec(duration) ?? [];
  return Number(count) * (LONG_UNITS.find(([name]) => name.test(unit))?.[1] ?? 1);
}

/** Taken once and never again. */
const ONCE = /\b(?:stat|single|only once|once only)\b/;

/** What is not taken every day, and every how many. It may stand in any of the fields. */
const RARE: [RegExp, days: number][] = [
  [/(?:twice|2 times) (?:(?:a|per|every) )?week/, 7 / 2],
  [/(?:thrice|3 times) (?:(?:a|per|every) )?week/, 7 / 3],
  [/weekly|(?:once|every|per|a) (?:a )?week\b/, 7],
  [/monthly|(?:once|every|per|a) (?:a )?month\b/, 30],
  [/alternate|every other/, 2],
];

/** Insulin: a vial holds many of such doses. */
const FEW_UNITS = /(?<![\d.,])\d{1,2}\s*(?:units?|iu|u)\b/;

/** How much a whole course takes of a batch that is counted in this unit: dose × times a day × days. */
export function quantityFor({ form = "", ...medicine }: RxMedicine, unit = ""): number {
  if (/\b(bottle|tube)s?\b/i.test(unit) || /syrup|drops|ointment|inhaler/.test(form)) return 1;
  const [dose, frequency, written] = [medicine.dosage, medicine.frequency, medicine.duration].map(readable);
  if (unit === "vials" && FEW_UNITS.test(dose)) return 1;
  const duration = written.trim().replace(/^(?:for )?(?:a|one) /, "1 ");
  const all = `${dose} ${frequency} ${duration}`;
  const times = sumOfTimes(frequency) ?? TIMES_A_DAY[frequency] ?? 1;
  const aDay = sumOfTimes(dose) ?? piecesIn(dose) * times;
  const every = RARE.find(([words]) => words.test(all))?.[1] ?? 1;
  const days = daysOf(duration, ONCE.test(all) ? 1 : 5);
  return Math.max(1, Math.ceil(Number(((aDay * days) / every).toFixed(6))));
}
