import { roundPaise } from "@/base/money";
import { saleBalance } from "@/store/parties/dues";
import type { Cheque, Payment } from "@/store/records/sales";
import { paidInvoice } from "@/store/sales/invoiceSale";
import { withPayment } from "@/store/sales/takePayments";
import type { Bill } from "./sales";
import { anyOf, digits, type Shop } from "./shop";

const MODES = ["upi", "upi", "upi", "upi", "upi", "cash", "cash", "cash", "cheque", "cheque"];
const BANKS = ["Sahyadri Bank", "Deccan Co-op Bank", "Janata Bank"];

/** The bill after its party paid all of it: at once or in two parts, some with tax deducted. */
export function paidInFull(shop: Shop, bill: Bill): Bill {
  const due = saleBalance(bill.sale);
  const days = 1 + shop.roll(40);
  const way = shop.roll(20);
  if (way < 5) bill = paid(bill, aReceipt(shop, Math.floor(due / 2), days >> 1));
  else if (way < 7) {
    const tds = { ...aReceipt(shop, Math.ceil(due / 1000), days, "tds"), section: "194Q" };
    bill = paid(bill, tds);
  }
  return paid(bill, aReceipt(shop, saleBalance(bill.sale), days));
}

/** The bill while it is still owed: a third are paid in part, a few of them by a cheque that bounced. */
export function leftUnpaid(shop: Shop, bill: Bill): Bill {
  const way = shop.roll(60);
  if (way >= 20) return bill;
  const part = aReceipt(shop, Math.floor(saleBalance(bill.sale) / 3), shop.roll(20), way === 0 ? "cheque" : undefined);
  if (way > 0 || part.cheque?.status !== "cleared") return paid(bill, part);
  const { bankDate: _, ...unbanked } = part;
  return paid(bill, { ...unbanked, cheque: { ...part.cheque, status: "bounced" } });
}

/** How money moves some days from now. A cheque clears in a week; the rest is never ticked off against the bank. */
export function paidAfter(shop: Shop, days: number, mode = anyOf(shop, MODES)) {
  const date = shop.later(days);
  if (mode !== "cheque") return { date, mode };
  const cheque: Cheque = { no: digits(shop.roll(1_000_000), 6), bank: anyOf(shop, BANKS), date, status: "pending" };
  const on = shop.later(days + 7);
  if (on === shop.today) return { date, mode, cheque };
  return { date, mode, cheque: { ...cheque, status: "cleared" as const, on }, bankDate: on };
}

const aReceipt = (shop: Shop, amount: number, days: number, mode?: string): Payment => ({
  id: shop.id("pay"),
  group: shop.id("rcpt"),
  amount: roundPaise(amount),
  ...paidAfter(shop, days, mode),
});

function paid(bill: Bill, payment: Payment): Bill {
  if (!(payment.amount > 0)) return bill;
  const { party, invoice, sale } = bill;
  const after = withPayment(sale, payment);
  return { party, sale: after, invoice: paidInvoice(invoice, after) };
}
