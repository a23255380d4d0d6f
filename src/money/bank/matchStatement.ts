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
  bankDate?: string;
  isCheque: boolean;
  /** The cheque number as a statement would name it; empty when it would prove nothing. */
  number: string;
  /** The bank has yet to show it. */
  isOpen: boolean;
  isTaken: boolean;
}

/** Candidates that suit a line equally but for their day. In each day's pile the first of the book lies on top. */
type Piles = Map<number, Candidate[]>;

/**
 * Gives each line of a statement at most one unbanked entry of its amount, and each entry at most one line. Lines of money
 * that the books know already get none: they would clear the next cheque of their amount. So do those of a bounced cheque,
 * as many banks show the money before they take it back.
 *
 * A line that names a cheque is that one's, whatever became of it. The others go to the entries that were banked on that
 * day, then to cheques that were marked as cleared by hand, on a later day than the bank's, and last to what is open. Each
 * time the nearest in days go first, then by file and book order. Going through the pairs in just that order spares listing
 * them, which for equal amounts would be millions.
 */
export function matchStatement(lines: readonly StatementLine[], book: readonly BankBookEntry[], window = 10): Matches {
  const [first = ""] = lines.map(({ date }) => date).sort();
  const amounts = new Set(lines.map(({ amount }) => amount));
  // What was banked before the first line has none here.
  const isOver = ({ bankDate }: BankBookEntry) => bankDate !== undefined && bankDate < first;
  const candidates = book.flatMap((entry, place) => [
    ...(amounts.has(entry.amount) && !isOver(entry) ? [candidateOf(entry, place)] : []),
    ...(entry.cheque && amounts.has(-entry.amount) ? [returnOf(entry, place)] : []),
  ]);
  const matches = new Map<number, Candidate>();
  const days = lines.map(({ date }) => dayOf(date));

  function take(at: number, candidate: Candidate) {
    candidate.isTaken = true;
    matches.set(at, candidate);
  }
  function takeNearest(suiting: Piles[][]) {
    for (let gap = 0; gap <= Math.max(window, DAYS_EARLY); gap++) {
      const gaps = [gap, -gap].filter((signed) => signed >= -DAYS_EARLY && signed <= window);
      suiting.forEach((piles, at) => {
        if (matches.has(at)) return;
        const best = firstFree(piles.flatMap((byDay) => gaps.map((signed) => byDay.get(days[at] - signed))));
        if (best) take(at, best);
      });
    }
  }
  const byAmount = (fits: (candidate: Candidate) => boolean) =>
    groupBy(candidates.filter((candidate) => !candidate.isTaken && fits(candidate)).reverse(), ({ amount }) => amount);
  function takeAny(fits: (candidate: Candidate) => boolean) {
    const piles = mapValues(byAmount(fits), (same) => [pilesOf(same)]);
    takeNearest(lines.map(({ amount }) => piles.get(amount) ?? []));
  }

  const cheques = mapValues(
    byAmount(({ number }) => number !== ""),
    chequeFinder,
  );
  takeNearest(lines.map(({ amount, text, ref }) => cheques.get(amount)?.(`${text} ${ref}`) ?? []));
  const nameOf = (date: string, amount: number) => `${date} ${amount}`;
  const unnamed = [...lines.keys()].filter((at) => !matches.has(at)).reverse();
  const places = groupBy(unnamed, (at) => nameOf(lines[at].date, lines[at].amount));
  for (const candidate of candidates) {
    const { isTaken, bankDate, amount } = candidate;
    const at = !isTaken && bankDate ? places.get(nameOf(bankDate, amount))?.pop() : undefined;
    if (at !== undefined) take(at, candidate);
  }
  takeAny(({ isCheque, bankDate }) => isCheque && bankDate !== undefined);
  takeAny(({ isOpen }) => isOpen);
  return new Map([...matches].flatMap(([at, { isOpen, key }]) => (isOpen ? [[at, key] as const] : [])));
}

const dayOf = (date: string) => daysBetween("2000-01-01", date);

function candidateOf(entry: BankBookEntry, place: number): Candidate {
  const { key, amount, date, cheque, bankDate } = entry;
  const day = dayOf(cheque?.date && cheque.date > date ? cheque.date : date);
  const number = cheque && cheque.no.length >= 3 ? cheque.no.replace(/^0+/, "") : "";
  const isCheque = cheque !== undefined;
  return { key, place, amount, day, bankDate, isCheque, number, isOpen: isUnbanked(entry), isTaken: false };
}

/** The bank takes the money of a bounced cheque back. Its line names the cheque, and is no payment the other way. */
const returnOf = (entry: BankBookEntry, place: number): Candidate => ({
  ...candidateOf(entry, place),
  amount: -entry.amount,
  bankDate: undefined,
  isOpen: false,
});

const pilesOf = (candidates: Candidate[]): Piles => groupBy(candidates, ({ day }) => day);

function mapValues<Key, Value, Made>(map: Map<Key, Value>, make: (value: Value) => Made): Map<Key, Made> {
  return new Map(Array.from(map, ([key, value]) => [key, make(value)]));
}

/** Finds the cheques whose number occurs in a text, by looking up each stretch of the text that is as long as one. */
function chequeFinder(candidates: Candidate[]): (text: string) => Piles[] {
  const byNumber = mapValues(
    groupBy(candidates, ({ number }) => number),
    pilesOf,
  );
  const lengths = new Set(candidates.map(({ number }) => number.length));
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
