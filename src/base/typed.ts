/** The number that was typed, with or without the commas of lakhs and thousands; nothing when it is none. */
export function typedNumber(text: string): number | undefined {
  const digits = text.replace(/[,\s]/g, "");
  const value = Number(digits);
  return digits && Number.isFinite(value) ? value : undefined;
}

/** Leaves the digits of a text, up to a number of them. */
export const digitsUpTo = (most: number) => (text: string) => text.replace(/\D/g, "").slice(0, most);

/** Whether a text has the form of an e-mail address. */
export const isEmail = (text: string) => /^\S+@\S+\.\S+$/.test(text);
