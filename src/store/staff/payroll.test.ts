import { expect, it } from "vitest";
import type { Advance, SalaryPayment, SalaryRecord, Staff } from "../records/staff";
import { NO_MARKS } from "./markIndex";
import { payrollOf } from "./payroll";
import { owedAdvances } from "./wages";

const staff: Staff[] = [
  { id: "ravi", name: "Ravi", status: "active", salaryType: "monthly", salary: 15_000 },
  { id: "meena", name: "Meena", status: "active", salaryType: "daily", salary: 500 },
  { id: "arun", name: "Arun", status: "active", salaryType: "monthly", salary: 9000 },
  { id: "left", name: "Mohan", status: "inactive", salaryType: "monthly", salary: 9000 },
  { id: "gone", name: "Gone", status: "inactive", salaryType: "monthly", salary: 9000 },
];
const marks = new Map([
  ["ravi", { ...NO_MARKS, present: 25, half: 1 }],
  ["meena", { present: 3, half: 1, leave: 1, absent: 2 }],
  ["left", { ...NO_MARKS, present: 9 }],
  ["gone", { ...NO_MARKS, absent: 9 }],
]);
const advance = (staffId: string, amount: number, adjusted = false): Advance => ({
  id: `${staffId} ${amount}`,
  staffId,
  date: "2026-08-03",
  amount,
  adjusted,
});
const payment: SalaryPayment = {
  id: "sal_1",
  days: 25.5,
  gross: 12_750,
  net: 11_250,
  keptBack: [{ advanceId: "ravi 1500", amount: 1500 }],
  paidDate: "2026-08-01",
  paidMode: "UPI",
};
const salary = { id: "sal_0", staffId: "ravi", month: "2026-07" };

it("cuts open advances from the pay, never below nothing, and counts as due who has earned, also one who left since", () => {
  const advances = [advance("ravi", 1500), advance("meena", 3000), advance("arun", 200), advance("ravi", 700, true)];
  const salaries = [
    { ...salary, month: "2026-06", payments: [{ ...payment, keptBack: [] }] },
    { ...salary, gross: 1, net: 1, paid: false },
  ];
  expect(payrollOf({ staff, advances, salaries }, "2026-07", marks)).toMatchObject({
    rows: [
      { days: 25.5, gross: 12_750, advance: 1500, net: 11_250, paid: false },
      { days: 4.5, gross: 2250, advance: 2250, net: 0 },
      { days: 0, gross: 0, advance: 0, net: 0 },
      { days: 9, gross: 2700, advance: 0, net: 2700 },
    ],
    gross: 17_700,
    advance: 3750,
    net: 13_950,
    paidCount: 0,
    dueAmount: 13_950,
    dueCount: 3,
  });
});

it("keeps the amounts of a paid month through a raise, and owes the days that were marked since, less a new advance", () => {
  const raised = staff.with(0, { ...staff[0], salary: 30_000 });
  const advances = [advance("ravi", 1500), advance("ravi", 400)];
  const after = (record: Partial<SalaryRecord>, present = 27) => {
    const later = new Map([...marks, ["ravi", { ...NO_MARKS, present }]]);
    return payrollOf({ staff: raised, advances, salaries: [{ ...salary, ...record }] }, "2026-07", later);
  };

  const whole = after({ payments: [{ ...payment, days: 27 }] });
  expect(whole.rows[0]).toMatchObject({ present: 27, days: 27, gross: 12_750, advance: 1500, net: 11_250, paid: true });
  expect(whole).toMatchObject({ net: 16_200, paidAmount: 11_250, paidCount: 1, dueAmount: 4950, dueCount: 2 });
  // The month's only payment, written without a list.
  const { keptBack: _, days: _days, ...alone } = payment;
  expect(after({ ...alone, paid: true }).rows[0]).toMatchObject({ gross: 12_750, net: 11_250, paid: true });

  const more = after({ payments: [payment] });
  expect(more.rows[0]).toMatchObject({ gross: 14_250, advance: 1900, net: 12_350, next: { days: 1.5, net: 1100 } });
  expect(more).toMatchObject({ paidAmount: 11_250, paidCount: 0, dueAmount: 6050, dueCount: 3 });
  // A paid day that turns out absent was paid before the raise.
  expect(after({ payments: [payment] }, 24.5).rows[0].unearned.amount).toBe(500);
});

it("pays a month that was left over at the salary from before a raise, also when that was for a day", () => {
  const byTheDay = { until: "2026-06", salary: 500, salaryType: "daily" } as const;
  const raised = { ...staff[0], salary: 18_000, formerPay: [{ until: "2026-05", salary: 9000 }, byTheDay] };
  const grossIn = (month: string) =>
    payrollOf({ staff: [raised], advances: [], salaries: [] }, month, new Map([["ravi", { ...NO_MARKS, present: 20 }]]))
      .gross;
  expect(["2026-04", "2026-05", "2026-06", "2026-07"].map(grossIn)).toEqual([6000, 6000, 10_000, 12_000]);
});

it("pays weekly wages to the rupee that the month comes to", () => {
  const member: Staff = { id: "ravi", name: "Ravi", status: "active", salaryType: "monthly", salary: 10_000 };
  const payments: SalaryPayment[] = [];
  for (const present of [7, 14, 21, 28, 30]) {
    const books = { staff: [member], advances: [], salaries: [{ ...salary, payments: payments.slice() }] };
    const [{ next }] = payrollOf(books, "2026-07", new Map([["ravi", { ...NO_MARKS, present }]])).rows;
    payments.push({ ...payment, ...next, id: `sal_${present}` });
  }
  expect(payments.map(({ net }) => net)).toEqual([2333, 2334, 2333, 2333, 667]);
});

it("gives back with the next pay what two payments kept of one advance", () => {
  const advances = [advance("meena", 1000), advance("meena", 300)];
  const kept = (month: string) => ({
    id: month,
    staffId: "meena",
    month,
    payments: [{ ...payment, id: `sal_${month}`, keptBack: [{ advanceId: "meena 1000", amount: 1000 }] }],
  });
  const salaries = [kept("2026-05"), kept("2026-06")];
  expect(owedAdvances({ salaries, advances }).map(({ due }) => due)).toEqual([-1000, 300]);
  const { rows } = payrollOf({ staff, advances, salaries }, "2026-07", marks);
  expect(rows[1]).toMatchObject({ gross: 2250, advance: -700, net: 2950 });
});
