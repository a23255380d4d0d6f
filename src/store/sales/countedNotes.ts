import { groupBy, pickByIds } from "@/base/lists";
import { round2 } from "@/base/money";
import { asTaxed, isOldDebt, lineTax, saleTax, taxIndex, type CountedNote, type TaxIndex } from "../gst/profit";
import { noteCredit } from "../parties/dues";
import type { BusinessDocument } from "../records/document";
import type { CreditNote, CreditNoteItem, Sale } from "../records/sales";
import { returnedParts, shareOfDiscount } from "./returns";
import { creditedLines } from "./soldBill";

type ReturnBooks = Pick<BusinessDocument, "creditNotes" | "sales" | "invoices"> &
  Partial<Pick<BusinessDocument, "jewellerySales" | "products" | "business">>;

/**
 * The returns of some dates that count in a profit figure, with the tax and the cost that each takes back. That of a
 * deleted sale has gone with it. One on an invoice that never was a sale, or on a bill of the former books, takes back
 * nothing.
 */
export function countedNotes(books: ReturnBooks, within: (date: string) => boolean = () => true): CountedNote[] {
  const { creditNotes, sales, jewellerySales = [] } = books;
  const wanted = creditNotes.filter(({ date }) => within(date));
  if (wanted.length === 0) return [];
  const returned = pickByIds(
    sales,
    wanted.flatMap(({ saleId }) => saleId || []),
  );
  const index = taxIndex(books);
  const notesOf = groupBy(creditNotes, ({ saleId }) => saleId);
  const counted = new Map<CreditNote, CountedNote>();
  for (const sale of returned.values()) {
    if (isOldDebt(sale)) continue;
    const notes = notesOf.get(sale.id)!.toReversed();
    const [taxes, costs] = [taxesBack(asTaxed(sale, index), notes, index), costsBack(sale, notes)];
    for (const [at, note] of notes.entries()) counted.set(note, { ...note, tax: taxes[at], cost: costs[at] });
  }
  const atJeweller = new Set(jewellerySales.map(({ invoiceId }) => invoiceId));
  return wanted.flatMap((note) => {
    if (!note.saleId) return !note.invoiceId || atJeweller.has(note.invoiceId) ? note : [];
    return counted.get(note) ?? [];
  });
}

/**
 * How much of the tax of a sale each of its returns takes back, the oldest first: that of their goods on the bill as it
 * stands now. With the last of the goods, or of the money, none of it is left.
 */
function taxesBack(sale: Sale, notes: readonly CreditNote[], invoices: TaxIndex): number[] {
  const tax = saleTax(sale, invoices);
  if (!tax) return notes.map(() => 0);
  const invoice = invoices.get(sale.invoiceId ?? "");
  const { items, taxType } = invoice ?? { items: creditedLines(sale, new Map()), taxType: "cgst-sgst" };
  const inLines = items.map((item) => lineTax(item, taxType));
  const whole = inLines.reduce((sum, each) => sum + each, 0);
  let [goods, money, before] = [0, 0, 0];
  return returnedParts(items, notes).map((parts, at) => {
    for (const { place, share } of parts)
      if (place !== undefined) goods += lineTax(partOf(items[place], share), taxType);
    money += noteCredit(notes[at]) || 0;
    const isAll = Math.abs(sale.amount - money) < 0.005;
    const after = round2(tax * (isAll ? 1 : whole > 0 ? goods / whole : money / sale.amount));
    const taken = after - before;
    before = after;
    return taken;
  });
}

/** A part of the goods of a line, priced as their return is: the tax of parts rounds otherwise than a part of the tax. */
const partOf = (line: CreditNoteItem, share: number): CreditNoteItem => ({
  ...line,
  qty: line.qty * share,
  discount: undefined,
  ...shareOfDiscount(line, share),
});

/** What the goods of each return cost, the oldest first. The paise by which parts round otherwise go with the last. */
function costsBack(sale: Sale, notes: readonly CreditNote[]): number[] {
  const costs = notes.map(({ cost }) => cost || 0);
  const left = costs.reduce((rest, cost) => rest - cost, sale.cost || 0);
  const rounded = notes.reduce((count, { items }) => count + (items?.length ?? 0), 1);
  return Math.abs(left) < rounded / 100 ? costs.with(-1, costs.at(-1)! + left) : costs;
}
