import { roundPaise } from "@/base/money";
import type { Contact } from "../records/parties";
import type { Payment, Sale } from "../records/sales";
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

/** What is still to be paid on a bill. */
export function saleBalance(sale: Sale): number {
  if (sale.mode !== "credit" || sale.collected) return 0;
  return Math.max(0, roundPaise(saleWorth(sale) - sumPaid(sale.payments)));
}

/** Whether the payments alone cover a bill, whatever it is marked as. */
export function isPaidOff(sale: Sale): boolean {
  return sumPaid(sale.payments) >= saleWorth(sale) - 0.005;
}

/** The bill as owing again. */
export function reopened(sale: Sale): Sale {
  const { collectedMode: _mode, collectedDate: _date, ...rest } = sale;
  return { ...rest, collected: false };
}

/** What a party still owes from before its first bill here. */
export function openingDue(party: Contact): number {
  return Math.max(0, roundPaise((party.openingBalance || 0) - sumPaid(party.openingPayments)));
}

/** All that a party owes. */
export function partyDue(party: Contact, sales: readonly Sale[]): number {
  return roundPaise(
    sales.reduce((sum, sale) => (isPartySale(party, sale) ? sum + saleBalance(sale) : sum), openingDue(party)),
  );
}
