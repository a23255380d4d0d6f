import { cleanPhone, latinDigits } from "./typed";

const PHONE = /^[\d\s()+.-]*\d[\d\s()+.-]*$/;

/** Tells of each phone whether it is the one that is looked for, or holds that part of it, however the two are written. */
export function phoneFinder(typed: string): (phone: string | undefined) => boolean {
  const wanted = latinDigits(typed);
  // A name or an id with a number in it is no phone.
  if (!PHONE.test(wanted)) return () => false;
  const digits = cleanPhone(wanted);
  return (phone = "") => latinDigits(phone).replace(/\D/g, "").includes(digits);
}
