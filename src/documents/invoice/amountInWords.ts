const UNITS =
  " One Two Three Four Five Six Seven Eight Nine Ten Eleven Twelve Thirteen Fourteen Fifteen Sixteen Seventeen Eighteen Nineteen".split(
    " ",
  );
const TENS = "  Twenty Thirty Forty Fifty Sixty Seventy Eighty Ninety".split(" ");

/** An amount as a bill spells it: "One Lakh Two Thousand Rupees and Fifty Paise Only". */
export function amountInWords(amount: number): string {
  const total = Number.isFinite(amount) ? Math.round(Math.abs(amount) * 100) : 0;
  const rupees = Math.floor(total / 100);
  const paise = total % 100;
  const coins = paise ? `${words(paise)} Paise Only` : "";

  if (rupees === 0) return coins || "Zero Rupees Only";
  return `${words(rupees)} Rupees ${coins ? `and ${coins}` : "Only"}`;
}

/** A whole number above 0 in words. The crores are a number of their own, of any size. */
function words(number: number): string {
  const groups: [size: number, name: string][] = [
    [10_000_000, "Crore"],
    [100_000, "Lakh"],
    [1_000, "Thousand"],
    [100, "Hundred"],
  ];
  const parts: string[] = [];
  let rest = number;
  for (const [size, name] of groups) {
    if (rest >= size) parts.push(words(Math.floor(rest / size)), name);
    rest %= size;
  }
  if (rest >= 20) parts.push(TENS[Math.floor(rest / 10)]);
  const last = rest >= 20 ? rest % 10 : rest;
  if (last) parts.push(UNITS[last]);
  return parts.join(" ");
}
