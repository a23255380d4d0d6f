import { byText } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { Contact, DebitNote, PurchaseBill, Supplier, SupplierPayment } from "../records/parties";
import type { Cheque, CreditNote, Sale } from "../records/sales";
import { collectedByHand, noteCredit } from "./dues";
import { isPartySale } from "./matching";

const KINDS = ["opening", "bill", "payment", "return", "bounce"] as const;

/** A line of an account. A debit raises what is owed, a credit lowers it. */
export interface LedgerRow {
  date: string;
  kind: (typeof KINDS)[number];
  /** The text shown. */
  ref: string;
  debit: number;
  credit: number;
  saleId?: string;
  /** Owed after this row. */
  balance: number;
}

type Entry = Pick<LedgerRow, "date" | "kind" | "ref"> & Partial<Pick<LedgerRow, "debit" | "credit" | "saleId">>;

/**
 * A party's account: its bills, payments and returns with the balance after each. Like every list of the books, `sales`
 * and `notes` have the newest first.
 */
export function partyLedger(party: Contact, sales: readonly Sale[], notes: readonly CreditNote[] = []): LedgerRow[] {
  const own = sales.filter((sale) => isPartySale(party, sale));
  const saleIds = idsOf(own);
  // A return follows its bill, to another party after a merge and out of the account when the bill is deleted.
  const returns = notes.filter((note) => (note.saleId ? saleIds.has(note.saleId) : isPartySale(party, note)));
  return withBalance([
    ...partyEntries(party, own.toReversed()),
    ...returns.toReversed().flatMap((note) => noteEntries(note, "Refund", note.saleId)),
  ]);
}

/** One month of a party's account without returns, order or balances: enough to add up what was billed and paid. */
export function entriesOfMonth(party: Contact, ownSales: readonly Sale[], month: string): Entry[] {
  const isInMonth = (date: string | undefined) => date?.startsWith(month);
  // Writing out the rows of all the older bills would take most of the time.
  const touched = ownSales.filter(
    (sale) =>
      isInMonth(sale.date) ||
      isInMonth(sale.collectedDate) ||
      sale.payments?.some(({ date, cheque }) => isInMonth(date) || isInMonth(cheque?.on)),
  );
  return partyEntries(party, touched).filter(({ date }) => isInMonth(date));
}

function partyEntries(party: Contact, ownSales: readonly Sale[]): Entry[] {
  return [
    ...openingEntry(party),
    ...(party.openingPayments ?? []).flatMap((payment) => paymentEntries(payment, " · opening")),
    ...ownSales.flatMap(saleEntries),
  ];
}

/** A supplier's account. The last balance is what the business still owes. */
export function supplierLedger(
  supplier: Supplier,
  bills: readonly PurchaseBill[],
  payments: readonly SupplierPayment[],
  notes: readonly DebitNote[] = [],
): LedgerRow[] {
  const own = <T extends { supplierId?: string }>(records: readonly T[]) =>
    records.filter((record) => record.supplierId === supplier.id).toReversed();
  return withBalance([
    ...openingEntry(supplier),
    ...own(bills).flatMap(purchaseEntries),
    ...own(payments).flatMap((payment) => paymentEntries(payment, noted(payment.note))),
    ...standingReturns(own(notes), bills).flatMap((note) => noteEntries(note, "Refund received")),
  ]);
}

/** The debit notes that count: one whose bill was deleted has left the khata and the stock together with it. */
export function standingReturns(notes: readonly DebitNote[], bills: readonly PurchaseBill[]): DebitNote[] {
  const billIds = idsOf(bills);
  return notes.filter((note) => !note.billId || billIds.has(note.billId));
}

const idsOf = (records: readonly { id: string }[]) => new Set(records.map((record) => record.id));
const capitals = (mode: string | undefined) => (mode || "cash").toUpperCase();
const noted = (note: string | undefined) => (note ? ` · ${note}` : "");
const lastSix = (id: string) => id.slice(-6);

function openingEntry(account: { openingBalance?: number; createdDate?: string }): Entry[] {
  if (!account.openingBalance) return [];
  const date = account.createdDate ?? "";
  return [{ date, kind: "opening", ref: "Opening balance", debit: account.openingBalance }];
}

interface AnyPayment {
  date: string;
  amount: number;
  mode: string;
  section?: string;
  cheque?: Cheque;
}

/** A payment, and the row that takes it back when its cheque bounced. */
function paymentEntries({ date, amount, mode, section, cheque }: AnyPayment, detail = ""): Entry[] {
  const tds = section ? ` u/s ${section}` : "";
  const chequeNo = cheque ? ` · Chq ${cheque.no}${cheque.status === "pending" ? " (not cleared)" : ""}` : "";
  const paid: Entry = { date, kind: "payment", ref: mode.toUpperCase() + detail + tds + chequeNo, credit: amount };
  if (cheque?.status !== "bounced") return [paid];
  return [paid, { date: cheque.on || date, kind: "bounce", ref: `Cheque ${cheque.no} bounced`, debit: amount }];
}

function saleEntries(sale: Sale): Entry[] {
  const { id: saleId, date, amount } = sale;
  const bill: Entry = { date, kind: "bill", ref: sale.note || `Sale ${lastSix(saleId)}`, debit: amount, saleId };
  const paid = (day: string, mode: string | undefined, credit: number): Entry[] =>
    credit > 0 ? [{ date: day, kind: "payment", ref: capitals(mode), credit }] : [];
  if (sale.mode !== "credit") return [bill, ...paid(date, sale.mode, amount)];

  return [
    bill,
    ...(sale.payments ?? []).flatMap((payment) => paymentEntries(payment, noted(payment.note))),
    ...paid(sale.collectedDate || date, sale.collectedMode, collectedByHand(sale)),
  ];
}

function purchaseEntries(bill: PurchaseBill): Entry[] {
  const { date, total, paidNow, paidMode } = bill;
  const billed: Entry = { date, kind: "bill", ref: `Bill ${bill.billNo || lastSix(bill.id)}`, debit: total };
  if (!paidNow) return [billed];
  const ref = paidMode ? `Paid with bill (${paidMode.toUpperCase()})` : "Paid with bill";
  return [billed, { date, kind: "payment", ref, credit: paidNow }];
}

function noteEntries(note: CreditNote | DebitNote, refunded: string, saleId?: string): Entry[] {
  const { date, no, refund = 0 } = note;
  const returned: Entry = { date, kind: "return", ref: `Return ${no}`, credit: noteCredit(note), saleId };
  if (!(refund > 0)) return [returned];
  return [returned, { date, kind: "return", ref: `${refunded} ${capitals(note.refundMode)} · ${no}`, debit: refund }];
}

/** Puts the rows in order and works out the balance after each. */
function withBalance(entries: Entry[]): LedgerRow[] {
  const rank = (entry: Entry) => KINDS.indexOf(entry.kind);
  const inOrder = entries.sort((a, b) => {
    if (a.kind === "opening" || b.kind === "opening") return rank(a) - rank(b);
    return byText(a.date, b.date) || rank(a) - rank(b);
  });

  let balance = 0;
  return inOrder.map(({ debit = 0, credit = 0, ...entry }) => {
    balance = roundPaise(balance + debit - credit);
    return { ...entry, debit, credit, balance };
  });
}
