import { digitsUpTo, latinDigits } from "./typed";

/** What may stand between the digits of one number; a stroke only behind the code of a town, as in "020/24456789". */
const GAP = String.raw`(?:[^\p{L}\d+/,;|&]|(?<=(?<!\d)0\d{2,4})/)*`;
const RUN = new RegExp(String.raw`\+?\d(?:${GAP}\d)*`, "gu");
/**
 * Ten digits at the beginning of a run, with the country's 91 or a 0 before them. One or two more behind them may be the
 * end of a number that is being typed.
 */
const WHOLE = new RegExp(
  String.raw`^(?:\+?0*${GAP}91${GAP})?(?:0${GAP})?[1-9](?:${GAP}\d){9}(?!\d|(?:${GAP}\d){1,2}$)`,
  "u",
);

/** The first whole phone of a text with several, as an address book or a card has them. A text with one stays as it is. */
export function firstPhone(text: string): string {
  const typed = latinDigits(text);
  const runs = typed.match(RUN) ?? [""];
  const first = runs.flatMap((run) => WHOLE.exec(run) ?? []).at(0) ?? runs[0];
  return /\d/.test(typed.replace(first, "")) ? first : typed;
}

/** The digits of a phone that may carry its country's code. */
export const phoneDigits = (text: string) => digitsUpTo(12)(firstPhone(text));

/** The ten digits of a phone, without the country's 91 or a leading 0. A number may itself begin with 91. */
export function cleanPhone(text: string): string {
  const digits = firstPhone(text)
    .replace(/^[\s(]*\+\s*91/, "")
    .replace(/\D/g, "");
  return /^0*(?:91)?(\d{10})$/.exec(digits)?.[1] ?? digits.slice(0, 10);
}

const PHONE = /^[\d\s()+.-]*\d[\d\s()+.-]*$/;

/** Tells of each phone whether it is the one that is looked for, or holds that part of it, however the two are written. */
export function phoneFinder(typed: string): (phone: string | undefined) => boolean {
  const wanted = latinDigits(typed);
  // A name or an id with a number in it is no phone.
  if (!PHONE.test(wanted)) return () => false;
  const digits = cleanPhone(wanted);
  return (phone = "") => latinDigits(phone).replace(/\D/g, "").includes(digits);
}
