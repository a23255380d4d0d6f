import { type BankBookEntry, isUnbanked } from "./bankBook";
import type { StatementLine } from "./parseStatement";
import { chequeNumbersIn, isOfCash, isOfCheque, isOfTransfer } from "./returns";

const wordsIn = (text: string) =>
  text
    .toLowerCase()
    .replaceAll("&", " and ")
    .match(/[\p{L}\p{M}\d]+/gu) ?? [];

/** A party's name as it may stand in a narration. */
const nameOf = (party: string) => wordsIn(party).join(" ");

/** What a narration may call the party of an entry. */
export const namesOf = ({ party, buyer }: BankBookEntry) =>
  Array.from(new Set([party, buyer?.customer ?? party]), nameOf);

/** No party's name is longer, as banks write it. */
const MOST_WORDS = 8;

/**
 * Finds the party whose whole name stands in a narration, in UPI addresses without its blanks. One word alone, or a bank,
 * stands in many.
 */
export function partyFinder(parties: readonly string[]): (text: string) => string {
  const names = Array.from(new Set(parties), nameOf).filter((name) => name.includes(" ") && !/\bbank\b/.test(name));
  const written = new Map(names.map((name) => [name.replaceAll(" ", ""), name]));
  return (text) => {
    const words = wordsIn(text);
    let longest = "";
    for (const from of words.keys())
      for (let to = from + 1; to <= Math.min(words.length, from + MOST_WORDS); to++) {
        const name = written.get(words.slice(from, to).join("")) ?? "";
        if (name.length > longest.length) longest = name;
      }
    return longest;
  };
}

/**
 * What tells which entry of its amount a line is, in groups: the surest comes first. `party` is the one that it names in
 * full; `mayClear` says that no cheque of its amount may have come back.
 */
export function cluesIn(line: StatementLine, party: string, mayClear: boolean): string[][] {
  // An earlier statement had it.
  const known = [`banked ${line.date}`];
  const isCheque = isOfCheque(line);
  if (line.isUnsure || (isCheque && !mayClear)) return [known];
  // No transfer clears a cheque, and a number is of no cheque that has another.
  const clears = mayClear && !isOfTransfer(line) && chequeNumbersIn(line).length === 0 && (isCheque || party !== "");
  const ofCheque = clears ? ["cleared", "cheque"] : [];
  const kinds = isCheque ? [...ofCheque, "payment"] : ["payment", ...ofCheque];
  const groupsOf = (...names: string[]) => kinds.map((kind) => names.map((name) => `${kind} ${name}`));
  if (party) return [known, ...groupsOf(party)];
  const named = groupsOf(...wordsIn(line.text)).flat();
  // Most cash is the owner's own.
  return isOfCash(line) ? [known, named] : [known, named, ...groupsOf("")];
}

/** The clues to an entry, each with the day on which the bank should show it. */
export function cluesTo(entry: BankBookEntry): { clue: string; date: string }[] {
  const { cheque, bankDate } = entry;
  const banked = bankDate ? [{ clue: `banked ${bankDate}`, date: bankDate }] : [];
  if (!cheque && bankDate) return banked;
  if (!bankDate && !isUnbanked(entry)) return [];
  // Marked by hand, a cheque's bank date is the day of the mark, and the bank's own is earlier.
  const kind = cheque ? (bankDate ? "cleared" : "cheque") : "payment";
  // Banks cut and misspell the rest of a name.
  const names = new Set(["", ...namesOf(entry).flatMap((name) => [name.split(" ", 1)[0], name])]);
  return [...banked, ...Array.from(names, (called) => ({ clue: `${kind} ${called}`, date: dueOn(entry) }))];
}

/** The first day on which the bank takes it. */
export const dueOn = ({ date, cheque }: BankBookEntry) => (cheque?.date && cheque.date > date ? cheque.date : date);
