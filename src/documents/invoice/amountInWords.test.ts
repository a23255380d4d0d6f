import { expect, it } from "vitest";
import { amountInWords } from "./amountInWords";

it.each([
  [0, "Zero Rupees Only"],
  [0.05, "Five Paise Only"],
  [1, "One Rupees Only"],
  [-250.75, "Two Hundred Fifty Rupees and Seventy Five Paise Only"],
  [100_000, "One Lakh Rupees Only"],
  [1_00_101, "One Lakh One Hundred One Rupees Only"],
  [12_34_567.89, "Twelve Lakh Thirty Four Thousand Five Hundred Sixty Seven Rupees and Eighty Nine Paise Only"],
  [
    199_99_99_999,
    "One Hundred Ninety Nine Crore Ninety Nine Lakh Ninety Nine Thousand Nine Hundred Ninety Nine Rupees Only",
  ],
  [1500_00_00_000, "One Thousand Five Hundred Crore Rupees Only"],
  [NaN, "Zero Rupees Only"],
])("spells %d", (amount, words) => {
  expect(amountInWords(amount)).toBe(words);
});
