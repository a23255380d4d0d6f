import { isUnreadable, type Unreadable } from "./figures";
import { latinDigits } from "./typed";

/** What a draft holds of a month field: "2028-03", nothing for an empty field, or the text that is no month. */
export type TypedMonth = string | undefined | Unreadable;

export interface MonthRule {
  /** Names the field in the sentence that says why a form does not save. */
  label: string;
  /** The last month allowed. */
  max?: string;
}

const LOCALES = ["en-IN", "hi", "bn", "mr"];
const year = (text: string) => (text.length === 2 ? `20${text}` : text);
const shown = (locale: string, month: "short" | "long") => new Intl.DateTimeFormat(locale, { month, timeZone: "UTC" });
const plain = (name: string) => name.toLowerCase().replace(/[.॰']/g, "");

/** The names of each month, whole and short, in the languages of the shops. */
function monthNames(): string[][] {
  const formats = LOCALES.flatMap((locale) => [shown(locale, "long"), shown(locale, "short")]);
  return Array.from({ length: 12 }, (_, month) => formats.map((format) => plain(format.format(Date.UTC(2026, month)))));
}

/** The number of the one month that a name or its first letters mean; 0 for none. */
function monthCalled(text: string): number {
  const name = plain(text);
  const isMeant = (month: string) => month === name || (name.length >= 3 && month.startsWith(name));
  const meant = monthNames().flatMap((names, at) => (names.some(isMeant) ? [at + 1] : []));
  return meant.length === 1 ? meant[0]! : 0;
}

/** Month and year as people write them: 03/28, 3-2028, 0328, 2028-03, Mar 2028, मार्च २०२८. */
const FORMS: readonly [form: RegExp, read: (first: string, second: string) => [year: string, month: number]][] = [
  [/^(\d{1,2}) ?[-/. ] ?(20\d\d|\d\d)$/, (month, of) => [year(of), Number(month)]],
  [/^(\d\d)(20\d\d|\d\d)$/, (month, of) => [year(of), Number(month)]],
  [/^(20\d\d) ?[-/. ]? ?(\d{1,2})$/, (of, month) => [of, Number(month)]],
  [/^([^\d\s\-/.,]+)[-/., ']*(20\d\d|\d\d)$/, (name, of) => [year(of), monthCalled(name)]],
  [/^(20\d\d)[-/., ]*([^\d\s\-/.,]+)\.?$/, (of, name) => [of, monthCalled(name)]],
];

/** Reads a typed month, with digits and names of Indian scripts too. */
export function readMonth(text: string, { label, max }: MonthRule): TypedMonth {
  // Keyboards of phones put the printer's apostrophe and dash by themselves.
  const typed = latinDigits(text).trim().replace(/\s+/g, " ").replace("’", "'").replace("–", "-");
  if (typed === "") return undefined;
  const refused = (why: string) => ({ unreadable: text, label, why });
  for (const [form, read] of FORMS) {
    const [, first, second] = form.exec(typed) ?? [];
    const [of, month] = first && second ? read(first, second) : ["", 0];
    if (month < 1 || month > 12) continue;
    const found = `${of}-${String(month).padStart(2, "0")}`;
    return max && found > max ? refused(`The month cannot be after ${shortMonth(max)}.`) : found;
  }
  return refused(`“${text.trim()}” is not a month. Type it like 03/2028.`);
}

/** The month of a field, where there is one. */
export const monthOf = (typed: TypedMonth): string | undefined => (isUnreadable(typed) ? undefined : typed);

/** A month as its field shows it: "Mar 2028". */
export const shortMonth = (month: string): string =>
  new Intl.DateTimeFormat("en-IN", { month: "short", year: "numeric", timeZone: "UTC" }).format(
    new Date(`${month}-01T00:00:00Z`),
  );
