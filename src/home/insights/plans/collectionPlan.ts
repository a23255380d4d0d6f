import { daysBetween, todayISO } from "@/base/dates";
import { sumOf } from "@/base/lists";
import { inOneGo } from "@/base/steps";
import type { Books } from "@/store/books/createBooks";
import { collectionOf } from "@/store/parties/collections";
import { saleBalance } from "@/store/parties/dues";
import { goneDebtors } from "@/store/parties/goneDebtors";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import { lastDate, topBy, whole } from "../figures";
import { booksOver } from "../trade";

const CALLS = 12;
/** A party without days of credit is slow when it takes longer than this. */
const FAIR_DAYS = 15;
/** How much more urgent a slow payer is. */
const SLOW = 1.25;

export type CollectionPlan = ReturnType<typeof collectionPlan>;

/** The parties who owe money, in the order in which to call them. The store's own `books` save sorting the bills. */
export const collectionPlan = (state: BusinessDocument, now = new Date(), books?: Books) =>
  inOneGo(planningCollection(state, now, books));

/** The same, a party at a time. */
export function* planningCollection(state: BusinessDocument, now: Date, books = booksOver(state, isOnCredit)) {
  const today = todayISO(now);
  const debtors: Debtor[] = [];
  for (const party of [...state.contacts, ...goneDebtors(state)]) {
    if (books.due(party) > 0) debtors.push(debtorOf(party, books, today));
    yield;
  }
  // Habits take long to work out, and are needed only of those whom being slow could bring into the list.
  const toBeat = topBy(debtors, ({ urgency }) => urgency, CALLS).at(-1)?.urgency ?? 0;
  const calls: ReturnType<typeof callOn>[] = [];
  for (const debtor of debtors) {
    if (debtor.urgency * SLOW < toBeat) continue;
    calls.push(callOn(debtor, books.salesOf(debtor.party).filter(isOnCredit), today));
    yield;
  }
  return {
    totalDue: sumOf(debtors, ({ due }) => whole(due)),
    totalOverdue: sumOf(debtors, ({ overdue }) => whole(overdue)),
    parties: debtors.length,
    callFirst: topBy(calls, ({ score }) => score, CALLS).map(({ row }, place) => ({ rank: place + 1, ...row })),
  };
}

const isOnCredit = (sale: Sale) => sale.mode === "credit";

type Debtor = ReturnType<typeof debtorOf>;

function debtorOf(party: Contact, books: Books, today: string) {
  const collection = collectionOf(party, books.unpaidOf(party), today);
  const { due, lateDays, overdue } = collection;
  return { party, ...collection, urgency: due * (1 + lateDays / 30) * (overdue > 0 ? 1.2 : 1) };
}

function callOn(debtor: Debtor, onCredit: readonly Sale[], today: string) {
  const { party, due, overdue, lateDays, dueToday, dueWeek } = debtor;
  const usual = usualDays(onCredit);
  const isSlow = !!usual && usual > (party.creditDays || FAIR_DAYS);
  return {
    score: debtor.urgency * (isSlow ? SLOW : 1),
    row: {
      party: party.name,
      due: whole(due),
      overdue: whole(overdue),
      daysLate: lateDays,
      dueThisWeek: whole(dueToday + dueWeek) || undefined,
      usuallyPaysInDays: usual,
      lastPaid: lastDate(onCredit.flatMap((sale) => sale.payments ?? [])),
      lastReminder: party.remindedAt || undefined,
      remindedToday: party.remindedAt === today || undefined,
      overCreditLimit: (!!party.creditLimit && due > party.creditLimit) || undefined,
    },
  };
}

/** The mean time from a bill to its last payment, over the bills that are settled. */
function usualDays(onCredit: readonly Sale[]): number | undefined {
  const settled = onCredit.filter((sale) => sale.payments?.length && saleBalance(sale) <= 0);
  if (settled.length === 0) return undefined;
  return whole(
    sumOf(settled, (sale) => daysBetween(sale.date, lastDate([sale, ...sale.payments!]) ?? "")) / settled.length,
  );
}
