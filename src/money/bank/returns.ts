import { daysBetween } from "@/base/dates";
import { byText } from "@/base/lists";
import type { BankBookEntry } from "./bankBook";
import type { StatementLine } from "./parseStatement";

/** A bank takes the money of a cheque back within so many days. */
const DAYS_TO_RETURN = 10;

const BACK = "(?:ret|retd|rtn|rtd|return(?:ed)?|rej|reject(?:ed)?|reversal|unpaid|bounced?|insuff\\w*|dishonou?r\\w*)";
const OF_CHEQUE = /\b(?:chq|cheque|clg|clearing|cts|[io]\/?w|insuff\w*|dishonou?r\w*)\b/i;
const TRANSFER = "(?:neft|rtgs|imps|upi)";
const isBack = new RegExp(`\\b${BACK}\\b`, "i");
const isTransferBack = new RegExp(`\\b(?:${TRANSFER}\\W*${BACK}|(?:rev|${BACK})\\W*${TRANSFER})\\b`, "i");
/** What the bank takes for a return is a payment of its own. */
const OF_CHARGE = /\b(?:charges?|chrgs?|chgs?|fees?)\b/i;

const saysReturned = ({ text }: StatementLine) =>
  !OF_CHARGE.test(text) && ((OF_CHEQUE.test(text) && isBack.test(text)) || isTransferBack.test(text));

/** The numbers in a text that are long enough for a cheque's, without the zeros that a bank puts in front or leaves out. */
export const chequeNumbersIn = (text: string) =>
  (text.match(/\d{3,}/g) ?? []).map((digits) => digits.replace(/^0+/, "")).filter(Boolean);

export const numbersOf = ({ text, ref }: StatementLine) => chequeNumbersIn(`${text} ${ref}`);

export interface Returns {
  /** The places of the lines by which the bank took money back, and of the lines that had brought it. */
  lines: ReadonlySet<number>;
  /** The day on which a cheque came back last, by its number and amount: "4512 5000". */
  cheques: ReadonlyMap<string, string>;
}

/**
 * Finds what the bank took back: a bounced cheque is nobody's payment. The line of a cheque that was presented again and
 * paid is not among them.
 */
export function findReturns(lines: readonly StatementLine[], book: readonly BankBookEntry[]): Returns {
  const known = new Set(
    book.flatMap(({ cheque, amount }) => chequeNumbersIn(cheque?.no ?? "").map((no) => `${no} ${amount}`)),
  );
  const returned = new Set<number>();
  const cheques = new Map<string, string>();
  const inTime = [...lines.entries()].sort(([, a], [, b]) => byText(a.date, b.date));
  for (const [at, line] of inTime) {
    const { date, amount } = line;
    const numbers = numbersOf(line);
    const isOfKnown = numbers.some((no) => known.has(`${no} ${-amount}`) && !known.has(`${no} ${amount}`));
    if (!isOfKnown && !saysReturned(line)) continue;

    const likeness = (other: StatementLine) =>
      (numbersOf(other).some((no) => numbers.includes(no)) ? 200 : 0) +
      (OF_CHEQUE.test(other.text) ? 100 : 0) -
      // A cheque seldom comes back on the same day.
      (daysBetween(other.date, date) || DAYS_TO_RETURN + 1);
    const [brought] = inTime
      .filter(([place, other]) => other.amount === -amount && other.date <= date && !returned.has(place))
      .filter(([, other]) => daysBetween(other.date, date) <= DAYS_TO_RETURN)
      .sort(([, a], [, b]) => likeness(b) - likeness(a));
    returned.add(at);
    if (brought) returned.add(brought[0]);
    for (const no of [...numbers, ...(brought ? numbersOf(brought[1]) : [])]) cheques.set(`${no} ${-amount}`, date);
  }
  return { lines: returned, cheques };
}
