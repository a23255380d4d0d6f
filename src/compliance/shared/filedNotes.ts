import { groupBy, pickByIds } from "@/base/lists";
import { oncePer } from "@/base/remembered";
import { itemsTotal } from "@/store/gst/gst";
import { noteCredit } from "@/store/parties/dues";
import { billedTo } from "@/store/parties/owners";
import type { CreditNote, CreditNoteItem, Invoice, Sale } from "@/store/records/sales";
import { returnedParts, roundQty4, shareOfDiscount, type ReturnedPart } from "@/store/sales/returns";
import { creditedLines } from "@/store/sales/soldBill";
import { lineFactor } from "@/store/stock/units";
import { isFiled } from "./buyer";
import { counterBills, filedLines, partOf, taxedLines, type CounterBooks, type FiledLine } from "./filedLines";

/** A return on its bill as that stands now, and what its lines count for. */
export interface FiledNote extends CreditNote {
  lines: FiledLine[];
}

/** A period's returns, by what became of the sales behind them. */
export interface FiledNotes {
  /** Those whose invoice or sale still exists. */
  standing: FiledNote[];
  /** Those of them that the tax tables subtract. */
  filed: FiledNote[];
  /** Their sale was deleted, and no invoice is left of it. */
  orphaned: CreditNote[];
}

type Part = ReturnedPart<CreditNoteItem>;

interface NoteBooks extends CounterBooks {
  creditNotes: readonly CreditNote[];
  sales: readonly Sale[];
  allInvoices: readonly Invoice[];
}

/** The bill of some returns: its invoice where it has one, else its sale. */
interface NotedBill {
  invoice?: Invoice;
  sale?: Sale;
}

/** The invoices of deleted sales, by the ids that these had. */
const ofDeletedSales = oncePer(
  (invoices: readonly Invoice[]) =>
    new Map(invoices.flatMap((each) => (each.deletedSaleId ? [[each.deletedSaleId, each]] : []))),
);

/** The returns of some dates. Once all goods of a bill came back, they took off the tax tables what it had put there. */
export function filedNotes(books: NoteBooks, within: (date: string) => boolean): FiledNotes {
  const { creditNotes, invoices } = books;
  const sales = pickByIds(
    books.sales,
    creditNotes.flatMap(({ saleId, invoiceId = "" }) => (saleId && !invoices.has(invoiceId) ? saleId : [])),
  );
  const billOf = ({ saleId = "", invoiceId = "" }: CreditNote): NotedBill => {
    const sale = sales.get(saleId);
    const invoice = invoices.get(invoiceId) ?? invoices.get(sale?.invoiceId ?? "");
    return { sale, invoice: invoice ?? ofDeletedSales(books.allInvoices).get(saleId) };
  };
  const bills = groupBy(creditNotes, (note) => {
    const { invoice, sale } = billOf(note);
    return invoice ?? sale;
  });

  const [standing, taxed] = [new Map<CreditNote, FiledNote>(), new Set<CreditNote>()];
  for (const notes of bills.values()) {
    if (!notes.some(({ date }) => within(date))) continue;
    const { isTaxed, ...goods } = returnTerms(billOf(notes[0]), books);
    for (const [at, parts] of returnedParts(goods.terms, notes).entries()) {
      const note = notes[at];
      const bill = billOf(note);
      if ((note.saleId || note.invoiceId) && !bill.invoice && !bill.sale) continue;
      standing.set(note, noteOnBill(note, bill, goods, parts));
      if (isTaxed) taxed.add(note);
    }
  }
  const wanted = creditNotes.filter(({ date }) => within(date));
  return {
    standing: wanted.flatMap((note) => standing.get(note) ?? []),
    filed: wanted.flatMap((note) => (taxed.has(note) && standing.get(note)) || []),
    orphaned: wanted.filter((note) => !standing.has(note)),
  };
}

/** The lines of a bill, place by place. */
interface ReturnTerms {
  /** At what terms goods of the line come back. */
  terms: readonly CreditNoteItem[];
  /** What the whole line counts for. */
  lines: readonly FiledLine[];
}

