import { expect, it } from "vitest";
import { inr, inrRate, inrShort, round2, roundPaise } from "./money";

it.each([
  [1234.5, "₹1,234.50"],
  [1234, "₹1,234"],
  [1234567, "₹12,34,567"],
  [-2500.456, "-₹2,500.46"],
  [-0.004, "₹0"],
  ["12.5", "₹12.50"],
  ["twelve", "₹0"],
  [undefined, "₹0"],
])("writes %s as %s", (value, text) => expect(inr(value)).toBe(text));

it.each([
  [0.0625, "₹0.0625"],
  [0.5, "₹0.50"],
  [62.5, "₹62.50"],
  [0, "₹0"],
])("writes the rate %s as %s", (rate, text) => expect(inrRate(rate)).toBe(text));

it.each([
  [20_000_000, "₹2Cr"],
  [150_000, "₹1.5L"],
  [99_960, "₹100K"],
  [-2500, "-₹2.5K"],
  [999, "₹999"],
  [NaN, "₹0"],
])("shortens %s to %s", (value, text) => expect(inrShort(value)).toBe(text));

it.each([
  [1.005, 1.01, 1],
  [2.675, 2.68, 2.68],
  [10.075, 10.07, 10.07],
  [-1.005, -1, -1],
  [-0.004, 0, -0],
  [NaN, 0, NaN],
  [Infinity, 0, Infinity],
])("rounds %s to %s on a bill and to %s in a ledger", (rupees, bill, ledger) => {
  expect(round2(rupees)).toBe(bill);
  expect(roundPaise(rupees)).toBe(ledger);
});
