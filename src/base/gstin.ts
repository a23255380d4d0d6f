const ALPHABET = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ";

/** The check character that belongs to the first 14 characters of a GSTIN. */
export function checkCharacter(gstin: string): string {
  let sum = 0;
  for (let index = 0; index < 14; index++) {
    const product = ALPHABET.indexOf(gstin[index]) * (index % 2 === 0 ? 1 : 2);
    sum += Math.floor(product / 36) + (product % 36);
  }
  return ALPHABET[(36 - (sum % 36)) % 36];
}

/** A GSTIN as it is written, from one that was typed or pasted. */
export const cleanGstin = (text: string) => text.toUpperCase().replace(/\s/g, "");

/** The same while it is typed, and never longer. */
export const typedGstin = (text: string) => cleanGstin(text).slice(0, 15);

/** Tells whether a GSTIN can be right, and if not, what is wrong with it. */
export function verifyGSTIN(text: string | null | undefined): { valid: boolean; message: string } {
  const gstin = cleanGstin(String(text ?? ""));
  const wrong = (message: string) => ({ valid: false, message });

  if (!gstin) return wrong("Enter your 15-digit GSTIN.");
  if (gstin.length !== 15) return wrong("GSTIN must be exactly 15 characters.");
  if (!/^\d{2}[A-Z]{5}\d{4}[A-Z][1-9A-Z]Z[0-9A-Z]$/.test(gstin)) return wrong("Wrong format. Example: 27ABCDE1234F1Z0");

  const state = gstin.slice(0, 2);
  if (Number(state) < 1 || Number(state) > 38) return wrong(`State code ${state} is not valid.`);
  if (checkCharacter(gstin) !== gstin[14]) return wrong("Last character (checksum) is wrong — possible typo.");

  return {
    valid: true,
    message:
      "Format OK — verify on Govt. record (fake GSTINs can also pass format). / फॉर्मेट OK — सरकारी रिकॉर्ड पर verify करो।",
  };
}
