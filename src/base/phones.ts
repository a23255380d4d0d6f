import { digitsUpTo, latinDigits } from "./typed";

const digitsIn = (text: string) => text.replace(/\D/g, "").length;

/** But neither "0832-2456789", with the code of its town, nor what begins behind such a code. */
const MOBILE = /(?<!\d|\b0\d{2,4}[\s-])(?:\+?91[\s-]*|0(?=\d{5}))?[6-9]\d\d(?:[\s-]?\d){7}(?!\d)/;

/**
 * The first mobile of a text with several phones, as an address book or a card has them, or the first whole phone where
 * there is none. A text with one stays as it is.
 */
export function firstPhone(text: string): string {
  const typed = latinDigits(text);
  const mobile = digitsIn(typed) > 15 && MOBILE.exec(typed);
  if (mobile) return mobile[0];
  const parts = typed.split(/[/,;|&\p{L}]+/u).filter(digitsIn);
  const whole = parts.find((part) => digitsIn(part) >= 10)?.trim();
  // No phone in the world has more than 15 digits, and one may have a stroke behind the code of its town.
  const first = whole ?? (digitsIn(typed) > 15 ? parts[0] : typed);
  // Two with only a blank between them are written alike.
  const half = Math.floor(digitsIn(first) / 2);
  return half < 10 ? first : new RegExp(`^(?:\\D*\\d){${half}}`).exec(first)![0];
}

/** The digits of a phone that may carry its country's code: twelve at most, without the 0 that some write beside 91. */
export const phoneDigits = (text: string) =>
  digitsUpTo(15)(firstPhone(text))
    .replace(/^(?=\d{13})0*910?/, "91")
    .slice(0, 12);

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
  // One that is copied from WhatsApp comes with marks that nobody sees.
  const wanted = latinDigits(typed).replace(/\p{Cf}/gu, "");
  // A name or an id with a number in it is no phone.
  if (!PHONE.test(wanted)) return () => false;
  const digits = cleanPhone(wanted);
  return (phone) => typeof phone === "string" && latinDigits(phone).replace(/\D/g, "").includes(digits);
}
