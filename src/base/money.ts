const whole = new Intl.NumberFormat("en-IN", { maximumFractionDigits: 0 });
const inPartsOfPaisa = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 4 });
const withPaise = new Intl.NumberFormat("en-IN", { minimumFractionDigits: 2, maximumFractionDigits: 2 });

/** Rupees rounded to paise, for dues and ledgers. */
export function roundPaise(rupees: number): number {
  return Math.round(rupees * 100) / 100;
}

/**
 * Rupees rounded to paise, for everything on a bill. The tiny nudge lifts amounts such as 1.005, which the computer
 * stores just below the half, to 1.01.
 */
export function round2(rupees: number): number {
  if (!Number.isFinite(rupees)) return 0;
  return Math.round((rupees + Number.EPSILON) * 100) / 100 || 0;
}

/** An amount as the shop writes it: ₹12,34,567 or ₹1,234.50. */
export function inr(value: unknown): string {
  const amount = roundPaise(Number(value) || 0);
  const digits = (Number.isInteger(amount) ? whole : withPaise).format(Math.abs(amount));
  return (amount < 0 ? "-₹" : "₹") + digits;
}

/** What one of something costs. Below a rupee the parts of a paisa count, as they do on the bill: ₹0.062 for a gram. */
export function inrRate(rate: unknown): string {
  const value = Number(rate);
  return value > 0 && value < 1 ? `₹${inPartsOfPaisa.format(value)}` : inr(rate);
}

/** An amount without its paise: ₹1,235. */
export const wholeRupees = (amount: number): string => inr(Math.round(amount));

/** An amount for tight places: ₹2Cr, ₹1.5L, ₹2.5K. */
export function inrShort(value: unknown): string {
  const amount = Number(value) || 0;
  const size = Math.abs(amount);
  const short = (unit: number, letter: string) =>
    `${amount < 0 ? "-" : ""}₹${(size / unit).toFixed(1).replace(/\.0$/, "")}${letter}`;

  if (size >= 10_000_000) return short(10_000_000, "Cr");
  if (size >= 100_000) return short(100_000, "L");
  if (size >= 1_000) return short(1_000, "K");
  return inr(amount);
}
