const GSTIN = /(?<![a-z\d])\d{2}[a-z]{5}\d{4}[a-z\d]{4}(?![a-z\d])/gi;
const LONG_NUMBER = /\+?\d[\d\s-]{8,}\d/g;

/** A typed text as it may leave the device: without GSTINs, and without anything like a phone or account number. */
export function noPhones(text: string | undefined): string {
  return (text ?? "").replace(GSTIN, "[GSTIN]").replace(LONG_NUMBER, "[number]");
}

/** `noPhones` for a note that is left out when there is none. */
export const safeNote = (note: string | undefined): string | undefined => noPhones(note) || undefined;
