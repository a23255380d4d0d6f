import { daysBetween } from "@/base/dates";
import { groupBy } from "@/base/lists";
import type { BankBookEntry } from "./bankBook";
import { hasCheque } from "./cheques";
import { dueOn } from "./payers";
import type { StatementLine } from "./parseStatement";
import { chequeNumbersIn, chequesByNumber, chequesNamedIn, DAYS_TO_RETURN, isOfChequeBack } from "./returns";

/**
 * For the places of the lines by which the bank took a cheque back, the key of that cheque where the books still call it
 * paid. A line without a number is of the only cheque that it can be, or of none.
 */
export function bouncedCheques(
  lines: readonly StatementLine[],
  book: readonly BankBookEntry[],
  returned: ReadonlySet<number>,
): ReadonlyMap<number, string> {
  const numbered = chequesByNumber(book);
  const byAmount = groupBy(book.filter(hasCheque), ({ amount }) => amount);
  const paidLater = new Set(lines.flatMap((line, at) => (returned.has(at) ? [] : chequesNamedIn(line, numbered))));

  const bounced = new Map<number, string>();
  for (const at of returned) {
    const line = lines[at];
    const hasNumber = chequeNumbersIn(line).length > 0;
    const ofAmount = isOfChequeBack(line) && !line.isUnsure ? (byAmount.get(-line.amount) ?? []) : [];
    const mayBe = (entry: BankBookEntry) =>
      dueOn(entry) <= line.date &&
      (hasNumber || daysBetween(entry.cheque?.on ?? line.date, line.date) <= DAYS_TO_RETURN);
    const cheques = hasNumber ? chequesNamedIn(line, numbered, -line.amount) : ofAmount;
    const cheque = cheques.find(mayBe);
    const isOnlyOne = cheque === cheques.findLast(mayBe);
    if (cheque && isOnlyOne && cheque.cheque?.status !== "bounced" && !paidLater.has(cheque))
      bounced.set(at, cheque.key);
  }
  return bounced;
}
