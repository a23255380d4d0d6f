import { daysBetween } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { type BankBookEntry, isUnbanked } from "./bankBook";
import type { StatementLine } from "./parseStatement";
import { chequeNumbersIn, findReturns, numbersOf, type Returns } from "./returns";

/** For the place of a statement line, the key of its book entry. */
export type Matches = ReadonlyMap<number, string>;

/** The bank may show money this many days before it was booked. */
const DAYS_EARLY = 3;

/**
 * Gives each line of a statement the likeliest entry of its amount, and each entry at most one line. The surest pairs go
 * first, then the first lines. Entries that the bank has shown before, or that bounced, get their lines too, but are no
 * matches: left without one, their lines would clear the next cheque of the amount.
 */
export function matchStatement(lines: readonly StatementLine[], book: readonly BankBookEntry[], window = 10): Matches {
  const returns = findReturns(lines, book);
  const open = new Map(lines.map((line, at) => [at, { ...line, day: dayOf(line.date), numbers: numbersOf(line) }]));
  for (const at of returns.lines) open.delete(at);
  const takeFirst = entriesByClue(lines, book, returns);
  const matches = new Map<number, string>();
  for (const cluesIn of cluesBySureness(window))
    for (const [at, line] of open) {
      const entry = takeFirst(line.amount, cluesIn(line));
      if (!entry) continue;
      open.delete(at);
      if (isUnbanked(entry)) matches.set(at, entry.key);
    }
  return matches;
}

interface Sought {
  day: number;
  /** Those in its text that may be a cheque's. */
  numbers: string[];
}
type CluesIn = (line: Sought) => string[];

/** What tells which entry a line is about, the surest first. `cluesTo` gives the same clues of an entry. */
function cluesBySureness(window: number): CluesIn[] {
  // The nearest days first, and of two that are as near, the later: so the book runs.
  const near = Array.from({ length: Math.max(window, DAYS_EARLY) + 1 }, (_, gap) =>
    [...new Set([gap, -gap])].filter((days) => -days <= window && days <= DAYS_EARLY),
  );
  const nearest = (wordsOf: CluesIn) =>
    near.map(
      (gaps): CluesIn =>
        (line) =>
          wordsOf(line).flatMap((word) => gaps.map((gap) => `${word} ${line.day + gap}`)),
    );
  return [
    // It names the cheque, whatever became of that.
    ...nearest(({ numbers }) => numbers),
    // An earlier statement had it.
    ({ day }) => [`banked ${day}`],
    ...nearest(() => ["cleared by hand"]),
    ...nearest(() => ["open"]),
  ];
}

function cluesTo(entry: BankBookEntry, returns: Returns): string[] {
  const { date, amount, cheque, bankDate } = entry;
  const day = dayOf(cheque?.date && cheque.date > date ? cheque.date : date);
  const clues = chequeNumbersIn(cheque?.no ?? "").flatMap((no) => {
    // One that came back may be presented again.
    const cameBack = returns.cheques.get(`${no} ${amount}`);
    return [`${no} ${day}`, ...(cameBack ? [`${no} ${dayOf(cameBack)}`] : [])];
  });
  if (bankDate) clues.push(`banked ${dayOf(bankDate)}`);
  // Its bank date is the day of the mark, and the bank's own is earlier.
  if (bankDate && cheque) clues.push(`cleared by hand ${day}`);
  if (isUnbanked(entry)) clues.push(`open ${day}`);
  return clues;
}

const dayOf = (date: string) => daysBetween("2000-01-01", date);

/** Hands out, once, the first entry of the book to which one of some clues leads. */
function entriesByClue(lines: readonly StatementLine[], book: readonly BankBookEntry[], returns: Returns) {
  const [first = ""] = lines.map(({ date }) => date).sort();
  const amounts = new Set(lines.map(({ amount }) => amount));
  // What was banked before the first line has none here.
  const meant = book.filter(({ amount, bankDate = first }) => amounts.has(amount) && bankDate >= first);
  const piles = groupBy(
    meant
      .toReversed()
      .flatMap((entry) => cluesTo(entry, returns).map((clue) => ({ place: `${entry.amount} ${clue}`, entry }))),
    ({ place }) => place,
  );
  const taken = new Set<BankBookEntry>();
  return (amount: number, clues: string[]): BankBookEntry | undefined => {
    for (const clue of clues) {
      const pile = piles.get(`${amount} ${clue}`) ?? [];
      for (let top = pile.pop(); top; top = pile.pop())
        if (!taken.has(top.entry)) {
          taken.add(top.entry);
          return top.entry;
        }
    }
    return undefined;
  };
}
