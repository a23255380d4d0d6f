const GSTIN = /(?<![a-z\d])\d{2}[a-z]{5}\d{4}[a-z\d]{4}(?![a-z\d])/gi;
const LONG_NUMBER = /\+?\d[\d\s-]{8,}\d/g;

/** A typed text as it may leave the device: without GSTINs, and without anything like a phone or account number. */
export function noPhones(text: string | undefined): string {
  return (text ?? "").replace(GSTIN, "[GSTIN]").replace(LONG_NUMBER, "[number]");
}

/** `noPhones` for a note that is left out when there is none. */
export const safeNote = (note: string | undefined): string | undefined => noPhones(note) || undefined;

/** The fields that hold a moment, an item or the number of a paper: their digits reach nobody. */
const KEPT = new Set(["asOf", "at", "item", "no", "ref", "latest", "batch"]);
const PHONE_DIGITS = 10;
/** Without square brackets, which would end a reply's tag about this party. */
export const HIDDEN = "(hidden)";

/** A name without the phone number or GSTIN that was typed into it. Sizes such as "10-12-14-16" stay. */
export const safeName = (name: string): string =>
  name
    .replace(GSTIN, HIDDEN)
    .replace(LONG_NUMBER, (run) => (run.replace(/\D/g, "").length < PHONE_DIGITS ? run : HIDDEN));

/** A result as the JSON text that leaves the device. Restored records may hold a null where others hold nothing. */
export function textToSend(result: object): string {
  let keptList: unknown;
  return JSON.stringify(result, function (this: unknown, key, value: unknown) {
    if (KEPT.has(key)) keptList = value;
    else if (typeof value === "string" && this !== keptList) return safeName(value);
    return value ?? undefined;
  });
}
