import { groupBy } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { calcSalary } from "@/base/pay";
import type { BusinessDocument } from "../records/document";
import type { Advance, SalaryRecord, Staff } from "../records/staff";
import { onePerMember } from "./latest";
import { NO_MARKS, paidDaysOf, type Tallies, type Tally } from "./markIndex";

/** What a member has earned in a month so far. */
export interface SalaryPreview extends Tally {
  /** Days to be paid. */
  days: number;
  gross: number;
  /** All open advances, of any month. */
  advance: number;
  net: number;
}

/** A member's pay for a month. Once it is paid, gross, advance and net are those of the payment. */
export interface PayRow extends SalaryPreview {
  member: Staff;
  record?: SalaryRecord;
  paid: boolean;
}

/** The pay of all active members for a month. */
export interface Payroll {
  rows: PayRow[];
  gross: number;
  advance: number;
  net: number;
  paidAmount: number;
  paidCount: number;
  /** Of those who have earned something and are not paid yet. */
  dueAmount: number;
  dueCount: number;
}

const sumOf = <T>(list: readonly T[], amountOf: (entry: T) => number) =>
  roundPaise(list.reduce((sum, entry) => sum + amountOf(entry), 0));

/** What a member's marks come to, less the member's open advances. */
export function previewOf(
  member: Staff,
  marks: Tally = NO_MARKS,
  openAdvances: readonly Advance[] = [],
): SalaryPreview {
  const days = paidDaysOf(marks);
  const gross = calcSalary({ salary: member.salary ?? 0, salaryType: member.salaryType }, days);
  const advance = sumOf(openAdvances, ({ amount }) => amount);
  return { ...marks, days, gross, advance, net: Math.max(0, roundPaise(gross - advance)) };
}

/** Paying settles the advances, and a salary may be raised later: only the record knows what was paid. */
function payOf(member: Staff, preview: SalaryPreview, record?: SalaryRecord): PayRow {
  const booked = record?.paid && { gross: record.gross, advance: record.advanceDeducted, net: record.net };
  return { ...preview, ...booked, member, record, paid: Boolean(booked) };
}

/** Whether a member waits for the month's salary. */
export const isDue = ({ paid, gross }: PayRow): boolean => !paid && gross > 0;

/** What has been paid for a month: one payment a member. */
export const paymentsOf = (salaries: readonly SalaryRecord[], month: string): SalaryRecord[] =>
  onePerMember(salaries.filter((record) => record.paid && record.month === month));

/** A month's payroll, from the marks of that month. */
export function payrollOf(
  { staff, advances, salaries }: Pick<BusinessDocument, "staff" | "advances" | "salaries">,
  month: string,
  marks: Tallies,
): Payroll {
  const byMember = <T extends { staffId: string }>(list: T[]) => groupBy(list, ({ staffId }) => staffId);
  const open = byMember(advances.filter(({ adjusted }) => !adjusted));
  const records = byMember(salaries.filter((record) => record.month === month));
  const payments = byMember(paymentsOf(salaries, month));
  const rows = staff
    .filter(({ status }) => status === "active")
    .map((member) => {
      const own = payments.get(member.id) ?? records.get(member.id);
      const preview = previewOf(member, marks.get(member.id), open.get(member.id));
      return payOf(member, preview, own?.[0]);
    });
  const paid = rows.filter((row) => row.paid);
  const due = rows.filter(isDue);
  return {
    rows,
    gross: sumOf(rows, ({ gross }) => gross),
    advance: sumOf(rows, ({ advance }) => advance),
    net: sumOf(rows, ({ net }) => net),
    paidAmount: sumOf(paid, ({ net }) => net),
    paidCount: paid.length,
    dueAmount: sumOf(due, ({ net }) => net),
    dueCount: due.length,
  };
}
