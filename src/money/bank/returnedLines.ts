import { daysBetween } from "@/base/dates";
import { byText } from "@/base/lists";
import type { BankBookEntry } from "./bankBook";
import type { StatementLine } from "./parseStatement";

/** A bank takes the money of a cheque back within so many days. */
const DAYS_TO_RETURN = 10;

const OF_CHEQUE = /\b(?:chq|cheque|clg|clearing|[io]\/?w|insuff\w*|dishonou?red)\b/i;
const OF_RETURN =
  /\b(?:ret|retd|rtn|rtd|return(?:ed)?|rej|reject(?:ed)?|rev|reversal|unpaid|bounced?|insuff\w*|dishonou?red)\b/i;
/** What the bank takes for a return is a payment of its own. */
const OF_CHARGE = /\b(?:charges?|chrgs?|chgs?|chg|fees?)\b/i;

/** The numbers in a text that are long enough for a cheque's, without the zeros that a bank puts in front or leaves out. */
export const chequeNumbersIn = (text: string) =>
  (text.match(/\d{3,}/g) ?? []).map((digits) => digits.replace(/^0+/, "")).filter(Boolean);

export const numbersOf = ({ text, ref }: StatementLine) => chequeNumbersIn(`${text} ${ref}`);

/**
 * The places of the lines by which the bank took money back, and of the lines that had brought it: a bounced cheque is
 * nobody's payment. The line of a cheque that was presented again and paid is not among them.
 */
export function returnedLines(lines: readonly StatementLine[], book: readonly BankBookEntry[]): ReadonlySet<number> {
  const cheques = new Set(
    book.flatMap(({ cheque, amount }) => chequeNumbersIn(cheque?.no ?? "").map((no) => `${no} ${amount}`)),
  );
  const isCheque = (no: string, amount: number) => cheques.has(`${no} ${amount}`);
  const returned = new Set<number>();
  const inTime = [...lines.entries()].sort(([, a], [, b]) => byText(a.date, b.date));
  for (const [at, line] of inTime) {
    const numbers = numbersOf(line);
    const namesCheque = numbers.some((no) => isCheque(no, -line.amount) && !isCheque(no, line.amount));
    const saysSo = OF_CHEQUE.test(line.text) && OF_RETURN.test(line.text) && !OF_CHARGE.test(line.text);
    if (!namesCheque && !saysSo) continue;

    const likeness = (brought: StatementLine) =>
      (numbersOf(brought).some((no) => numbers.includes(no)) ? 200 : 0) +
      (OF_CHEQUE.test(brought.text) ? 100 : 0) -
      // A cheque seldom comes back on the same day.
      (daysBetween(brought.date, line.date) || DAYS_TO_RETURN + 1);
    const [brought] = inTime
      .filter(([place, { amount, date }]) => {
        const days = amount === -line.amount && !returned.has(place) ? daysBetween(date, line.date) : -1;
        return days >= 0 && days <= DAYS_TO_RETURN;
      })
      .sort(([, a], [, b]) => likeness(b) - likeness(a));
    if (brought) returned.add(brought[0]);
    returned.add(at);
  }
  return returned;
}
