import { daysBetween } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { type BankBookEntry, isUnbanked } from "./bankBook";
import type { StatementLine } from "./parseStatement";
import { chequeNumbersIn, findReturns, numbersOf, type Returns } from "./returns";

/** For the place of a statement line, the key of its book entry. */
export type Matches = ReadonlyMap<number, string>;

/** The bank may show money this many days before it was booked. */
const DAYS_EARLY = 3;

/** What tells which entry a line is about, the surest first. `cluesTo` gives the same words for an entry. */
const CLUES: ((line: StatementLine) => string[])[] = [
  // It names the cheque, whatever became of that.
  numbersOf,
  // An earlier statement had it.
  ({ date }) => [`banked ${date}`],
  () => ["cleared by hand"],
  () => ["open"],
];

/**
 * Gives each line of a statement the likeliest entry of its amount, and each entry at most one line: the surest clue goes
 * first, then the nearest day, then the first line. Entries that the bank has shown before, or that bounced, get their
 * lines too, but are no matches: left without one, their lines would clear the next cheque of the amount.
 */
export function matchStatement(lines: readonly StatementLine[], book: readonly BankBookEntry[], window = 10): Matches {
  const returns = findReturns(lines, book);
  const open = new Map(lines.map((line, at) => [at, { line, day: dayOf(line.date) }]));
  for (const at of returns.lines) open.delete(at);
  const takeFirst = entriesByClue(lines, book, returns);
  const matches = new Map<number, string>();

  for (const cluesIn of CLUES)
    for (let gap = 0; gap <= Math.max(window, DAYS_EARLY); gap++)
      for (const [at, { line, day }] of open) {
        // Of two days that are as near, the later goes first: so the book runs.
        const days = [...(gap <= DAYS_EARLY ? [day + gap] : []), ...(gap <= window ? [day - gap] : [])];
        const entry = takeFirst(line.amount, cluesIn(line), days);
        if (!entry) continue;
        open.delete(at);
        if (isUnbanked(entry)) matches.set(at, entry.key);
      }
  return matches;
}

const dayOf = (date: string) => daysBetween("2000-01-01", date);

/** The clues to an entry, each with the day on which the bank should show it. */
function cluesTo(entry: BankBookEntry, returns: Returns): { clue: string; date: string }[] {
  const { amount, cheque, bankDate } = entry;
  const date = cheque?.date && cheque.date > entry.date ? cheque.date : entry.date;
  const clues = chequeNumbersIn(cheque?.no ?? "").flatMap((clue) => {
    // One that came back may be presented again.
    const cameBack = returns.cheques.get(`${clue} ${amount}`);
    return [{ clue, date }, ...(cameBack ? [{ clue, date: cameBack }] : [])];
  });
  if (bankDate) clues.push({ clue: `banked ${bankDate}`, date: bankDate });
  // Its bank date is the day of the mark, and the bank's own is earlier.
  if (bankDate && cheque) clues.push({ clue: "cleared by hand", date });
  if (isUnbanked(entry)) clues.push({ clue: "open", date });
  return clues;
}

/** Hands out, once, the first entry of the book of an amount to which one of some clues leads on one of some days. */
function entriesByClue(lines: readonly StatementLine[], book: readonly BankBookEntry[], returns: Returns) {
  const [first = ""] = lines.map(({ date }) => date).sort();
  const amounts = new Set(lines.map(({ amount }) => amount));
  // What was banked before the first line has none here.
  const sought = book.filter(({ amount, bankDate = first }) => amounts.has(amount) && bankDate >= first);
  // The last of a pile is the first of the book.
  const piles = groupBy(
    sought.toReversed().flatMap((entry) => cluesTo(entry, returns).map((found) => ({ ...found, entry }))),
    ({ clue, date, entry }) => `${entry.amount} ${clue} ${dayOf(date)}`,
  );
  const taken = new Set<BankBookEntry>();
  return (amount: number, clues: string[], days: number[]): BankBookEntry | undefined => {
    const suiting = clues.flatMap((clue) => days.map((day) => piles.get(`${amount} ${clue} ${day}`) ?? []));
    for (const pile of suiting)
      for (let top = pile.pop(); top; top = pile.pop())
        if (!taken.has(top.entry)) return taken.add(top.entry) && top.entry;
    return undefined;
  };
}