const invoicedGoods = (invoice?: Invoice): ReturnTerms =>
  invoice ? { terms: invoice.items, lines: filedLines(invoice) } : { terms: [], lines: [] };

function returnTerms({ invoice, sale }: NotedBill, books: NoteBooks): ReturnTerms & { isTaxed: boolean } {
  if (invoice || !sale) return { ...invoicedGoods(invoice), isTaxed: !invoice || isFiled(invoice) };
  const counter = counterBills([sale], books);
  const lines = counter.flatMap((bill) => bill.lines);
  // An item may have got its rate and its code only after the sale.
  const terms = creditedLines(sale, books.products).map((item, place) => {
    const { rt, item: filed } = lines[place] ?? { rt: item.soldGst, item };
    return { ...item, hsn: filed.hsn, ...(!item.gstRate && { soldGst: rt }) };
  });
  return { terms, lines, isTaxed: taxedLines(counter, books.business).length > 0 };
}

/**
 * A return on its bill as that stands now. Where an invoice came or went since, it has the party, the kind of tax, the
 * prices and the rates of that; the counter knows no IGST. Of a note that a registered buyer holds, only the HSN codes
 * change.
 */
export function noteOnBill(
  note: CreditNote,
  bill: NotedBill,
  { terms, lines }: ReturnTerms = invoicedGoods(bill.invoice),
  parts: readonly Part[] = returnedParts(terms, [note])[0],
): FiledNote {
  const isHeld = Boolean(note.custGstin);
  const back = isHeld ? note.items.flatMap((item) => parts.find((part) => part.item === item) ?? []) : parts;
  const items = back.map((part) => {
    const line = terms[part.place ?? -1];
    return isHeld || !line ? { ...part.item, hsn: line?.hsn ?? part.item.hsn } : atTermsOf(line, part);
  });
  const followed = { ...note, ...(!isHeld && partyOn(bill, note)), items };
  const total = itemsTotal(items, followed.taxType);
  // Less than a rupee is rounding, which the note itself has made up for.
  const isRepriced = !isHeld && Math.abs(total - note.total) >= 1;

  const onPaper = filedLines(followed);
  const counted = back.map(({ place = -1, share }, at) => {
    const line = lines[place];
    // A registered buyer's papers are filed one by one. Of all else, parts that round by themselves would leave paise.
    const amounts = followed.custGstin || !line ? onPaper[at] : partOf(line, share);
    return { ...amounts, item: items[at], billed: line?.item };
  });
  return { ...followed, ...(isRepriced && { total, credited: noteCredit(note) }), lines: counted };
}

/** Whom a return names, and how its tax is split, where it was not made on the invoice that its sale has now. */
function partyOn({ invoice, sale }: NotedBill, { invoiceId }: CreditNote): Partial<CreditNote> {
  if (!invoice) {
    if (!sale) return {};
    const { custId, customer, custPhone } = sale;
    return { custId, customer, custPhone, taxType: "cgst-sgst" };
  }
  if (invoice.id === invoiceId) return {};
  const { id, billGstin, taxType } = invoice;
  return { ...billedTo(invoice), invoiceId: id, taxType, ...(billGstin && { custGstin: billGstin }) };
}

/** Returned goods at the price, the GST and the discount of their line, in the packing in which they came back. */
function atTermsOf(line: CreditNoteItem, { item, qty, share }: Part): CreditNoteItem {
  const { discount: _discount, cessRate: _cess, soldGst: _gst, ...goods } = item;
  const { hsn = item.hsn, rate, gstRate, cessRate, soldGst } = line;
  const [pack, soldPack] = [lineFactor(item), lineFactor(line)];
  return {
    ...goods,
    hsn,
    qty: roundQty4(qty / pack),
    rate: pack === soldPack ? rate : (rate / soldPack) * pack,
    gstRate,
    ...(cessRate && { cessRate }),
    ...(soldGst && { soldGst }),
    ...shareOfDiscount(line, share),
  };
}
