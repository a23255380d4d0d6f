import { lineTotals } from "@/store/gst/gst";
import type { InvoiceIndex } from "@/store/gst/profit";
import type { Business } from "@/store/records/business";
import type { CreditNote, CreditNoteItem, Invoice, ReturnedItem, Sale, TaxType } from "@/store/records/sales";
import { goodsKey } from "@/store/sales/returns";
import { isFiled } from "./buyer";
import { counterLines, type FiledLine, type ProductIndex } from "./filedLines";

/** A period's returns, by what became of the sales behind them. */
export interface FiledNotes {
  /** Those whose invoice or sale still exists. */
  standing: CreditNote[];
  /** Those of them that the tax tables subtract. */
  filed: CreditNote[];
  /** Their sale was deleted, and no invoice is left of it. */
  orphaned: CreditNote[];
}

/** A return takes off the tax tables only what its sale put there, under the same rate and HSN code. */
export function filedNotes(
  notes: readonly CreditNote[],
  allSales: readonly Sale[],
  invoices: InvoiceIndex,
  products: ProductIndex,
  business: Pick<Business, "gstStatus">,
): FiledNotes {
  const invoiceOf = (record?: CreditNote | Sale) => invoices.get(record?.invoiceId ?? "");
  const wanted = new Set(notes.map((note) => note.saleId));
  const sales = new Map(allSales.filter(({ id }) => wanted.has(id)).map((sale) => [sale.id, sale]));
  const result: FiledNotes = { standing: [], filed: [], orphaned: [] };

  for (const note of notes) {
    const sale = sales.get(note.saleId ?? "");
    const own = invoiceOf(note);
    const invoice = own ?? invoiceOf(sale);
    const followed = sale && !own ? followingSale(note, sale, invoice) : note;
    if (!note.saleId || invoice) {
      result.standing.push(followed);
      if (!invoice || isFiled(invoice)) result.filed.push(followed);
    } else if (sale) {
      const sold = counterLines([sale], invoices, products, business);
      const matched = { ...followed, items: note.items.map((item) => asSold(item, sold)) };
      result.standing.push(matched);
      if (sold.length > 0) result.filed.push(matched);
    } else result.orphaned.push(note);
  }
  return result;
}

/**
 * A return whose invoice came later or is deleted: it has the party and the kind of tax of its sale, as that stands now.
 * The counter knows no IGST. Of a note that a registered buyer holds, only the HSN codes change.
 */
export function followingSale(note: CreditNote, sale: Sale, invoice?: Invoice): CreditNote {
  const { customer, custPhone } = sale;
  if (!invoice) return note.custGstin ? note : { ...note, customer, custPhone, taxType: "cgst-sgst" };
  // The items may have got their codes and rates only for this invoice.
  const coded = note.items.map((item) => ({ ...item, hsn: billedLine(item, invoice)?.hsn ?? item.hsn }));
  if (note.custGstin) return { ...note, items: coded };
  const { id, billTo, billPhone, billGstin, taxType } = invoice;
  const items = coded.map((item) => atRate(item, billedLine(item, invoice)?.gstRate, note.taxType));
  const billed = { invoiceId: id, customer: billTo, custPhone: billPhone, taxType, items };
  return { ...note, ...billed, ...(billGstin && { custGstin: billGstin }) };
}

/** Returned goods under the GST rate of their new invoice: what was paid back for them holds that tax. */
function atRate(item: CreditNoteItem, gstRate: number | undefined, taxType: TaxType): CreditNoteItem {
  if (gstRate === undefined || gstRate === (item.gstRate || item.soldGst || 0)) return item;
  const { discount: _discount, cessRate: _cess, ...goods } = item;
  return { ...goods, rate: lineTotals(item, taxType).total / item.qty, gstRate: 0, soldGst: gstRate };
}

/** The line of an invoice on which returned goods stand. */
export function billedLine(returned: ReturnedItem, { items }: Invoice) {
  const goods = ({ productId, name }: ReturnedItem) => goodsKey({ productId, name });
  const same = items.filter((item) => goods(item) === goods(returned));
  return same.find((item) => item === items[returned.billLine ?? -1]) ?? same.at(0);
}

/** A counter sale is filed with the rate and the code that its item got later; its return has to follow. */
function asSold(item: CreditNoteItem, sold: readonly FiledLine[]): CreditNoteItem {
  const goods = ({ productId, name }: CreditNoteItem) => goodsKey({ productId, name });
  const same = sold.filter((line) => goods(line.item) === goods(item));
  const line = same.find((each) => each === sold[item.billLine ?? -1]) ?? same.at(0);
  if (!line) return item;
  return { ...item, hsn: line.item.hsn, ...(!item.gstRate && { soldGst: line.rt }) };
}
