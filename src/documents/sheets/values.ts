import { daysInMonth, monthNumber } from "@/base/dates";
import { latinDigits } from "@/base/typed";
import { unitOf } from "./unitWords";

/** The side of an account on which an amount stands. */
export type Side = "debit" | "credit";

/** What a cell says of an amount or a quantity. */
export interface Figure {
  /** A credit is negative, as in an account of what others owe. */
  n?: number;
  /** Where the cell names it. */
  side?: Side;
  /** The stock unit behind a quantity. */
  unit?: string;
  /** The word behind it that is none: "mt", "roll". */
  otherUnit?: string;
}

const SIDE = /^[cd]r(?![a-z])\.?|(?<![a-z])\(?[cd]r\.?\)?$/i;
const FIGURE = /^(-?(?:\d+(?:\.\d+)?|\.\d+))(?:\s*%|\s*(?:\/|per\b)(?=\s*\p{L}))?\s*([\p{L}\p{M}.]*)$/iu;

/** "20 Bags (500 Kgs)" is counted in bags. */
const SECOND_UNIT = /(?<=\d\s*[a-z]+\.?)\s*\([\d,.]+\s*[a-z]+\.?\)$/i;

/** "1.5 lakh" is no 1.5. In another script, only a unit is surely none. */
const isSizeInWords = (word: string) =>
  /^(?:k|thousand|la(?:c|kh)s?|crores?)\.?$/i.test(word) || (/[^ -~]/.test(word) && !unitOf(word));

/** A comma before one or two last digits: "1.250,50" in the files of many other countries. */
const DECIMAL_COMMA = /^(-?(?:\d+|\d{1,3}(?:\.\d{3})+)),(\d{1,2})(?![\d,])/;

/** An amount or a quantity as accountants write it: "(1,200)", "500-", "12,500.00 Cr", "40.00(Dr)", "Dr 500", "₹ 90", "1200/-", "120 Nos", "40/kg". */
export function parseNum(cell: string): Figure {
  const text = latinDigits(cell).trim();
  const inner = text.startsWith("(-)") ? text.slice(3) : /^\((.*)\)$/.exec(text)?.[1];
  const amount = inner ?? text;
  const side = sideOf(SIDE.exec(amount)?.[0].replace(/\W/g, ""));
  const plain = amount
    .replace(SIDE, "")
    .replace(SECOND_UNIT, "")
    .replace(/₹|rs\.?|inr/gi, "")
    .replace(/\/-(?=\s|$)/, "")
    .trim()
    .replace(/^(?:\+|([-−])) */, (_, minus) => (minus ? "-" : ""))
    .replace(/^([^-].*\d)-$/, "-$1")
    .replace(DECIMAL_COMMA, (_, whole: string, part: string) => `${whole.replaceAll(".", "")}.${part}`)
    .replaceAll(",", "");

  const [, digits, word] = FIGURE.exec(plain) ?? [];
  const size = Number(digits);
  // Beyond this, digits are lost and sums end in infinity.
  if (!(Math.abs(size) <= Number.MAX_SAFE_INTEGER) || isSizeInWords(word)) return {};
  const isNegative = (inner !== undefined) !== (side === "credit");
  const unit = word ? unitOf(word) : undefined;
  return { n: (isNegative ? -size : size) || 0, side, unit, ...(word && !unit && { otherUnit: word.toLowerCase() }) };
}

/** The side that a word such as "Dr.", "CR" or "Credit" names. */
export function sideOf(word = ""): Side | undefined {
  if (/^(?:dr?|debit|withdrawal)\.?$/i.test(word)) return "debit";
  return /^(?:cr?|credit|deposit)\.?$/i.test(word) ? "credit" : undefined;
}

/** A time of day, or another date in brackets. */
const BEHIND_DATE = /(?<=\d)[T, ]+\(?\d{1,2}(?::\d\d|(?:\.\d\d){2}|[-/.].+\)$).*$/;
const YEAR_FIRST = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})/;
const DAY_FIRST = /^(\d{1,2})[-/. ](\d{1,2})[-/. ](\d{2,4})$/;
/** "Mar 05, 2026", as apps for payments write it. */
const MONTH_BEFORE_DAY = /^([a-z]{3,9})\.? ?(\d{1,2}),? (?=\d{4}$)/i;
const MONTH_IN_WORDS = /^(\d{1,2})[-/. ]?([a-z]{3})[a-z]*[-/., ]*(\d{2,4})$/i;

/** A date as "2026-10-05", from the ways it is written in India; a time of day may follow. */
export function parseDate(cell: string): string | undefined {
  const text = latinDigits(cell).trim().replace(BEHIND_DATE, "").replace(MONTH_BEFORE_DAY, "$2 $1 ");
  const yearFirst = YEAR_FIRST.exec(text);
  if (yearFirst) return realDate(Number(yearFirst[1]), Number(yearFirst[2]), Number(yearFirst[3]));

  const dayFirst = DAY_FIRST.exec(text) ?? MONTH_IN_WORDS.exec(text);
  if (!dayFirst) return undefined;
  const [day, month, year] = dayFirst.slice(1).map(Number);
  return realDate(year < 100 ? 2000 + year : year, month || monthNumber(dayFirst[2]), day);
}

/** "3/13/24" as "13/3/24". */
export const withDayFirst = (cell: string) => cell.replace(/^(\d{1,2})([-/.])(\d{1,2})(?=\2\d)/, "$3$2$1");

/** Reads the dates of a column, which all have the same order. One that can only be read in one way proves it for all. */
export function dateReader(column: readonly string[]): typeof parseDate {
  const turned = (cell: string) => parseDate(withDayFirst(cell));
  const hasMonthFirst =
    column.some((cell) => turned(cell) && !parseDate(cell)) && !column.some((cell) => parseDate(cell) && !turned(cell));
  if (hasMonthFirst) return turned;
  // An Excel that expects the month first makes dates of what it can, and leaves "13/4/2026" beside them as a text. With
  // dots, every Excel leaves a date so.
  const swapped = (cell: string) => parseDate(cell.replace(YEAR_FIRST, "$1-$3-$2"));
  const dates = column.filter(parseDate);
  const made = dates.filter((cell) => YEAR_FIRST.test(cell));
  const areHalfMade = made.length > 0 && made.length < dates.length;
  const isSo = (cell: string) => (YEAR_FIRST.test(cell) ? swapped(cell) : !cell.includes(".") && !turned(cell));
  return areHalfMade && dates.every(isSo) ? swapped : parseDate;
}

function realDate(year: number, month: number, day: number): string | undefined {
  const two = (part: number) => String(part).padStart(2, "0");
  if (year < 1000 || month < 1 || month > 12) return undefined;
  return day >= 1 && day <= daysInMonth(`${year}-${two(month)}`) ? `${year}-${two(month)}-${two(day)}` : undefined;
}
