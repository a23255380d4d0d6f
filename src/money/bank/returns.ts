import { addDays, daysBetween } from "@/base/dates";
import { byText, groupBy } from "@/base/lists";
import type { BankBookEntry } from "./bankBook";
import type { StatementLine } from "./parseStatement";

/** A bank takes the money of a cheque back within so many days. */
export const DAYS_TO_RETURN = 10;
/** A shorter number in a transfer may be a branch's, and one of ten digits a payer's phone. */
const isReference = (no: string) => no.length >= 6 && no.length !== 10;
/** UPI and IMPS give each payment a number of its own, which only its return has too. */
const isOfOnePayment = (no: string) => no.length === 12;

// "Return gifts" are what guests take home, and what many a shop is called by.
const BACK =
  "(?:ret|retd|rtn|rtd|return(?:ed)?(?!\\W+gift)|rej|reject(?:ed)?|revers(?:al|ed)|unpaid|bounced?|insuff\\w*|dishonou?r\\w*)";
const CHEQUE = "(?:chqs?|cheques?|clg|clearing|cts|[io]n?\\/?w|[io]\\/c|inward|outward|inst(?:rument)?)";
// Many banks write words together: "OUTCLG RTN", "CHQRET", "RTN4512".
const [START, END] = ["(?<![a-z])", "(?![a-z])"];
const OF_CHEQUE = new RegExp(`${START}(?:in|out)?${CHEQUE}+(?:${END}|(?=${BACK}${END}))`, "i");
const isChequeBack = new RegExp(
  `(?:${START}|(?<=${CHEQUE}))(?:${BACK}|unp)${END}|${CHEQUE}[^a-z]*rev${END}|${START}rev[^a-z]*${CHEQUE}${END}`,
  "i",
);
/** Why a bank takes no cheque. */
const REASON =
  /\b(?:insuff\w*|dishonou?r\w*|payment stopped|stopped by drawer|exceeds? arrangements?|signatures? (?:differs?|incomplete|illegible|required)|(?:refer to|contact) drawer|present again)\b/i;
const TRANSFER = "(?:neft|rtgs|imps|upi)";
const isTransferBack = new RegExp(`\\b(?:${TRANSFER}\\W*(?:rev|${BACK})|(?:rev|${BACK})\\W*${TRANSFER})\\b`, "i");
/** A payer may write so too. They are the bank's words where an earlier line has the amount and the reference. */
const MAY_BE_BACK = new RegExp(`${START}(?:${BACK}|refund\\w*|fail\\w*|declined)${END}`, "i");
const OF_TRANSFER = /\b(?:(?:neft|rtgs|imps)\w*|upi(?:in|out|a[br]|re[tv])?)\b/i;
/** What the bank takes for a return is a payment of its own. */
const OF_CHARGE = /\b(?:charg\w*|chr?ge?s?|fees?|penal\w*|gst|service tax)\b/i;

export const isOfCash = (line: StatementLine) => /\b(?:cash|self\b|atm\b)/i.test(line.text) && !isOfTransfer(line);
export const isOfCheque = ({ text }: StatementLine) => OF_CHEQUE.test(text);
export const isOfTransfer = ({ text }: StatementLine) => OF_TRANSFER.test(text);

// Who pays by UPI may write "for the bounced cheque" to it.
const saysReturned = ({ text }: StatementLine) =>
  !OF_CHARGE.test(text) &&
  (OF_TRANSFER.test(text)
    ? isTransferBack.test(text)
    : REASON.test(text) || (OF_CHEQUE.test(text) && isChequeBack.test(text)));

/** Whether the bank says of a cheque that it came back. */
export const isOfChequeBack = (line: StatementLine) => saysReturned(line) && !isOfTransfer(line);

/** The longer numbers in a text, without the zeros that a bank puts in front or leaves out. */
const numbersOf = ({ text, ref, date }: StatementLine) => {
  const numbers = (`${text} ${ref}`.match(/\d{3,}/g) ?? []).map((digits) => digits.replace(/^0+/, ""));
  return [...new Set(numbers)].filter((no) => no && no !== date.slice(0, 4));
};

const chequeNumbers = (text: string) =>
  (text.match(/\d{3,}/g) ?? []).filter((digits) => Number(digits) > 0 && Number(digits) < 1e6);

/** The numbers in a line that may be a cheque's. */
export const chequeNumbersIn = (line: StatementLine) =>
  isOfTransfer(line) ? [] : chequeNumbers(`${line.text} ${line.ref}`).filter((no) => no !== line.date.slice(0, 4));

type Cheques = ReadonlyMap<string, { no: string; entry: BankBookEntry }[]>;

const keyOf = (no: string, amount: number) => `${no.slice(-3)} ${amount}`;

/** The cheques of the books by the end of their number and their amount. */
export const chequesByNumber = (book: readonly BankBookEntry[]): Cheques =>
  groupBy(
    book.flatMap((entry) => chequeNumbers(entry.cheque?.no ?? "").map((no) => ({ no, entry }))),
    ({ no, entry }) => keyOf(no, entry.amount),
  );

/** The cheques of this amount that a line names; unless another is given, of its own. Banks put zeros in front, or cut. */
export function chequesNamedIn(line: StatementLine, cheques: Cheques, amount = line.amount): BankBookEntry[] {
  const named = chequeNumbersIn(line).flatMap(
    (given) => cheques.get(keyOf(given, amount))?.filter(({ no }) => no.endsWith(given) || given.endsWith(no)) ?? [],
  );
  // Many a bank writes the number twice.
  return [...new Set(named.map(({ entry }) => entry))];
}

