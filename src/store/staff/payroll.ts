import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { calcSalary } from "@/base/pay";
import type { BusinessDocument } from "../records/document";
import type { Advance, SalaryRecord, Staff } from "../records/staff";
import { onePerMember } from "./latest";
import { NO_MARKS, paidDaysOf, type Tallies, type MarkTotals } from "./markIndex";

/** What a member has earned in a month so far. */
export interface SalaryPreview extends MarkTotals {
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
  /** What is still to be handed over: the net, or as much of it as was earned since a payment. */
  toPay: number;
}

/** The pay of a month: of all active members, and of those who have left since but earned something in it. */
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

const rupeesOf = <T>(list: readonly T[], amountOf: (entry: T) => number) => roundPaise(sumOf(list, amountOf));

const grossOf = ({ salary = 0, salaryType }: Staff, days: number) => calcSalary({ salary, salaryType }, days);

/** What a member's marks come to, less the member's open advances. */
export function salaryPreview(
  member: Staff,
  marks: MarkTotals = NO_MARKS,
  openAdvances: readonly Advance[] = [],
): SalaryPreview {
  const days = paidDaysOf(marks);
  const gross = grossOf(member, days);
  const advance = rupeesOf(openAdvances, ({ amount }) => amount);
  return { ...marks, days, gross, advance, net: Math.max(0, roundPaise(gross - advance)) };
}

/**
 * Paying settles the advances, and a salary may be raised later: only the record knows what was paid. Days that were
 * marked after it are still owed. An advance given since waits for the next month.
 */
function payOf(member: Staff, preview: SalaryPreview, record?: SalaryRecord): PayRow {
  if (!record?.paid) return { ...preview, member, record, paid: false, toPay: preview.net };
  const { days = preview.days, advanceDeducted: advance } = record;
  const toPay = grossOf(member, Math.max(0, preview.days - days));
  const [gross, net] = [record.gross, record.net].map((paid) => roundPaise(paid + toPay));
  return { ...preview, gross, advance, net, member, record, paid: toPay === 0, toPay };
}

/** Whether a member waits for the month's salary. */
export const awaitsPay = ({ paid, gross }: PayRow): boolean => !paid && gross > 0;

/** What has been paid for a month: one payment a member. */
export const paidSalaries = (salaries: readonly SalaryRecord[], month: string): SalaryRecord[] =>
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
  const payments = byMember(paidSalaries(salaries, month));
  const rows = staff
    .map((member) => {
      const own = payments.get(member.id) ?? records.get(member.id);
      const preview = salaryPreview(member, marks.get(member.id), open.get(member.id));
      return payOf(member, preview, own?.[0]);
    })
    .filter(({ member, gross }) => member.status === "active" || gross > 0);
  const paid = rows.filter((row) => row.paid);
  const due = rows.filter(awaitsPay);
  return {
    rows,
    gross: rupeesOf(rows, ({ gross }) => gross),
    advance: rupeesOf(rows, ({ advance }) => advance),
    net: rupeesOf(rows, ({ net }) => net),
    paidAmount: rupeesOf(rows, ({ net, toPay }) => net - toPay),
    paidCount: paid.length,
    dueAmount: rupeesOf(due, ({ toPay }) => toPay),
    dueCount: due.length,
  };
}
