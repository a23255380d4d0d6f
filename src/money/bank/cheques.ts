import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { byText } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { Cheque } from "@/store/records/sales";
import type { BankBookEntry } from "./bankBook";

export type ChequeEntry = BankBookEntry & { cheque: Cheque };
export type ChequeFilter = Cheque["status"] | "all";

/** Whether an entry of the bank book was paid by cheque. */
export const hasCheque = (entry: BankBookEntry): entry is ChequeEntry => Boolean(entry.cheque);

/** Whether it is a cheque that has neither cleared nor bounced. */
export const isPending = ({ cheque }: BankBookEntry) => cheque?.status === "pending";

const dateOnCheque = ({ cheque, date }: ChequeEntry) => cheque.date || date;

/** Whether the bank will not take the cheque yet. */
export const isPostDated = (entry: ChequeEntry, today: string) => isPending(entry) && dateOnCheque(entry) > today;

/** The cheques under one chip. Those not cleared stand in the order in which they fall due. */
export function listCheques(cheques: readonly ChequeEntry[], filter: ChequeFilter): readonly ChequeEntry[] {
  if (filter === "all") return cheques;
  const listed = cheques.filter(({ cheque }) => cheque.status === filter);
  return filter === "pending" ? listed.sort((a, b) => byText(dateOnCheque(a), dateOnCheque(b))) : listed;
}

/** How many cheques wait to come in, wait to go out and have bounced, and over how much. */
export function chequeTotals(cheques: readonly ChequeEntry[]) {
  const totalOf = (isMeant: (entry: ChequeEntry) => boolean) => {
    const meant = cheques.filter(isMeant);
    return { count: meant.length, amount: roundPaise(meant.reduce((sum, { amount }) => sum + Math.abs(amount), 0)) };
  };
  return {
    toCollect: totalOf((entry) => isPending(entry) && entry.amount > 0),
    toPay: totalOf((entry) => isPending(entry) && entry.amount < 0),
    bounced: totalOf(({ cheque }) => cheque.status === "bounced"),
  };
}

/** The second line of a cheque: "Received · Chq 004512 · SBI · dated 1 Mar 2026 · cleared 3 Mar 2026". */
export function chequeFacts(entry: ChequeEntry): string {
  const { no, bank, status, on } = entry.cheque;
  return inOneLine(
    entry.amount > 0 ? "Received" : "Given",
    `Chq ${no}`,
    bank,
    `dated ${fmtDate(dateOnCheque(entry))}`,
    status !== "pending" && on && `${status} ${fmtDate(on)}`,
  );
}

/** What marking this cheque as bounced does to the books. */
export function bounceWarning({ amount, party }: ChequeEntry): string {
  return amount > 0
    ? `${inr(amount)} goes back on ${party}'s udhar. The khata keeps the payment and adds a "bounced" line, so the history stays clear.`
    : `You owe ${party} ${inr(-amount)} again. The supplier khata adds a "bounced" line.`;
}
