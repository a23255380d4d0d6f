import { expect, it } from "vitest";
import { calcBill, calcDiscount, calcGst, changeDue, lineAmount, toNum, toPaise } from "./arithmetic";

it("rounds to paise as the computer holds the amount, an exact half upward", () => {
  const amounts = [1.005, 0.285, 2.675, 1.115, -0.125, -0.001, "12.345", "x", Number.NaN];
  expect(amounts.map(toPaise)).toEqual([1, 0.28, 2.68, 1.12, -0.12, 0, 12.35, 0, 0]);
});

it("reads the number that a text begins with", () => {
  expect(["12.5.3", " .5", "00", "", "x1", "Infinity"].map(toNum)).toEqual([12.5, 0.5, 0, 0, 0, 0]);
});

it("gives a line and the change to the paisa", () => {
  expect([lineAmount(3, "33.333"), changeDue(500, 472.5), changeDue("400", 472.5)]).toEqual([100, 27.5, -72.5]);
});

it.each([
  // taxable, tax, CGST, SGST, IGST, total
  [100, 18, "excl", "intra", [100, 18, 9, 9, 0, 118]],
  [100, 18, "incl", "intra", [84.75, 15.25, 7.63, 7.62, 0, 100]],
  [100, 18, "incl", "inter", [84.75, 15.25, 0, 0, 15.25, 100]],
  [20.1, 5, "excl", "intra", [20.1, 1, 0.5, 0.5, 0, 21.1]],
  [40.2, 5, "excl", "intra", [40.2, 2.01, 1, 1.01, 0, 42.21]],
  [1, 5, "excl", "intra", [1, 0.05, 0.03, 0.02, 0, 1.05]],
  [-100, 18, "excl", "intra", [0, 0, 0, 0, 0, 0]],
  [100, -5, "incl", "intra", [100, 0, 0, 0, 0, 100]],
] as const)("takes apart ₹%d at %d per cent, %s, %s", (amount, rate, mode, split, figures) => {
  expect(Object.values(calcGst(amount, rate, mode, split))).toEqual(figures);
});

it.each([
  // subtotal, discount, then as above
  [999, "pct", 10, 12, "incl", [999, 99.9, 802.77, 96.33, 48.17, 48.16, 0, 899.1]],
  [250, "flat", 50, 28, "excl", [250, 50, 200, 56, 28, 28, 0, 256]],
  [1000, "pct", 150, 18, "excl", [1000, 1000, 0, 0, 0, 0, 0, 0]],
  [1000, "flat", 1500, 18, "excl", [1000, 1000, 0, 0, 0, 0, 0, 0]],
] as const)(
  "takes off ₹%d a %s discount of %d before GST",
  (subtotal, discountKind, discountValue, gstRate, gstMode, figures) => {
    const bill = calcBill({ subtotal, discountKind, discountValue, gstRate, gstMode, gstSplit: "intra" });
    expect(Object.values(bill)).toEqual(figures);
  },
);

it("gives no discount for a value that is none", () => {
  expect([0, -5, "1.2.3", ""].map((value) => calcDiscount(100, "flat", value))).toEqual([0, 0, 0, 0]);
});
