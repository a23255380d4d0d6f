import { roundPaise } from "@/base/money";
import type { Contact } from "../records/parties";
import type { CreditNote, Payment, Sale } from "../records/sales";
import { isPartySale } from "./matching";

/** What a payment counts for: nothing once its cheque bounced. */
export function paidAmt(payment: Pick<Payment, "amount" | "cheque">): number {
  return payment.cheque?.status === "bounced" ? 0 : payment.amount || 0;
}

/** What all payments together count for. */
export function sumPaid(payments: readonly Payment[] = []): number {
  return roundPaise(payments.reduce((sum, payment) => sum + paidAmt(payment), 0));
}

/** What a bill comes to after returns: goods that came back lower it, money paid back for them raises it again. */
export function saleWorth(sale: Sale): number {
  return roundPaise(sale.amount - (sale.returned || 0) + (sale.refunded || 0));
}

/** Whether a bill was marked as collected by hand ("Cash"), and not closed by a payment, which leaves its mode there ("cash"). */
function isByHand({ collected, collectedMode, payments }: Sale): boolean {
  if (!collected || !collectedMode) return Boolean(collected);
  return !payments?.some(({ mode }) => mode === collectedMode);
}

/** What payments and returns leave open on a bill. */
const openOn = (sale: Sale) => Math.max(0, roundPaise(saleWorth(sale) - sumPaid(sale.payments)));

/** What was paid on a bill when it was marked as collected: all that its payments and returns had left open. */
export const collectedByHand = (sale: Sale) => (isByHand(sale) ? openOn(sale) : 0);

/** What came in for a credit bill, by payments or collected by hand, as far as it counts for that bill. */
export const receivedOn = (sale: Sale) =>
  Math.min(sale.amount, roundPaise(sumPaid(sale.payments) + collectedByHand(sale)));

/**
 * What is still to be paid on a bill. One that a payment closed owes again once another device has taken back an earlier
 * payment or a return, or noted that a cheque bounced.
 */
export const saleBalance = (sale: Sale) => (sale.mode !== "credit" || isByHand(sale) ? 0 : openOn(sale));

/** What a return counts for in the khata. */
export const noteCredit = (note: Pick<CreditNote, "total" | "credited">) => note.credited ?? note.total;

/**
 * What a return comes to on paper: as much as in the khata, so with the paise by which its bill was rounded off. Only
 * what an invoice charged above its counter sale stands on the paper and in no khata.
 */
export function noteWorth(note: Pick<CreditNote, "total" | "credited">): number {
  return Math.abs(noteCredit(note) - note.total) < 1 ? noteCredit(note) : note.total;
}

/** The bill as owing again. */
function reopened(sale: Sale): Sale {
  const { collectedMode: _mode, collectedDate: _date, ...rest } = sale;
  return { ...rest, collected: false };
}

/**
 * A closed bill opened again, with what was collected by hand kept as a payment. Its id comes from the bill and the
 * cause (a cheque, a return), so that two devices make the same one.
 */
export function owingAgain(sale: Sale, causeId: string): Sale {
  if (!sale.collected) return sale;
  const amount = collectedByHand(sale);
  if (amount === 0) return reopened(sale);
  const mode = (sale.collectedMode || "cash").toLowerCase();
  const payment = { id: `pay_${sale.id}_${causeId}`, date: sale.collectedDate || sale.date, amount, mode };
  return { ...reopened(sale), payments: [...(sale.payments ?? []), payment] };
}

/** What a party still owes from before its first bill here. */
export function openingDue(party: Pick<Contact, "openingBalance" | "openingPayments">): number {
  return Math.max(0, roundPaise((party.openingBalance || 0) - sumPaid(party.openingPayments)));
}

/** What came in above what was owed: two devices each took the payment of one bill. */
export function overpaid(party: Contact, sales: readonly Sale[]): number {
  const opening = Math.max(0, sumPaid(party.openingPayments) - Math.max(0, party.openingBalance || 0));
  const excess = (sale: Sale) => (sale.mode === "credit" ? Math.max(0, sumPaid(sale.payments) - saleWorth(sale)) : 0);
  return roundPaise(sales.reduce((sum, sale) => (isPartySale(party, sale) ? sum + excess(sale) : sum), opening));
}

/** All that a party owes. */
export function partyDue(party: Contact, sales: readonly Sale[]): number {
  return roundPaise(
    sales.reduce((sum, sale) => (isPartySale(party, sale) ? sum + saleBalance(sale) : sum), openingDue(party)),
  );
}
