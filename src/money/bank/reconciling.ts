import { fmtDate } from "@/base/dates";
import { groupBy } from "@/base/lists";
import type { BankBookEntry } from "./bankBook";
import type { Matches } from "./matchStatement";
import type { StatementLine } from "./parseStatement";

/** A statement beside the books, with the matches as they stand now. */
export function reconcile(lines: readonly StatementLine[], chosen: Matches, unbanked: readonly BankBookEntry[]) {
  const byKey = new Map(unbanked.map((entry) => [entry.key, entry]));
  // Since a match was made, another device may have banked, bounced or changed its entry.
  const matches = new Map([...chosen].filter(([at, key]) => byKey.get(key)?.amount === lines[at].amount));
  const taken = new Set(matches.values());
  const byAmount = groupBy(unbanked, ({ amount }) => amount);
  const dates = lines.map(({ date }) => date).sort();
  const [first, last] = [dates.at(0), dates.at(-1)];

  return {
    first,
    last,
    matches,
    /** What saving writes into the books. */
    banked: [...matches].map(([at, key]) => ({ key, bankDate: lines[at].date })),
    /** The entries that the bank should have shown by the statement's last day; without a statement, all. */
    unseen: unbanked.filter(({ key, date }) => !taken.has(key) && (!last || date <= last)),
    /** What a line may be matched to by hand, whatever the date. */
    choicesFor: (at: number) =>
      (byAmount.get(lines[at].amount) ?? []).filter(({ key }) => key === matches.get(at) || !taken.has(key)),
  };
}

const paidBy = ({ mode, cheque }: BankBookEntry) => mode.toUpperCase() + (cheque ? ` ${cheque.no}` : "");

/** An entry among the choices of a line: "Sri Traders · CHEQUE 004512 · 1 Mar 2026". */
export const choiceText = (entry: BankBookEntry) => `${entry.party} · ${paidBy(entry)} · ${fmtDate(entry.date)}`;

/** The second line of an entry that the bank has not shown: "1 Mar 2026 · CHEQUE 004512 (not cleared)". */
export function unseenFacts(entry: BankBookEntry): string {
  const status = entry.cheque?.status === "pending" ? "not cleared" : entry.cheque?.status;
  return `${fmtDate(entry.date)} · ${paidBy(entry)}${status ? ` (${status})` : ""}`;
}
