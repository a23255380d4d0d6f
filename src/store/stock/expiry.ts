/** An expiry month as it is printed on goods: "03/2027" for "2027-03". */
export const fmtExpiry = (month: string) => month.split("-").reverse().join("/");

/** The month that was picked, or typed as it is printed where the browser has no month picker; nothing when it is none. */
export function typedExpiry(text: string): string | undefined {
  const [, month, year] = /^(\d{1,2})\s*[/-]\s*(\d{4})$/.exec(text.trim()) ?? [];
  const exp = month ? `${year}-${month.padStart(2, "0")}` : text.trim();
  return /^\d{4}-(0[1-9]|1[0-2])$/.test(exp) ? exp : undefined;
}
