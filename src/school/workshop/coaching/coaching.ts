import { inOneLine } from "@/base/dotted";
import { numberOf, type Typed } from "@/base/figures";
import { byText } from "@/base/lists";
import { inr, round2, roundPaise } from "@/base/money";
import { nameKey } from "@/store/parties/matching";
import type { FeeEntry, Student } from "@/store/records/school";

const FEES_SHOWN = 60;

/** A student with what is still owed; less than nothing after paying too much. */
export interface Account extends Student {
  paid: number;
  due: number;
}

/** A typed fee in whole paise, so that the rows of a list add up to its total. */
export const typedFee = (amount: Typed) => round2(numberOf(amount));

const feeOf = ({ feeTotal }: Student) => Number(feeTotal) || 0;

/** Every student's due, to the paisa, in the order of the list. */
export function accountsOf(students: readonly Student[], fees: readonly FeeEntry[]): Account[] {
  const received = new Map<string, number>();
  for (const { studentId, amount } of fees)
    received.set(studentId, roundPaise((received.get(studentId) ?? 0) + amount));
  return students.map((student) => {
    const paid = received.get(student.id) ?? 0;
    return { ...student, paid, due: roundPaise(feeOf(student) - paid) };
  });
}

/** A student's class and the number there. One who was admitted to a school's section has the whole name of the class. */
export const classOf = ({ className, sectionId, rollNo }: Student): string =>
  inOneLine(className && (sectionId ? className : `Class ${className}`), rollNo && `Roll no ${rollNo}`);

/** What tells students of one name apart: class, phone and parent. Whoever has a name alone needs none of that. */
export function marksOf(students: readonly Student[]): Map<string, string> {
  const named = new Map<string, number>();
  for (const { name } of students) named.set(nameKey(name), (named.get(nameKey(name)) ?? 0) + 1);
  const shared = students.filter(({ name }) => named.get(nameKey(name))! > 1);
  return new Map(shared.map((one) => [one.id, inOneLine(classOf(one), one.parentPhone, one.parent)]));
}

/** The students to collect a fee from, by name, with what they owe. */
export function payersOf(accounts: readonly Account[]): { id: string; name: string }[] {
  const marks = marksOf(accounts);
  return accounts
    .toSorted((a, b) => nameKey(a.name).localeCompare(nameKey(b.name)))
    .map(({ id, name, due }) => ({ id, name: inOneLine(`${name} (due ${inr(Math.max(0, due))})`, marks.get(id)) }));
}

/** The fees of the whole class. What former students paid, or anybody paid too much, lowers what is pending. */
export function feeFigures(students: readonly Student[], fees: readonly FeeEntry[]) {
  const expected = roundPaise(students.reduce((sum, student) => sum + feeOf(student), 0));
  const collected = roundPaise(fees.reduce((sum, { amount }) => sum + amount, 0));
  return {
    expected,
    collected,
    pending: Math.max(0, roundPaise(expected - collected)),
    percent: expected === 0 ? undefined : Math.round((collected / expected) * 100),
  };
}

/** The latest payments, sixty unless more are asked for. */
export const latestFees = (fees: readonly FeeEntry[], most = FEES_SHOWN) =>
  fees.toSorted((a, b) => byText(b.date, a.date)).slice(0, most);

/** What a parent is told of the fees that are due. */
export const feeReminder = ({ parent, name, due }: Account) =>
  `Hi ${parent || "parent"}, ${inr(due)} of fees for ${name} is pending. Please pay it at your convenience.`;
