import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { calcSalary } from "@/base/pay";
import type { BusinessDocument } from "../records/document";
import type { Advance, SalaryPayment, Staff } from "../records/staff";
import { NO_MARKS, paidDaysOf, type Tallies, type MarkTotals } from "./markIndex";
import { owedAdvances, keptBackFrom, type OwedAdvance, paidDaysIn, wagesFor } from "./wages";

/** What a member has earned in a month so far. */
export interface SalaryPreview extends MarkTotals {
  /** Days to be paid. */
  days: number;
  gross: number;
  /** What is due of all advances, of any month. */
  advance: number;
  net: number;
}

/** Wages that are still to be paid. */
export type NextPayment = Required<Pick<SalaryPayment, "days" | "daysBefore" | "gross" | "net" | "keptBack">>;

/** A member's pay for a month: what was paid and what is still to be paid, together. */
export interface PayRow extends MarkTotals {
  member: Staff;
  days: number;
  gross: number;
  /** What was and will be kept back of the gross for advances. */
  advance: number;
  net: number;
  payments: SalaryPayment[];
  next: NextPayment;
  /** The advance that is missing for days that were marked otherwise after they were paid. Below 0, it is given back. */
  unearned: Pick<Advance, "id" | "amount">;
  /** Whether there were wages, and none are left to pay. */
  paid: boolean;
}

/** The pay of a month: of all active members, and of those who have left since but earned something in it. */
export interface Payroll {
  rows: PayRow[];
  gross: number;
  advance: number;
  net: number;
  paidAmount: number;
  paidCount: number;
  /** Of those who have earned something that is not paid yet. */
  dueAmount: number;
  dueCount: number;
}

const rupeesOf = <T>(list: readonly T[], amountOf: (entry: T) => number) => roundPaise(sumOf(list, amountOf));

const grossOf = ({ salary = 0, salaryType }: Staff, days: number) => calcSalary({ salary, salaryType }, days);

/** A member with the pay of a month: a raise leaves the months before it alone. */
export function paidIn(member: Staff, month: string): Staff {
  const former = member.formerPay?.find(({ until }) => month <= until);
  return former ? { ...member, salary: former.salary, salaryType: former.salaryType } : member;
}

/** What a member's marks come to, less the member's open advances. */
export function salaryPreview(
  member: Staff,
  marks: MarkTotals = NO_MARKS,
  advances: readonly OwedAdvance[] = [],
): SalaryPreview {
  const days = paidDaysOf(marks);
  const gross = grossOf(member, days);
  const advance = rupeesOf(advances, ({ due }) => due);
  return { ...marks, days, gross, advance, net: Math.max(0, roundPaise(gross - advance)) };
}

/**
 * Owes a member the days that were marked since the last payment, at the month's salary: what was paid stays as it was. The
 * gross is taken from the whole month's, so that weekly wages, rounded to rupees, come to what the month does.
 */
function nextPayment(member: Staff, days: number, paidDays: number, advances: readonly OwedAdvance[]): NextPayment {
  const newDays = Math.max(0, days - paidDays);
  const gross = newDays > 0 ? grossOf(member, days) - grossOf(member, paidDays) : 0;
  const keptBack = gross > 0 ? keptBackFrom(gross, advances) : [];
  const net = roundPaise(gross - sumOf(keptBack, ({ amount }) => amount));
  return { days: newDays, daysBefore: paidDays, gross, keptBack, net };
}

/** What was paid for more days than are marked, less what is an advance already. Two devices give it one id. */
function unearnedPay(
  member: Staff,
  month: string,
  days: number,
  payments: SalaryPayment[],
  advances: readonly Advance[],
) {
  const start = `adv_marks_${month}_`;
  const noted = advances.filter(({ id }) => id.startsWith(start));
  const paidDays = paidDaysIn(payments);
  const worth = grossOf(member, paidDays);
  // A share of what was paid: a raise for this month may have come since.
  const share = days < paidDays && worth > 0 && worth < Infinity ? 1 - grossOf(member, days) / worth : 0;
  const gross = Math.round(sumOf(payments, (payment) => payment.gross) * share);
  const amount = roundPaise(gross - sumOf(noted, (advance) => advance.amount));
  return { id: `${start}${member.id}_${noted.length}`, amount };
}

function payRow(
  member: Staff,
  month: string,
  marks: MarkTotals = NO_MARKS,
  payments: SalaryPayment[] = [],
  advances: readonly OwedAdvance[] = [],
): PayRow {
  const days = paidDaysOf(marks);
  const next = nextPayment(member, days, paidDaysIn(payments), advances);
  const unearned = unearnedPay(member, month, days, payments, advances);
  const gross = rupeesOf([...payments, next], (payment) => payment.gross);
  const net = rupeesOf([...payments, next], (payment) => payment.net);
  const paid = payments.length > 0 && next.gross === 0;
  return { ...marks, member, days, gross, advance: roundPaise(gross - net), net, payments, next, unearned, paid };
}

/** Whether a member waits for wages, also where an advance takes all of them. */
export const awaitsPay = ({ next }: PayRow): boolean => next.gross > 0;

/** A month's payroll, from the marks of that month and what the advances still owe. */
export function payrollOf(
  books: Pick<BusinessDocument, "staff" | "advances" | "salaries">,
  month: string,
  marks: Tallies,
  advances = owedAdvances(books),
): Payroll {
  const owed = groupBy(advances, ({ staffId }) => staffId);
  const wages = wagesFor(books, month);
  const rows = books.staff
    .map((member) =>
      payRow(paidIn(member, month), month, marks.get(member.id), wages.get(member.id), owed.get(member.id)),
    )
    .filter(({ member, gross }) => member.status === "active" || gross > 0);
  const due = rows.filter(awaitsPay);
  return {
    rows,
    gross: rupeesOf(rows, ({ gross }) => gross),
    advance: rupeesOf(rows, ({ advance }) => advance),
    net: rupeesOf(rows, ({ net }) => net),
    paidAmount: rupeesOf(rows, ({ net, next }) => net - next.net),
    paidCount: rows.filter(({ paid }) => paid).length,
    dueAmount: rupeesOf(due, ({ next }) => next.net),
    dueCount: due.length,
  };
}
