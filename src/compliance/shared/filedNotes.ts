import type { InvoiceIndex } from "@/store/gst/profit";
import type { Business } from "@/store/records/business";
import type { CreditNote, CreditNoteItem, Invoice, Sale } from "@/store/records/sales";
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
    const invoice = invoiceOf(note) ?? invoiceOf(sale);
    if (!note.saleId || invoice) {
      const billed = invoice && !invoiceOf(note) ? onInvoice(note, invoice) : note;
      result.standing.push(billed);
      if (!invoice || isFiled(invoice)) result.filed.push(billed);
    } else if (sale) {
      const sold = counterLines([sale], invoices, products, business);
      const matched = { ...note, items: note.items.map((item) => asSold(item, sold)) };
      result.standing.push(matched);
      // The counter knows no IGST. A note that a registered buyer holds is filed as it was written.
      if (sold.length > 0) result.filed.push(note.custGstin ? matched : { ...matched, taxType: "cgst-sgst" });
    } else result.orphaned.push(note);
  }
  return result;
}

/**
 * A return of a sale that got its invoice only later: it takes off what that invoice files, for its buyer and in its
 * kind of tax. A note that a registered buyer holds stays as it was written.
 */
export function onInvoice(note: CreditNote, { id, billGstin, taxType }: Invoice): CreditNote {
  return note.custGstin ? note : { ...note, invoiceId: id, taxType, ...(billGstin && { custGstin: billGstin }) };
}

/** A counter sale is filed with the rate and the code that its item got later; its return has to follow. */
function asSold(item: CreditNoteItem, sold: readonly FiledLine[]): CreditNoteItem {
  const goods = ({ productId, name }: CreditNoteItem) => goodsKey({ productId, name });
  const same = sold.filter((line) => goods(line.item) === goods(item));
  const line = same.find((each) => each === sold[item.billLine ?? -1]) ?? same.at(0);
  if (!line) return item;
  return { ...item, hsn: line.item.hsn, ...(!item.gstRate && { soldGst: line.rt }) };
}