/**
 * Tells which lines may clear a cheque. Where one came back, or may have, and the bank does not say which, any of its amount
 * may be it. What names a party that the books have paid as much, or its cheque, is no return unless the bank says so.
 */
export function clearing(
  lines: readonly StatementLine[],
  cheques: Cheques,
  namesPayment: (line: StatementLine) => boolean,
) {
  const mayBeBack = unexplained(lines);
  const isNamed = (line: StatementLine, amount?: number) => chequesNamedIn(line, cheques, amount).length > 0;
  const isUnclear = (line: StatementLine) =>
    (isOfChequeBack(line) || (mayBeBack(line) && !isNamed(line) && !namesPayment(line))) &&
    !isNamed(line, -line.amount);
  const returns = new Set(lines.filter(isUnclear));
  const byAmount = groupBy([...returns], ({ amount }) => -amount);
  // The owner's own cheque has its number in the column of these, and is not the one that the line names.
  const isOfOther = (line: StatementLine) => !isOfChequeBack(line) && /\d{6}/.test(line.ref);
  return {
    mayClear: (line: StatementLine) => !returns.has(line) && !byAmount.has(line.amount),
    /** Whether it may clear the one whose number it gives. */
    mayClearNamed: (line: StatementLine) =>
      !line.isUnsure &&
      !returns.has(line) &&
      !byAmount
        .get(line.amount)
        ?.some(
          (back) => !isOfOther(back) && back.date >= line.date && daysBetween(line.date, back.date) <= DAYS_TO_RETURN,
        ),
  };
}

/**
 * Tells whether the bank may have taken a cheque back, whatever it writes: the same amount went the other way days before, and
 * nothing says what else the money was for.
 */
function unexplained(lines: readonly StatementLine[]) {
  const mayBeCheque = (line: StatementLine) => !isOfTransfer(line) && !isOfCash(line);
  const byAmount = groupBy(lines.filter(mayBeCheque), ({ amount }) => amount);
  return (line: StatementLine) => {
    if (!mayBeCheque(line) || OF_CHARGE.test(line.text)) return false;
    const from = addDays(line.date, -DAYS_TO_RETURN);
    return byAmount.get(-line.amount)?.some(({ date }) => date >= from && date <= line.date);
  };
}

/**
 * The places of the lines by which the bank took money back, and of the lines that had brought it: a bounced cheque is
 * nobody's payment. The line of a cheque that was presented again and paid is not among them.
 */
export function returnedLines(lines: readonly StatementLine[], book: readonly BankBookEntry[]): ReadonlySet<number> {
  const cheques = chequesByNumber(book);
  const returned = new Set<number>();
  const inTime = [...lines.entries()].sort(([, a], [, b]) => byText(a.date, b.date));
  const byAmount = groupBy(inTime, ([, { amount }]) => amount);
  const byNumber = groupBy(
    inTime.flatMap((row) => numbersOf(row[1]).map((no) => ({ no, row }))),
    ({ no, row }) => `${no} ${row[1].amount}`,
  );
  for (const [at, line] of inTime) {
    // Without a side, the line of a cheque looks like its return.
    const isSure =
      saysReturned(line) ||
      (!line.isUnsure &&
        chequesNamedIn(line, cheques, -line.amount).length > 0 &&
        chequesNamedIn(line, cheques).length === 0);
    const mayBeBack = MAY_BE_BACK.test(line.text);
    const numbers = numbersOf(line).filter(
      (no) => isSure || (mayBeBack && isReference(no)) || (isOfTransfer(line) && isOfOnePayment(no)),
    );
    if (!isSure && numbers.length === 0) continue;

    const rows = numbers.flatMap((no) => byNumber.get(`${no} ${-line.amount}`) ?? []).map(({ row }) => row);
    const withItsNumber = mostFrequent(rows.filter(([, other]) => other.date <= line.date));
    const earlier = withItsNumber.filter(([, other]) => other.date < line.date);
    // A cheque is paid only after its last return, however often a line before it stands in the file.
    const brought = earlier.length > 0 ? earlier : withItsNumber;
    if (isSure && brought.length === 0) brought.push(...nearest(byAmount.get(-line.amount) ?? [], line, returned));
    if (isSure || brought.length > 0) returned.add(at);
    for (const [place] of brought) returned.add(place);
  }
  return returned;
}

type Row = [at: number, line: StatementLine];

/** The rows that stand in a list most often: a branch has a number too, but the same cheque has all of them. */
function mostFrequent(rows: readonly Row[]): Row[] {
  const counts = groupBy(rows, (row) => row);
  const most = Math.max(...Array.from(counts.values(), ({ length }) => length));
  return [...counts].flatMap(([row, { length }]) => (length === most ? [row] : []));
}

/** The likeliest line that brought what one without a number takes back. */
function nearest(rows: readonly Row[], line: StatementLine, returned: ReadonlySet<number>): Row[] {
  // What an earlier statement had brought has no line here: a transfer of the amount is no cheque.
  const isOfItsKind = ([at, other]: Row) =>
    other.date <= line.date &&
    !returned.has(at) &&
    isOfTransfer(other) === isOfTransfer(line) &&
    daysBetween(other.date, line.date) <= DAYS_TO_RETURN;
  const likeness = ([, other]: Row) =>
    (isOfCheque(other) ? 100 : 0) -
    // A cheque seldom comes back on the same day.
    (daysBetween(other.date, line.date) || DAYS_TO_RETURN + 1);
  return rows
    .filter(isOfItsKind)
    .sort((a, b) => likeness(b) - likeness(a))
    .slice(0, 1);
}
