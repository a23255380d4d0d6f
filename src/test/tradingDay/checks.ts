import { expect } from "vitest";
import { roundPaise } from "@/base/money";
import { itemsTotal } from "@/store/gst/gst";
import { pnl } from "@/store/sales/pnl";
import { noteCredit, partyDue, saleBalance } from "@/store/parties/dues";
import { partyLedger, supplierLedger } from "@/store/parties/ledger";
import { isPartySale, recordsOf } from "@/store/parties/matching";
import type { BusinessDocument } from "@/store/records/document";
import type { InvoiceItem, ReturnedItem } from "@/store/records/sales";
import { pieces, roundQty4 } from "@/store/sales/returns";
import { looseQty, stockIn } from "@/store/stock/inventory";
import { precisionOf, roundQty } from "@/store/stock/units";
import type { Day } from "./day";

const GODOWNS = ["", "shop", "yard"];
const sum = <T>(list: readonly T[], of: (each: T) => number) => list.reduce((total, each) => total + of(each), 0);
const rupees = <T>(list: readonly T[], of: (each: T) => number) => roundPaise(sum(list, of)) || 0;
const ids = (records: readonly { id: string }[]) => records.map((record) => record.id);

type Note = { total: number; items: ReturnedItem[] };

/** Each line of a note, and of its bill, rounds its value, its discount, two halves of GST and cess. */
const rounding = (lines: readonly unknown[], notes: readonly Note[]) =>
  0.03 * (lines.length + sum(notes, (note) => note.items.length));

function expectWithin(lines: readonly InvoiceItem[], total: number, notes: readonly Note[]) {
  expect(sum(notes, (note) => note.total)).toBeLessThanOrEqual(total + rounding(lines, notes));
  const back = notes.flatMap((note) => note.items);
  for (const { name } of back) {
    const count = (items: readonly InvoiceItem[]) => sum(items, (item) => (item.name === name ? pieces(item) : 0));
    expect(roundQty4(count(back)), name).toBeLessThanOrEqual(roundQty4(count(lines)));
  }
}

