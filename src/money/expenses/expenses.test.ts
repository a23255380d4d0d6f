import { describe, expect, it } from "vitest";
import { readNumber } from "@/base/figures";
import { recurDue } from "@/base/recurring";
import type { Expense } from "@/store/records/money";
import { dueLine, FIRST_DRAFT, recurringOf } from "./recurringDraft";
import { breakdown, latestFirst, spendingFault, spentIn, totalOf } from "./spending";

describe("a month of spending", () => {
  const expenses = [
    { id: "tea", date: "2026-03-02", category: "Tea", amount: 400.1 },
    { id: "fuel", date: "2026-03-09", category: "Transport", amount: 5000 },
    { id: "rice", date: "2026-03-02", category: "Stock", amount: 20_000 },
    { id: "broken", date: "2026-03-31", category: "Stock", amount: NaN },
    { id: "rent", date: "2026-03-01", category: "Rent", amount: 5000 },
    { id: "april", date: "2026-04-01", category: "Rent", amount: 5000 },
    { id: "undated", category: "Rent", amount: 7 },
  ] as Expense[];
  const march = spentIn(expenses, "2026-03");

  it("lists its days latest first and counts every category", () => {
    expect(latestFirst(march).map(({ id }) => id)).toEqual(["broken", "fuel", "tea", "rice", "rent"]);
    expect(totalOf(march)).toBe(30_400.1);
  });

  it("ranks the categories, equal ones as first met, and leaves the smallest a bar", () => {
    expect(breakdown(march)).toEqual([
      { category: "Stock", total: 20_000, percent: 100 },
      { category: "Transport", total: 5000, percent: 25 },
      { category: "Rent", total: 5000, percent: 25 },
      { category: "Tea", total: 400.1, percent: 4 },
    ]);
    expect(breakdown([expenses[3]])).toEqual([{ category: "Stock", total: 0, percent: 4 }]);
  });
});

it.each([
  ["1,250.50", "2026-03-02", ""],
  ["100", "", ""],
  ["0", "2026-03-02", "Enter an amount to save."],
  ["0.004", "2026-03-02", "Enter an amount to save."],
  ["-5", "2026-03-02", "Amount: A minus is not allowed here."],
  ["100", "0026-03-02", "Type the year with four digits, 2000 or later."],
])("judges an expense of %j on %j", (typed, date, fault) => {
  expect(spendingFault({ amount: readNumber(typed, { label: "Amount" }), date })).toBe(fault);
});

describe("a recurring bill", () => {
  const rent = { ...FIRST_DRAFT, label: " Shop Rent ", amount: 18_000 };

  it("needs a name and an amount, and a day that February has", () => {
    expect(recurringOf({ ...rent, label: " " })).toBeUndefined();
    expect(recurringOf({ ...rent, amount: 0 })).toBeUndefined();
    expect(recurringOf({ ...rent, amount: 1250.505 })?.amount).toBe(1250.51);
    const days = ["", "0", "28", "31"].map((dayOfMonth) => recurringOf({ ...rent, dayOfMonth })?.dayOfMonth);
    expect(days).toEqual([1, 1, 28, 28]);
  });

  it.each([
    ["2026-03-01", "Next: 5 Mar 2026"],
    ["2026-03-02", "Due in 3d · 5 Mar 2026"],
    ["2026-03-05", "Due today"],
    ["2026-03-06", "Overdue since 5 Mar 2026"],
    ["2026-04-30", "Paid for this period"],
  ])("reads on %s: %s", (today, line) => {
    expect(dueLine(recurDue({ ...recurringOf(rent)!, paidPeriods: ["2026-04"] }, today))).toBe(line);
  });
});
