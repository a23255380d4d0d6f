import { daysBetween } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { type BankBookEntry, isUnbanked } from "./bankBook";
import type { StatementLine } from "./parseStatement";

/** For the place of a statement line, the key of its book entry. */
export type Matches = ReadonlyMap<number, string>;

/** The bank may show money this many days before it was booked. */
const DAYS_EARLY = 3;

interface Candidate {
  key: string;
  /** Its place in the book. */
  place: number;
  amount: number;
  day: number;
  /** The cheque number as a statement would name it; empty when it would prove nothing. */
  number: string;
  hasBounced: boolean;
  isTaken: boolean;
}

/** Candidates that suit a line equally but for their day. In each day's pile the first of the book lies on top. */
type Piles = Map<number, Candidate[]>;

/**
 * Gives each line of a statement at most one unbanked entry of its amount, and each entry at most one line. A line that
 * the books know already gets none: it would clear the next cheque of its amount.
 */
export function matchStatement(lines: readonly StatementLine[], book: readonly BankBookEntry[], window = 10): Matches {
  const { known, byHand } = knownLines(lines, book);
  const notBanked = book.filter(({ bankDate }) => !bankDate);
  // A line that names a cheque not banked yet is that one's, whatever was marked by hand.
  const named = pair(lines, notBanked, known, window, true);
  for (const at of pair(lines, byHand, new Set([...known, ...named.keys()]), window).keys()) known.add(at);
  const open = new Set(notBanked.filter(isUnbanked).map(({ key }) => key));
  return new Map([...pair(lines, notBanked, known, window)].filter(([, key]) => open.has(key)));
}

/**
 * The best pairs are taken first: those whose line names the cheque, then the nearest in days, then in file and book
 * order. Going through the pairs in just that order spares listing them, which for equal amounts would be millions.
 * A bounced cheque takes only a line that names it: many banks show the money before they take it back.
 */
function pair(
  lines: readonly StatementLine[],
  entries: readonly BankBookEntry[],
  known: ReadonlySet<number>,
  window: number,
  onlyNamed = false,
): Matches {
  const amounts = new Set(lines.map(({ amount }) => amount));
  const candidates = entries.filter(({ amount }) => amounts.has(amount)).map(candidateOf);
  const byAmount = groupBy(candidates.reverse(), ({ amount }) => amount);
  const cheques = mapValues(byAmount, chequeFinder);
  const all = mapValues(byAmount, (same) => [pilesOf(same.filter(({ hasBounced }) => !hasBounced))]);
  const days = lines.map(({ date }) => dayOf(date));

  const matches = new Map<number, string>();
  function takeNearest(suiting: Piles[][]) {
    for (let gap = 0; gap <= Math.max(window, DAYS_EARLY); gap++) {
      const gaps = [gap, -gap].filter((signed) => signed >= -DAYS_EARLY && signed <= window);
      suiting.forEach((piles, at) => {
        if (matches.has(at) || known.has(at)) return;
        const best = firstFree(piles.flatMap((byDay) => gaps.map((signed) => byDay.get(days[at] - signed))));
        if (!best) return;
        best.isTaken = true;
        matches.set(at, best.key);
      });
    }
  }
  takeNearest(lines.map(({ amount, text, ref }) => cheques.get(amount)?.(`${text} ${ref}`) ?? []));
  if (!onlyNamed) takeNearest(lines.map(({ amount }) => all.get(amount) ?? []));
  return matches;
}

/**
 * The places of the lines that stand for entries already banked: one for each, of its amount and bank date. A cheque that
 * was marked as cleared by hand has the day of that, and its line, an earlier one, is still to be found.
 */
function knownLines(lines: readonly StatementLine[], book: readonly BankBookEntry[]) {
  const nameOf = (date: string, amount: number) => `${date} ${amount}`;
  const places = groupBy([...lines.keys()].reverse(), (at) => nameOf(lines[at].date, lines[at].amount));
  const [first] = lines.map(({ date }) => date).sort();
  const known = new Set<number>();
  const byHand: BankBookEntry[] = [];
  for (const entry of book) {
    const { bankDate, amount, cheque } = entry;
    if (!bankDate) continue;
    const at = places.get(nameOf(bankDate, amount))?.pop();
    if (at !== undefined) known.add(at);
    else if (cheque && bankDate >= first) byHand.push(entry);
  }
  return { known, byHand };
}

const dayOf = (date: string) => daysBetween("2000-01-01", date);

function candidateOf({ key, amount, date, cheque, bankDate }: BankBookEntry, place: number): Candidate {
  const day = dayOf(cheque?.date && cheque.date > date ? cheque.date : date);
  const number = cheque && cheque.no.length >= 3 ? cheque.no.replace(/^0+/, "") : "";
  const hasBounced = !bankDate && cheque?.status === "bounced";
  return { key, place, amount, day, number, hasBounced, isTaken: false };
}

const pilesOf = (candidates: Candidate[]): Piles => groupBy(candidates, ({ day }) => day);

function mapValues<Key, Value, Made>(map: Map<Key, Value>, make: (value: Value) => Made): Map<Key, Made> {
  return new Map(Array.from(map, ([key, value]) => [key, make(value)]));
}

/** Finds the cheques whose number occurs in a text, by looking up each stretch of the text that is as long as one. */
function chequeFinder(candidates: Candidate[]): (text: string) => Piles[] {
  const numbered = candidates.filter(({ number }) => number);
  const byNumber = mapValues(
    groupBy(numbered, ({ number }) => number),
    pilesOf,
  );
  const lengths = new Set(numbered.map(({ number }) => number.length));
  return (text) => {
    const named = new Set<Piles>();
    for (const length of lengths)
      for (let at = 0; at + length <= text.length; at++) {
        const piles = byNumber.get(text.slice(at, at + length));
        if (piles) named.add(piles);
      }
    return [...named];
  };
}

/** Of all that is still free in these piles, what comes first in the book. */
function firstFree(piles: (Candidate[] | undefined)[]): Candidate | undefined {
  let first: Candidate | undefined;
  for (const pile of piles) {
    while (pile?.at(-1)?.isTaken) pile.pop();
    const top = pile?.at(-1);
    if (top && (!first || top.place < first.place)) first = top;
  }
  return first;
}
