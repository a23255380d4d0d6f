import { expect, it } from "vitest";
import type { SalaryRecord, Staff } from "../records/staff";
import { NO_MARKS } from "./markIndex";
import { payrollOf } from "./payroll";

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
const advance = (staffId: string, amount: number, adjusted = false) => ({
  id: `${staffId} ${amount}`,
  staffId,
  date: "2026-08-03",
  amount,
  adjusted,
});
const payment: SalaryRecord = {
  id: "sal_1",
  staffId: "ravi",
  month: "2026-07",
  gross: 12_750,
  advanceDeducted: 1500,
  net: 11_250,
  paid: true,
  paidDate: "2026-08-01",
  paidMode: "UPI",
};

it("cuts open advances from the pay, never below nothing, and counts as due who has earned, also one who left since", () => {
  const advances = [advance("ravi", 1500), advance("meena", 3000), advance("arun", 200), advance("ravi", 700, true)];
  const salaries = [
    { ...payment, month: "2026-06" },
    { ...payment, net: 1, paid: false },
  ];
  expect(payrollOf({ staff, advances, salaries }, "2026-07", marks)).toMatchObject({
    rows: [
      { days: 25.5, gross: 12_750, advance: 1500, net: 11_250, paid: false },
      { days: 4.5, gross: 2250, advance: 3000, net: 0 },
      { days: 0, gross: 0, advance: 200, net: 0 },
      { days: 9, gross: 2700, advance: 0, net: 2700 },
    ],
    gross: 17_700,
    advance: 4700,
    net: 13_950,
    paidCount: 0,
    dueAmount: 13_950,
    dueCount: 3,
  });
});

it("keeps the amounts of a paid month through a raise and a new advance, and owes the days that were marked since", () => {
  const raised = staff.with(0, { ...staff[0], salary: 30_000 });
  const advances = [advance("ravi", 1500, true), advance("ravi", 400)];
  const later = new Map([...marks, ["ravi", { ...NO_MARKS, present: 27 }]]);
  const paidFor = (days?: number) =>
    payrollOf({ staff: raised, advances, salaries: [{ ...payment, days }] }, "2026-07", later);

  const earlier = paidFor();
  expect(earlier.rows[0]).toMatchObject({ present: 27, days: 27, gross: 12_750, advance: 1500, net: 11_250 });
  expect(earlier).toMatchObject({ net: 16_200, paidAmount: 11_250, paidCount: 1, dueAmount: 4950, dueCount: 2 });
  expect(paidFor(27)).toEqual({ ...earlier, rows: expect.anything() });

  const more = paidFor(25.5);
  expect(more.rows[0]).toMatchObject({ gross: 14_250, advance: 1500, net: 12_750, toPay: 1500 });
  expect(more).toMatchObject({ net: 17_700, paidAmount: 11_250, paidCount: 0, dueAmount: 6450, dueCount: 3 });
});
