import { daysBetween } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { type BankBookEntry, whoseMoney } from "./bankBook";
import type { StatementLine } from "./parseStatement";
import { cluesIn, cluesTo, dueOn, namesOf, partyFinder } from "./payers";
import { chequesByNumber, chequesNamedIn, clearing, returnedLines } from "./returns";

/** For the place of a statement line, the key of its book entry. */
export type Matches = ReadonlyMap<number, string>;

/** The bank may show money this many days before it was booked. */
const DAYS_EARLY = 3;
/** And as many days after. */
export const DAYS_LATE = 10;

/**
 * Gives each line of a statement at most one entry of its amount, and each entry at most one line. For a payment without
 * a cheque, amount and day are enough: of several, the payer's name decides, and then the nearer day. A cheque needs its
 * number, or a line that speaks of a cheque or names the party. Entries that the bank has shown before, or that bounced,
 * get their lines too: left without one, their lines would clear the next cheque of the amount. `parties` are the names of
 * the whole khata: who pays through the bank for the first time is not in its book.
 */
export function matchStatement(
  lines: readonly StatementLine[],
  book: readonly BankBookEntry[],
  window = DAYS_LATE,
  parties: readonly string[] = [],
): Matches {
  const [first = ""] = lines.map(({ date }) => date).sort();
  // What was banked before the first line has none here.
  const free = new Set(book.filter(({ bankDate = first }) => bankDate >= first));
  const open = new Map(lines.entries());
  for (const at of returnedLines(lines, book)) open.delete(at);
  const matches = new Map<number, string>();
  function take(at: number, entry: BankBookEntry) {
    free.delete(entry);
    open.delete(at);
    matches.set(at, entry.key);
  }

  const cheques = chequesByNumber(book);
  const partyIn = partyFinder([...parties, ...book.map(({ party }) => party)]);
  const named = new Map(lines.map((line) => [line, partyIn(line.text)]));
  const paid = new Set(book.flatMap((entry) => namesOf(entry).map((name) => `${entry.amount} ${name}`)));
  const { mayClear, mayClearNamed } = clearing(lines, cheques, (line) => paid.has(`${line.amount} ${named.get(line)}`));
  for (const [at, line] of open) {
    const ofNumber = chequesNamedIn(line, cheques);
    const daysSince = (entry: BankBookEntry) => daysBetween(dueOn(entry), line.date);
    const [nearest] = ofNumber
      .filter((entry) => free.has(entry) && (entry.bankDate || mayClearNamed(line)) && daysSince(entry) >= -DAYS_EARLY)
      .sort((a, b) => Math.abs(daysSince(a)) - Math.abs(daysSince(b)));
    if (nearest) take(at, nearest);
    // Whatever became of the cheque, the line is about no other entry.
    else if (ofNumber.length > 0) open.delete(at);
  }

  const clues = lines.map((line) => cluesIn(line, named.get(line)!, mayClear(line)));
  const pileOf = pilesByClue(free, new Set(lines.map(({ amount }) => amount)));
  const taken: { at: number; clue: string; entry: BankBookEntry }[] = [];
  for (let group = 0; group < Math.max(...clues.map(({ length }) => length)); group++)
    for (let gap = 0; gap <= Math.max(window, DAYS_EARLY); gap++)
      for (const [at, { amount, date }] of open)
        for (const word of clues[at][group] ?? []) {
          const clue = `${amount} ${word}`;
          const early = gap > 0 && gap <= DAYS_EARLY && pileOf(clue, dayOf(date) + gap).at(-1)?.entry;
          // No bank takes a post-dated cheque before its day. Of two days that are as near, the later goes first: so the book runs.
          const entry =
            early && dueOn(early) === early.date
              ? early
              : gap <= window && pileOf(clue, dayOf(date) - gap).at(-1)?.entry;
          if (!entry) continue;
          take(at, entry);
          if (!entry.bankDate) taken.push({ at, clue, entry });
          break;
        }

  // Where somebody else's payment of that day is left, or a cheque that was due as well, nobody knows which one came.
  for (const { at, clue, entry } of taken) {
    const payer = whoseMoney(entry);
    const mayBe = ({ entry: other }: { entry: BankBookEntry }) =>
      free.has(other) && whoseMoney(other) !== payer && (entry.cheque || dueOn(other) === dueOn(entry));
    const day = dayOf(lines[at].date);
    for (let gap = Math.min(0, day - dayOf(dueOn(entry))); gap <= window; gap++)
      if (pileOf(clue, day - gap).some(mayBe)) matches.delete(at);
  }
  return matches;
}

const dayOf = (date: string) => daysBetween("2000-01-01", date);

/**
 * Finds the entries of an amount with a clue that the bank should show on a day, the first of the book last. That one is
 * free; of the others some may be taken.
 */
function pilesByClue(free: ReadonlySet<BankBookEntry>, amounts: ReadonlySet<number>) {
  const sought = [...free].filter(({ amount }) => amounts.has(amount)).reverse();
  const clues = sought.flatMap((entry) => cluesTo(entry).map(({ clue, date }) => ({ clue, date, entry })));
  const piles = groupBy(clues, ({ clue, date, entry }) => `${entry.amount} ${clue} ${dayOf(date)}`);
  return (clue: string, day: number) => {
    const pile = piles.get(`${clue} ${day}`) ?? [];
    while (pile.length > 0 && !free.has(pile.at(-1)!.entry)) pile.pop();
    return pile;
  };
}
