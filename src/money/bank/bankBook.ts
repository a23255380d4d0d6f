import { byText } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { buyerKeys, type Named, partyFinder } from "@/store/parties/matching";
import type { Contact, Supplier, SupplierPayment } from "@/store/records/parties";
import type { Cheque, Payment, Sale } from "@/store/records/sales";

/** One movement of money through the bank. A receipt is one entry, however many bills it paid. */
export interface BankBookEntry {
  /** The receipt group, or the payment's id when it has none. */
  key: string;
  date: string;
  /** Received is positive, paid out negative. */
  amount: number;
  /** As the bill calls it. */
  party: string;
  /** Tells whose money it is, a customer by its present name. */
  buyer?: Named;
  mode: string;
  cheque?: Cheque;
  /** The day on which the bank showed it. */
  bankDate?: string;
}

interface PaidRecords {
  contacts?: readonly Contact[];
  sales?: readonly Sale[];
  supplierPayments?: readonly SupplierPayment[];
  suppliers?: readonly Supplier[];
}

/** All that parties paid and suppliers got other than in cash or as TDS, newest first. */
export function bankBook({ contacts = [], sales = [], supplierPayments = [], suppliers = [] }: PaidRecords) {
  const entries = new Map<string, BankBookEntry>();
  function add({ id, group, date, amount, mode, cheque, bankDate }: Payment, party: string, buyer?: Named) {
    if (mode === "cash" || mode === "tds") return;
    const key = group || id;
    const entry = entries.get(key);
    if (entry) {
      entry.amount = roundPaise(entry.amount + amount);
      entry.bankDate ||= bankDate;
    } else entries.set(key, { key, date, amount: roundPaise(amount), party, buyer, mode, cheque, bankDate });
  }

  const partyOf = partyFinder(contacts);
  const named = ({ id, name }: Contact): Named => ({ custId: id, customer: name });
  for (const party of contacts) party.openingPayments?.forEach((payment) => add(payment, party.name, named(party)));
  for (const sale of sales) {
    if (!sale.payments?.length) continue;
    const party = partyOf(sale);
    sale.payments.forEach((payment) => add(payment, sale.customer || "Customer", party ? named(party) : sale));
  }
  const names = new Map(suppliers.map(({ id, name }) => [id, name]));
  for (const { supplierId, ...payment } of supplierPayments)
    add({ ...payment, group: undefined, amount: -payment.amount }, names.get(supplierId) || "Supplier", {
      custId: supplierId,
    });
  return [...entries.values()].sort((a, b) => byText(b.date, a.date));
}

/** Whether the bank has yet to show this money. A bounced cheque it never will. */
export const isUnbanked = ({ bankDate, cheque }: BankBookEntry) => !bankDate && cheque?.status !== "bounced";

/** Tells two parties apart, also of one name. */
export const whoseMoney = ({ buyer, party }: BankBookEntry) => buyerKeys(buyer ?? { customer: party }).at(0);

/** An amount with its direction: "+₹500" came in, "−₹500" went out. */
export const signedInr = (amount: number) => (amount < 0 ? "−" : "+") + inr(Math.abs(amount));
