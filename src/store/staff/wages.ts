import { monthLabel } from "@/base/dates";
import { byText, groupBy, idOf, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import type { Advance, KeptBack, SalaryPayment, SalaryRecord } from "../records/staff";

type Paid = Pick<BusinessDocument, "salaries" | "advances">;

/** An advance with what is still to be kept back of it. Below 0, too much was kept back. */
export interface OwedAdvance extends Advance {
  due: number;
}

function paymentsIn({ payments, ...record }: SalaryRecord): SalaryPayment[] {
  if (payments) return payments;
  const { id, days, gross = 0, net, paid, paidDate = "", paidMode = "" } = record;
  return paid && net !== undefined ? [{ id, days, gross, net, paidDate, paidMode }] : [];
}

/** All that was paid by these records of a month, in the order of the days that it was for. */
export const paymentsOf = (records: readonly SalaryRecord[]): SalaryPayment[] =>
  records
    .flatMap(paymentsIn)
    .sort((one, other) => (one.daysBefore ?? 0) - (other.daysBefore ?? 0) || byText(one.id, other.id));

/** The advance that a payment has become, since another device had paid the same days. */
const advanceIdOf = (payment: SalaryPayment) => `adv_${payment.id}`;

/** Whether an advance was a payment of wages at first. */
export const isPaidTwice = ({ id }: Advance) => id.startsWith("adv_sal_");

/** Tells which payments are wages still. */
function wagesBeside(advances: readonly Advance[]): (payment: SalaryPayment) => boolean {
  const ids = new Set(advances.filter(isPaidTwice).map(idOf));
  return (payment) => ids.size === 0 || !ids.has(advanceIdOf(payment));
}

/** The wages that each member was paid for a month. */
export function wagesFor({ salaries, advances }: Paid, month: string): Map<string, SalaryPayment[]> {
  const ofMonth = salaries.filter((record) => record.month === month);
  const isWages = wagesBeside(advances);
  const wages = [...groupBy(ofMonth, ({ staffId }) => staffId)].map(
    ([staffId, records]) => [staffId, paymentsOf(records).filter(isWages)] as const,
  );
  return new Map(wages.filter(([, payments]) => payments.length > 0));
}

/** The advances, each with what is left of it after all that was kept back from wages or settled by hand. */
export function owedAdvances({ salaries, advances }: Paid): OwedAdvance[] {
  const isWages = wagesBeside(advances);
  const kept = new Map<string, number>();
  for (const { payments = [] } of salaries)
    for (const payment of payments)
      if (payment.keptBack?.length && isWages(payment))
        for (const { advanceId, amount } of payment.keptBack) kept.set(advanceId, (kept.get(advanceId) ?? 0) + amount);
  return advances.map((advance) => {
    const { id, amount, adjusted, settledByHand = adjusted ? amount : 0 } = advance;
    return { ...advance, due: roundPaise(amount - settledByHand - (kept.get(id) ?? 0)) };
  });
}

/** What wages keep back of a member's advances, the first given first: never more than was earned. */
export function keptBackFrom(gross: number, advances: readonly OwedAdvance[]): KeptBack[] {
  let left = gross;
  return (
    advances
      // What has to be given back can go towards another advance.
      .toSorted((one, other) => Math.sign(one.due) - Math.sign(other.due) || byText(one.date, other.date))
      .map(({ id, due }) => {
        const amount = Math.min(due, left);
        left = roundPaise(left - amount);
        return { advanceId: id, amount };
      })
      .filter(({ amount }) => amount !== 0)
  );
}

/**
 * Two devices can pay a member for the same days before they hear of each other. Both payments were handed over, so all
 * but the first are advances. Answers those that are not in the books yet.
 */
export function wagesPaidTwice({ salaries, advances }: Paid): Advance[] {
  const isWages = wagesBeside(advances);
  return [...groupBy(salaries, ({ staffId, month }) => `${staffId} ${month}`).values()].flatMap((records) => {
    let paidDays = 0;
    const twice = paymentsOf(records)
      .filter(isWages)
      .filter(({ days = Infinity, daysBefore = 0 }) => {
        if (daysBefore < paidDays) return true;
        paidDays += days;
        return false;
      });
    const [{ staffId, month }] = records;
    const note = `Wages for ${monthLabel(month)}, paid twice`;
    return twice.map((payment) => {
      const { net, paidDate } = payment;
      return { id: advanceIdOf(payment), staffId, date: paidDate, amount: net, note, adjusted: false };
    });
  });
}

/** Days that a member was paid for. A payment that names none was for the whole month. */
export const paidDaysIn = (payments: readonly SalaryPayment[]): number =>
  sumOf(payments, ({ days = Infinity }) => days);
