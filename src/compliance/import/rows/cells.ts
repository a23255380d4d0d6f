import { addDays } from "@/base/dates";
import { firstPhone } from "@/base/phones";
import { remembered } from "@/base/remembered";
import { latinDigits } from "@/base/typed";
import { unitOf } from "@/documents/sheets/unitWords";
import { parseDate } from "@/documents/sheets/values";
import { isNotifiedRate } from "../../shared/goodsCodes";

/** "0836-2251190" and "+91 80 25671234" begin like mobiles, but a mobile has no gap so early. */
const TOWN_CODE = /^\D*0(?!091)\d{2,4}\D|^\D*91\D\d\d\D\d{8}$/;

/** The first mobile of a cell, or else its first phone: a mobile number as ten digits, a landline with its 0; empty for anything else. */
export function normPhone(text: string): string {
  const phone = firstPhone(text);
  const digits = phone.replace(/\D/g, "").replace(/^(?:(?:00)?91|0)(?=\d{10}$)/, "");
  if (digits.length !== 10) return "";
  return /^[6-9]/.test(digits) && !TOWN_CODE.test(phone) ? digits : `0${digits}`;
}

const MEASURE = /(?<=\p{Nd} *)[a-z]+/gu;
const asMeasure = (word: string) => {
  const unit = unitOf(word);
  return unit && ["g", "kg", "ml", "l"].includes(unit) ? unit : word;
};

/** A name as it is compared, in any script: no blanks or punctuation. "80 gm" is "80g", but "1.5 L" is not "15 L". */
export const normName = remembered((name: string) =>
  name
    .normalize()
    .toLowerCase()
    .replace(MEASURE, asMeasure)
    .replace(/(?<=\p{Nd})([./])(?=\p{Nd})|[^\p{L}\p{M}\p{N}]/gu, "$1"),
);

/** A code that a spreadsheet took for a number: "1905.00" is 1905. */
export const asCode = (cell: string) => latinDigits(cell).replace(/\.0+$/, "");

/** A code as it is compared: Excel drops the zeros in front of a number. */
export const withoutZeros = (code: string) => code.replace(/^0+(?=.)/, "");

/** An HSN code, with the 0 in front that Excel drops: they have 4, 6 or 8 digits, so 713 is 0713. */
export const asHsn = (cell: string) => asCode(cell).replace(/^(?=[1-9](?:\d\d){1,3}$)/, "0");

/** What people write where an item has no code, or no size. Taken for one, it would make all such items the same. */
export const isNoCode = (cell: string) => /^(?:[-–—_.?\s0]*|#?n[./ ]?a\.?|nil|none|null)$/i.test(cell);

/** A long number of which a spreadsheet saved only the first digits: "8.90123E+12". */
export const isCutShort = (cell: string) => /^\d(?:[.,]\d+)?e\+\d+$/i.test(cell);

/** One of the GST rates, from "18%", "IGST 18", "0.18", "9%+9%" or "Exempt". */
export function parseGstRate(text: string): number | undefined {
  const [first, second] =
    latinDigits(text)
      .replaceAll(",", "")
      .match(/\d+(?:\.\d+)?|\.\d+/g) ?? [];
  if (!first) return /exempt|free|nil|none|\bnon\b|zero|^no (?:gst|tax)$/i.test(text) ? 0 : undefined;
  const isInHalves = first === second && /\+|[cs]gst/i.test(text);
  const number = isInHalves ? 2 * Number(first) : Number(first);
  const rate = number < 1 && !isNotifiedRate(number) ? Math.round(number * 10_000) / 100 : number;
  return isNotifiedRate(rate) ? rate : undefined;
}

/** A bill's date as "2026-10-05", from the ways it is written in India or from a spreadsheet's day number. */
export function parseBillDate(cell: string, dateIn = parseDate): string | undefined {
  const dayNumber = Number(/^(\d{5})(?:\.\d+)?$/.exec(latinDigits(cell).trim())?.[1]);
  return dayNumber > 20_000 && dayNumber < 80_000 ? addDays("1899-12-30", dayNumber) : dateIn(cell);
}
