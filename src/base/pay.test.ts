import { expect, it } from "vitest";
import { calcSalary } from "./pay";

it.each([
  { salary: 7750, salaryType: "monthly", days: 25.5, pay: 6588 },
  { salary: 10_000, salaryType: "monthly", days: 10, pay: 3333 },
  { salary: 333.33, salaryType: "daily", days: 1.5, pay: 500 },
])("pays ₹$pay for $days days at ₹$salary $salaryType, half a rupee rounded up", ({ days, pay, ...staff }) => {
  expect(calcSalary(staff, days)).toBe(pay);
});
