import { addDays, daysInMonth, monthNumber } from "@/base/dates";
import { latinDigits } from "@/base/typed";
import { unitOf } from "./unitWords";

const GST_RATES = [0, 0.1, 0.25, 1, 1.5, 3, 5, 6, 7.5, 12, 18, 28, 40];

const CREDIT = /(?<![a-z])cr\.?$/i;
const DEBIT = /(?<![a-z])dr\.?$/i;
const FIGURE = /^(-?(?:\d+(?:\.\d+)?|\.\d+))(?:\s*%)?\s*([a-z.]*)$/i;

/** "1.5 lakh" is no 1.5. */
const SIZE_IN_WORDS = /^(?:k|thousand|la(?:c|kh)s?|crores?)\.?$/i;

/** A comma before one or two last digits: "1.250,50" in the files of many other countries. */
const DECIMAL_COMMA = /^(-?(?:\d+|\d{1,3}(?:\.\d{3})+)),(\d{1,2})(?![\d,])/;

/** An amount or a quantity as accountants write it: "(1,200)", "12,500.00 Cr", "₹ 90", "120 Nos". */
export function parseNum(cell: string): { n?: number; unit?: string } {
  let text = latinDigits(cell).trim();
  const inner = text.startsWith("(-)") ? text.slice(3) : /^\((.*)\)$/.exec(text)?.[1];
  text = inner ?? text;
  const isNegative = (inner !== undefined) !== CREDIT.test(text);
  text = text
    .replace(CREDIT, "")
    .replace(DEBIT, "")
    .replace(/₹|rs\.?|inr/gi, "")
    .trim()
    .replace(DECIMAL_COMMA, (_, whole: string, part: string) => `${whole.replaceAll(".", "")}.${part}`)
    .replaceAll(",", "");

  const [, digits, word] = FIGURE.exec(text.trim()) ?? [];
  const size = Number(digits);
  // Beyond this, digits are lost and sums end in infinity.
  if (!(Math.abs(size) <= Number.MAX_SAFE_INTEGER) || SIZE_IN_WORDS.test(word)) return {};
  return { n: (isNegative ? -size : size) || 0, unit: word ? unitOf(word) : undefined };
}

/** Whether an amount says on which side of the account it stands. */
export const namesItsSide = (cell: string) => CREDIT.test(cell) || DEBIT.test(cell);

/** A mobile number as ten digits, a landline with its 0; empty for anything else. */
export function normPhone(text: string): string {
  const digits = latinDigits(text)
    .replace(/\D/g, "")
    .replace(/^(?:(?:00)?91|0)(?=\d{10}$)/, "");
  if (digits.length !== 10) return "";
  return /^[6-9]/.test(digits) ? digits : `0${digits}`;
}

/** A name as it is compared, in any script: no blanks or punctuation, but "1.5 L" is not "15 L". */
export const normName = (name: string) =>
  name
    .normalize()
    .toLowerCase()
    .replace(/(?<=\p{Nd})([./])(?=\p{Nd})|[^\p{L}\p{M}\p{N}]/gu, "$1");

/** A code that a spreadsheet took for a number: "1905.00" is 1905. */
export const asCode = (cell: string) => latinDigits(cell).replace(/\.0+$/, "");

/** A code as it is compared: Excel drops the zeros in front of a number. */
export const withoutZeros = (code: string) => code.replace(/^0+(?=.)/, "");

/** An HSN code, with the 0 in front that Excel drops: they have 4, 6 or 8 digits, so 713 is 0713. */
export const asHsn = (cell: string) => asCode(cell).replace(/^(?=[1-9](?:\d\d){1,3}$)/, "0");

/** What people write where an item has no code. Taken for one, it would make all such items the same. */
export const isNoCode = (cell: string) => /^(?:[-–—_.?\s0]*|#?n[./ ]?a\.?|nil|none|null)$/i.test(cell);

/** A long number of which a spreadsheet saved only the first digits: "8.90123E+12". */
export const isCutShort = (cell: string) => /^\d(?:[.,]\d+)?e\+\d+$/i.test(cell);

/** One of the GST rates, from "18%", "IGST 18", "0.18" or "Exempt". */
export function parseGstRate(text: string): number | undefined {
  const digits = /\d+(?:\.\d+)?|\.\d+/.exec(latinDigits(text).replaceAll(",", ""))?.[0];
  if (!digits) return /exempt|nil/i.test(text) ? 0 : undefined;
  const number = Number(digits);
  const rate = number < 1 && !GST_RATES.includes(number) ? Math.round(number * 10_000) / 100 : number;
  return GST_RATES.includes(rate) ? rate : undefined;
}

const YEAR_FIRST = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})/;
const DAY_FIRST = /^(\d{1,2})[-/. ](\d{1,2})[-/. ](\d{2,4})$/;
const MONTH_IN_WORDS = /^(\d{1,2})[-/. ]([a-z]{3})[a-z]*[-/., ]+(\d{2,4})$/i;

/** A bill's date as "2026-10-05", from the ways it is written in India or from a spreadsheet's day number. */
export function parseBillDate(cell: string): string | undefined {
  const text = latinDigits(cell).trim();
  const yearFirst = YEAR_FIRST.exec(text);
  if (yearFirst) return realDate(Number(yearFirst[1]), Number(yearFirst[2]), Number(yearFirst[3]));

  const dayFirst = DAY_FIRST.exec(text) ?? MONTH_IN_WORDS.exec(text);
  if (dayFirst) {
    const [day, month, year] = dayFirst.slice(1).map(Number);
    return realDate(year < 100 ? 2000 + year : year, month || monthNumber(dayFirst[2]), day);
  }

  const dayNumber = Number(/^(\d{5})(?:\.\d+)?$/.exec(text)?.[1]);
  return dayNumber > 20_000 && dayNumber < 80_000 ? addDays("1899-12-30", dayNumber) : undefined;
}

function realDate(year: number, month: number, day: number): string | undefined {
  const two = (part: number) => String(part).padStart(2, "0");
  if (year < 1000 || month < 1 || month > 12) return undefined;
  return day >= 1 && day <= daysInMonth(`${year}-${two(month)}`) ? `${year}-${two(month)}-${two(day)}` : undefined;
}
