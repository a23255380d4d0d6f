import { fmtDate, todayISO } from "./dates";

/** Leaves the digits of a text, those of Indian scripts as 0 to 9, up to a number of them. */
export const digitsUpTo = (most: number) => (text: string) => latinDigits(text).replace(/\D/g, "").slice(0, most);

/** Whether a text has the form of an e-mail address. */
export const isEmail = (text: string) => /^\S+@\S+\.\S+$/.test(text);

/** A text with the digits of other scripts as 0 to 9. Each script has its ten in a row of 16 codes, from the first or the seventh on. */
export const latinDigits = (text: string) =>
  text.replace(/[^\P{Nd}0-9]/gu, (digit) => {
    const code = digit.charCodeAt(0);
    const isFromFirst = /\p{Nd}/u.test(String.fromCharCode(code - (code % 16)));
    return digit.length > 1 ? digit : String((code % 16) - (isFromFirst ? 0 : 6));
  });

/** Tells whether one of some texts holds what was typed. A blank search finds everything. */
export function searchFor(typed: string): (...texts: (string | undefined)[]) => boolean {
  if (!typed.trim()) return () => true;
  const sought = typed.toLowerCase().normalize();
  return (...texts) => texts.some((text) => text?.toLowerCase().normalize().includes(sought));
}

export interface DateRule {
  /** Names the field in the sentence that says why a form does not save. */
  label?: string;
  /** It may stay empty. */
  optional?: boolean;
  /** The first and the last day allowed. */
  min?: string;
  max?: string;
  /** An earlier year is a slip, as when 10-10-26 becomes the year 26. */
  fromYear?: number;
}

/** What a draft holds of a date with a part missing, or of the 31st of June. The browser gives both as empty. */
export const HALF_TYPED = "0000-00-00";

/** Why a typed date cannot be saved; empty when it can. */
export function dateFault(date: string, { label, optional, min, max, fromYear = 2000 }: DateRule = {}): string {
  const fault = (why: string) => (label ? `${label}: ${why}` : why);
  if (!date) return optional ? "" : fault("Add a date to continue.");
  if (date === HALF_TYPED) return fault("Complete the date, or clear it.");
  if (!/^\d{4}-/.test(date) || Number(date.slice(0, 4)) < fromYear) {
    return fault(`Type the year with four digits, ${fromYear} or later.`);
  }
  if (min && date < min) return fault(`The date cannot be before ${fmtDate(min)}.`);
  return max && date > max ? fault(`The date cannot be after ${fmtDate(max)}.`) : "";
}

/** The days that a bill or a return may be dated: none lies ahead. */
export const billDays = () => ({ max: todayISO() });
