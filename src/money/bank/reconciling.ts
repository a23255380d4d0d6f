import { fmtDate } from "@/base/dates";
import { groupBy } from "@/base/lists";
import type { BankBookEntry } from "./bankBook";
import type { Matches } from "./matchStatement";
import type { StatementLine } from "./parseStatement";

/**
 * Lays a statement beside the books once, and then tells for any choice of matches how things stand. `returned` are the
 * places of the lines that the bank took back: none of these clears a cheque. `bounced` has the cheques that came back with
 * some: no line until then clears these.
 */
export function reconciler(
  lines: readonly StatementLine[],
  unbanked: readonly BankBookEntry[],
  returned: ReadonlySet<number>,
  bounced: ReadonlyMap<number, string> = new Map(),
) {
  const entries = lines.length > 0 ? unbanked : [];
  const byKey = new Map(entries.map((entry) => [entry.key, entry]));
  const byAmount = groupBy(entries, ({ amount }) => amount);
  /** What an entry of this line may be of. */
  const amountsAt = (at: number) => (lines[at].isUnsure ? [lines[at].amount, -lines[at].amount] : [lines[at].amount]);
  const dates = lines.map(({ date }) => date).sort();
  const [first, last] = [dates.at(0), dates.at(-1)];
  const cameBackOn = new Map(Array.from(bounced, ([at, key]) => [key, lines[at]?.date]));
  const mayBe = ({ key, cheque }: BankBookEntry, at: number) =>
    !cheque || (!returned.has(at) && lines[at].date > (cameBackOn.get(key) ?? ""));
  const expected = last ? unbanked.filter(({ date }) => date <= last) : unbanked;

  return (chosen: Matches) => {
    // Since a match was made, another device may have banked, bounced or changed its entry.
    const matches = new Map([...chosen].filter(([at, key]) => amountsAt(at).includes(byKey.get(key)?.amount ?? 0)));
    const taken = new Set(matches.values());
    return {
      first,
      last,
      matches,
      /** What saving writes into the books. */
      banked: [...matches].map(([at, key]) => ({ key, bankDate: lines[at].date })),
      /** The entries that the bank should have shown by the statement's last day; without a statement, all. */
      unseen: expected.filter(({ key }) => !taken.has(key)),
      /** What a line may be matched to by hand, whatever the date. */
      choicesFor: (at: number) =>
        amountsAt(at)
          .flatMap((amount) => byAmount.get(amount) ?? [])
          .filter((entry) => entry.key === matches.get(at) || (!taken.has(entry.key) && mayBe(entry, at))),
    };
  };
}

const paidBy = ({ mode, cheque }: BankBookEntry) => mode.toUpperCase() + (cheque ? ` ${cheque.no}` : "");

/** An entry among the choices of a line: "Sri Traders · CHEQUE 004512 · 1 Mar 2026". */
export const choiceText = (entry: BankBookEntry, party: string) =>
  `${party} · ${paidBy(entry)} · ${fmtDate(entry.date)}`;

/** The second line of an entry that the bank has not shown: "1 Mar 2026 · CHEQUE 004512 (not cleared)". */
export function unseenFacts(entry: BankBookEntry): string {
  const status = entry.cheque?.status === "pending" ? "not cleared" : entry.cheque?.status;
  return `${fmtDate(entry.date)} · ${paidBy(entry)}${status ? ` (${status})` : ""}`;
}
