import { daysBetween, todayISO } from "@/base/dates";
import { type Books, createBooks } from "@/store/books/createBooks";
import { collectionOf } from "@/store/parties/collections";
import { saleBalance } from "@/store/parties/dues";
import type { BusinessDocument } from "@/store/records/document";
import type { Contact } from "@/store/records/parties";
import type { Sale } from "@/store/records/sales";
import { lastDate, sumOf, topBy, whole } from "../figures";

const CALLS = 12;
/** A party without days of credit is slow when it takes longer than this. */
const FAIR_DAYS = 15;

export type CollectionPlan = ReturnType<typeof collectionPlan>;

/** The parties who owe money, in the order in which to call them. The store's own `books` save sorting the bills. */
export function collectionPlan(state: BusinessDocument, now = new Date(), books: Books = createBooks(() => state)) {
  const today = todayISO(now);
  const debtors = state.contacts.flatMap((party) => {
    const due = books.due(party);
    return due > 0 ? [debtor(party, due, books.salesOf(party), today)] : [];
  });
  return {
    totalDue: sumOf(debtors, ({ row }) => row.due),
    totalOverdue: sumOf(debtors, ({ row }) => row.overdue),
    parties: debtors.length,
    callFirst: topBy(debtors, ({ score }) => score, CALLS).map(({ row }, place) => ({ rank: place + 1, ...row })),
  };
}

function debtor(party: Contact, due: number, sales: readonly Sale[], today: string) {
  const onCredit = sales.filter((sale) => sale.mode === "credit");
  const { overdue, lateDays, dueToday, dueWeek } = collectionOf(party, onCredit.filter(saleBalance), today);
  const usual = usualDays(onCredit);
  const isSlow = !!usual && usual > (party.creditDays || FAIR_DAYS);
  return {
    score: due * (1 + lateDays / 30) * (isSlow ? 1.25 : 1) * (overdue > 0 ? 1.2 : 1),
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