/** What holds after every step; `before` is the business as it was ahead of that step. */
export const CHECKS: Record<string, (day: Day, before: BusinessDocument, step: string) => void> = {
  "the ledger ends at the due"({ get, books }) {
    for (const party of get().contacts) expect((books.ledger(party).at(-1)?.balance ?? 0) || 0).toBe(books.due(party));
  },

  "the indexes equal a fresh count"({ get, books }) {
    const { contacts, sales, creditNotes, suppliers, purchaseBills, supplierPayments, debitNotes, products } = get();
    for (const party of contacts) {
      const own = recordsOf(party, sales, contacts);
      expect(books.due(party)).toBe(partyDue(party, own));
      expect(ids(books.salesOf(party))).toEqual(ids(own));
      expect(books.ledger(party)).toEqual(partyLedger(party, own, creditNotes));
    }
    for (const each of suppliers)
      expect(books.supplierLedger(each)).toEqual(supplierLedger(each, purchaseBills, supplierPayments, debitNotes));
    for (const godown of GODOWNS)
      expect(ids(books.goodsIn(godown))).toEqual(ids(products.filter((each) => stockIn(each, godown) !== 0)));
  },

  "the notes of a bill exceed it by no more than their rounding"({ get }) {
    const { sales, invoices, creditNotes, purchaseBills, debitNotes } = get();
    for (const { id, items, taxType } of invoices)
      expectWithin(
        items,
        itemsTotal(items, taxType),
        creditNotes.filter((note) => note.invoiceId === id),
      );
    for (const { id, items, total } of purchaseBills)
      expectWithin(
        items,
        total,
        debitNotes.filter((note) => note.billId === id),
      );
    for (const sale of sales) {
      const notes = creditNotes.filter((note) => note.saleId === sale.id);
      const lines = sale.lines!.map((line) => ({ ...line, rate: line.price, gstRate: 0 }));
      // Less than a rupee between an invoice and its sale is rounding too.
      expectWithin(
        lines,
        sale.amount + 0.99,
        notes.map((note) => ({ ...note, total: noteCredit(note) })),
      );
      expect(sale.returned ?? 0).toBe(rupees(notes, noteCredit));
      expect(sale.refunded ?? 0).toBe(rupees(notes, (note) => note.refund ?? 0));
    }
  },

  "an invoice shows as paid what the khata has received on it"({ get }) {
    for (const invoice of get().invoices) {
      const sale = get().sales.find(({ id }) => id === invoice.saleId);
      if (sale?.mode !== "credit") continue;
      const received = roundPaise(sale.amount - (sale.returned ?? 0) + (sale.refunded ?? 0) - saleBalance(sale));
      expect(invoice.paidAmount).toBe(Math.min(received || 0, sale.amount));
    }
  },

  "the stock is what the records moved"({ get }, before, step) {
    for (const [place, product] of get().products.entries()) {
      if (product.kind !== "product") continue;
      const out = (qty: number) => roundQty(-qty, precisionOf(product));
      const into = (qty: number) => roundQty(qty, precisionOf(product));
      const of = <T extends { productId?: string }>(lines: readonly T[]) =>
        lines.filter((line) => line.productId === product.id);
      const noted = (notes: readonly Note[]) =>
        sum(of(notes.flatMap((note) => note.items)), (item) => item.moved ?? pieces(item));
      const moved = ({ sales, creditNotes, purchaseBills, debitNotes }: BusinessDocument) =>
        sum(of(purchaseBills.flatMap((bill) => bill.items)), (item) => into(pieces(item))) +
        sum(of(sales.flatMap((sale) => sale.lines!)), (line) => out(line.qty)) +
        noted(creditNotes.filter((note) => note.restock && ids(sales).includes(note.saleId!))) -
        noted(debitNotes.filter((note) => ids(purchaseBills).includes(note.billId!)));

      if (step === "stock count") continue;
      expect(roundQty4(product.stock - before.products[place].stock), product.id).toBe(
        roundQty4(moved(get()) - moved(before)),
      );
    }
  },

  "profit counts the sales that exist, and their returns"({ get }) {
    const { sales, creditNotes } = get();
    const { revenue, gst } = pnl(get(), () => true);
    const returns = creditNotes.filter((note) => ids(sales).includes(note.saleId!));
    expect(revenue + gst).toBeCloseTo(sum(sales, (sale) => sale.amount) - sum(returns, noteCredit), 1);
  },

  "no goods count as pure profit once their cost is known"({ get }) {
    const known = new Set(get().products.flatMap(({ id, cost }) => (cost ? id : [])));
    const free = get().sales.flatMap(({ lines = [] }) =>
      lines.filter((line) => known.has(line.productId!) && !line.cost),
    );
    expect(free).toEqual([]);
  },

  "a merge leaves no bill without a party"({ get }, before, step) {
    if (step !== "merge") return;
    const ownerless = ({ sales, salesOrders, contacts }: BusinessDocument) =>
      ids([...sales, ...salesOrders].filter((bill) => !contacts.some((party) => isPartySale(party, bill))));
    expect(ownerless(before)).toEqual(expect.arrayContaining(ownerless(get())));
  },
};

/** Stock and dues, as making and deleting a record must leave them; `before` tells which parties there were. */
export function standing({ get, books }: Day, before: BusinessDocument) {
  const { products, contacts, sales, suppliers, salesOrders } = get();
  // A buyer who came meanwhile stays, and an old bill may fit him too.
  const parties = contacts.filter(({ id }) => ids(before.contacts).includes(id));
  return {
    stock: products.map((product) => [product.id, product.stock, ...GODOWNS.map((id) => stockIn(product, id))]),
    // Where more was sold than there was, goods that go out again are taken from any batch.
    batches: products
      .filter((_, place) => looseQty(before.products[place]) >= 0)
      .map(({ batches = [] }) => new Set(batches.filter(({ qty }) => qty > 0).map(({ no, qty }) => `${no} ${qty}`))),
    dues: parties.map((party) => partyDue(party, recordsOf(party, sales, parties))),
    owed: suppliers.map((supplier) => books.supplierLedger(supplier).at(-1)?.balance || 0),
    ordered: salesOrders.map(({ status, items }) => [status, ...items.map((line) => line.supplied ?? 0)]),
  };
}
