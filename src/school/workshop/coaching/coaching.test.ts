import { expect, it } from "vitest";
import { accountsOf, feeFigures, feeReminder, latestFees, payersOf } from "./coaching";

const paid = (studentId: string, amount: number, date = "2026-07-01") => ({
  id: `${studentId}${amount}`,
  studentId,
  amount,
  date,
});
const students = [
  { id: "ravi", name: "Ravi", feeTotal: 12_000 },
  { id: "noor", name: "Noor", feeTotal: 3000.3 },
  { id: "lata", name: "Lata" },
];
const fees = [paid("ravi", 4500), paid("noor", 1000.1), paid("noor", 2000.2), paid("lata", 200), paid("left", 1000)];

it("leaves no dust of a fee that is paid in parts", () => {
  const accounts = accountsOf(students, fees);
  expect(accounts.map(({ due }) => due)).toEqual([7500, 0, -200]);
  expect(feeReminder(accounts[0]!)).toBe(
    "Hi parent, ₹7,500 of fees for Ravi is pending. Please pay it at your convenience.",
  );
});

it("offers the students by name when a fee is collected, and tells those of one name apart", () => {
  const ravi = { ...students[0]!, className: "8", parentPhone: "9876543210", parent: "Anil" };
  const other = { id: "ravi2", name: "ravi ", feeTotal: 12_000, className: "9" };
  const pupil = { id: "ravi3", name: "Ravi", className: "Class 7", sectionId: "7a", rollNo: "12" };
  const accounts = accountsOf([ravi, other, pupil, { ...students[2]!, className: "8" }], fees);
  expect(payersOf(accounts).map(({ name }) => name)).toEqual([
    "Lata (due ₹0)",
    "Ravi (due ₹7,500) · Class 8 · 9876543210 · Anil",
    "ravi  (due ₹12,000) · Class 9",
    "Ravi (due ₹0) · Class 7 · Roll no 12",
  ]);
});

it("counts what former students paid, and what was paid too much, against the pending fees", () => {
  expect(feeFigures(students, fees)).toEqual({ expected: 15_000.3, collected: 8700.3, pending: 6300, percent: 58 });
  expect(feeFigures([], fees)).toEqual({ expected: 0, collected: 8700.3, pending: 0, percent: undefined });
});

it("lists the sixty latest payments, those of one day as they stand", () => {
  const oneDay = Array.from({ length: 60 }, (_, n) => paid("ravi", n + 1));
  const shown = latestFees([paid("old", 1, "2026-06-30"), ...oneDay, paid("new", 1, "2026-07-02")]);
  expect(shown).toEqual([paid("new", 1, "2026-07-02"), ...oneDay.slice(0, 59)]);
});
