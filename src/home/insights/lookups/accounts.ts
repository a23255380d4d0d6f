/*
 * Gives the assistant the account of a party that buys or of a supplier. Each lookup first finds
 * its record by name and answers with `notFound` unless exactly one is meant. A party's dues,
 * ageing, open bills and khata all start from the same list of its sales, so they agree with each
 * other; a supplier's debt is the balance in the last row of its ledger. Amounts are rounded only
 * when the answer is built.
 */
import { addDays } from "@/base/dates";
import { sumOf } from "@/base/lists";
import { createBooks } from "@/store/books/createBooks";
import { saleProfit, taxIndex } from "@/store/gst/profit";
import { ageing, collectionOf } from "@/store/parties/collections";
import { openingDue, partyDue, saleBalance } from "@/store/parties/dues";
import { goneDebtors } from "@/store/parties/goneDebtors";
import { type LedgerRow, partyLedger } from "@/store/parties/ledger";
import { recordsOf } from "@/store/parties/matching";
import type { BusinessDocument } from "@/store/records/document";
import { oldestFirst, whole } from "../figures";
import { findByName } from "../findByName";
import { noPhones, safeNote } from "../noPhones";
import { ageingDays } from "../trade";
import { notFound } from "./notFound";

/** One party's khata: what it owes and since when, its terms, its open bills and its last entries. */
export function partyAccount(state: BusinessDocument, name: string, today: string) {
  // Gone debtors join the contacts so that a party without a contact can still be found while it
  // owes.
  const { hit: party, similar } = findByName([...state.contacts, ...goneDebtors(state)], name);
  if (!party) return notFound("party", name, similar);
  const sales = recordsOf(party, state.sales, state.contacts);
  const invoices = taxIndex(state);
  // For 2026-07-17 this is 2026-01-18. There is no upper end: a bill dated after today counts as
  // recent too.
  const from = addDays(today, -180);
  const recent = sales.filter(({ date }) => date >= from);
  const { overdue, lateDays, nextDue } = collectionOf(party, sales, today);

  // Empty or zero terms become undefined, so their keys vanish once the answer is JSON.
  return {
    found: true,
    party: party.name,
    udharDue: whole(partyDue(party, sales)),
    overdue: whole(overdue),
    daysLate: lateDays,
    nextDue,
    ageingDays: ageingDays(ageing(sales, today, openingDue(party), party.createdDate)),
    creditLimit: party.creditLimit || undefined,
    creditDays: party.creditDays || undefined,
    extraDiscountPct: party.extraDiscount || undefined,
    beat: party.beat || undefined,
    rateTier: party.priceTier || "retail",
    lastReminder: party.remindedAt || undefined,
    last6Months: {
      bills: recent.length,
      sales: whole(sumOf(recent, (sale) => sale.amount)),
      profit: whole(sumOf(recent, (sale) => saleProfit(sale, invoices))),
    },
    openBills: oldestFirst(sales.filter(saleBalance))
      .slice(0, 12)
      .map((sale) => ({
        date: sale.date,
        ref: (sale.invoiceId && invoices.get(sale.invoiceId)?.no) || safeNote(sale.note),
        amount: whole(sale.amount),
        balance: whole(saleBalance(sale)),
      })),
    khataLast25: lastRows(partyLedger(party, sales, state.creditNotes)),
  };
}

/** What is owed to one supplier, and the last entries of its account. */
export function supplierAccount(state: BusinessDocument, name: string) {
  const { hit: supplier, similar } = findByName(state.suppliers, name);
  if (!supplier) return notFound("supplier", name, similar);
  const rows = createBooks(() => state).supplierLedger(supplier);
  return {
    found: true,
    supplier: supplier.name,
    weOwe: whole(rows.at(-1)?.balance ?? 0),
    ledgerLast25: lastRows(rows),
  };
}

/**
 * Expects rows from oldest to newest. The balance is a running one, so the first row kept already
 * includes the entries cut off before it.
 */
const lastRows = (rows: readonly LedgerRow[]) =>
  rows.slice(-25).map(({ date, kind, ref, debit, credit, balance }) => ({
    date,
    kind,
    ref: noPhones(ref),
    debit: whole(debit),
    credit: whole(credit),
    balance: whole(balance),
  }));
