import { fmtDate } from "@/base/dates";
import { joined } from "@/base/dotted";
import { inr, roundPaise } from "@/base/money";
import type { Parsed, ParseResult } from "../rows/parseRows";
import type { ParsedItem, ParsedParty } from "../rows/records";

/** What the user finds in his file: what was read, the same dues the other way round, or neither. */
export type Reading = "asRead" | "turned" | "neither";

interface FirstRecord {
  rows: number[];
  /** In words that whoever has the file understands. */
  asRead: string;
  turned?: string;
}

/** Items owe nothing. */
type ListOfDues = Exclude<ParseResult, { kind: "items" }>;

interface Due {
  name: string;
  /** Below 0 where the shop has to pay. */
  amount: number;
  date?: string;
}

/** The same due, or the same party, but who owed gets the money. */
const turnedDue = (due: Due): Due => ({ ...due, amount: -due.amount });
export const withTurnedDues = (party: ParsedParty): ParsedParty => ({
  ...party,
  balance: party.balance && -party.balance,
});

function inWords({ name, amount, date }: Due): string {
  const owed = amount > 0 ? `${name} owes you ${inr(amount)}` : `You owe ${name} ${inr(-amount)}`;
  return date ? `${owed} for a bill of ${fmtDate(date)}.` : `${owed}.`;
}

function dueAt(parsed: ListOfDues, place: number): Due {
  if (parsed.kind === "bills") {
    const { party, amount, paid = 0, date } = parsed.recs[place];
    return { name: party, amount: roundPaise(amount - paid), date };
  }
  const { name, balance = 0 } = parsed.recs[place];
  return { name, amount: parsed.kind === "suppliers" ? -balance : balance };
}

/**
 * The first dues of a list in a sentence, as they were read and the other way round. No heading proves who has to pay, and how
 * much, but whoever has the file sees it at once. The answer is about all of its rows, so one due of each side is shown, also
 * where the books have it already.
 */
export function firstDues(parsed: ListOfDues): FirstRecord {
  const all = parsed.recs.map((_, place) => dueAt(parsed, place));
  // Below 0 may be an advance, or what a list writes for all that is owed.
  const places = [all.findIndex(({ amount }) => amount > 0), all.findIndex(({ amount }) => amount < 0)]
    .filter((place) => place >= 0)
    .sort((a, b) => a - b);
  const dues = places.map((place) => all[place]);
  return {
    rows: places.map((place) => parsed.rows[place]),
    asRead: dues.map(inWords).join(" "),
    turned: dues.map(turnedDue).map(inWords).join(" "),
  };
}

/** The first of the items with most figures. What is not in the file may have been overlooked. */
export function firstItem({ recs, rows }: Parsed<"items", ParsedItem>): FirstRecord {
  const figuresOf = ({ given, mrp, wholesale }: ParsedItem) => [given.price, given.cost, given.stock, wholesale, mrp];
  const told = recs.slice(0, 200).map((item) => figuresOf(item).filter((n) => n !== undefined).length);
  const place = told.indexOf(Math.max(...told));
  const { name, countedIn = "", given, mrp, wholesale } = recs[place];
  const there = joined(
    ", ",
    given.price !== undefined && `sale price ${inr(given.price)}`,
    given.cost !== undefined && `purchase price ${inr(given.cost)}`,
    wholesale && `wholesale price ${inr(wholesale)}`,
    mrp && `MRP ${inr(mrp)}`,
    given.stock !== undefined && `stock ${given.stock} ${countedIn}`.trim(),
  );
  const missing = joined(
    ", ",
    given.price === undefined && "sale price",
    given.cost === undefined && "purchase price",
    given.stock === undefined && "stock",
  );
  const asRead = joined(" ", `${joined(": ", name, there)}.`, missing && `Not in the file: ${missing}.`);
  return { rows: [rows[place]], asRead };
}
