import { round2, roundPaise } from "@/base/money";
import { invoiceTotals } from "../gst/gst";
import { noteCredit, saleBalance } from "../parties/dues";
import { productsOf } from "../stock/inventory";
import { countsToday } from "../stock/units";
import type { BusinessDocument } from "../records/document";
import type { CreditNote, CreditNoteItem, Invoice, InvoiceItem, MovedItem, Sale, SaleLine } from "../records/sales";
import type { Product } from "../records/stock";
import { goodsKey, pieces, type ReturnableBill } from "./returns";

/** The bill that a customer returns goods of: its invoice where it has one, and its sale. */
export interface SoldBill extends ReturnableBill {
  invoice?: Invoice;
  sale?: Sale;
  /** The invoice's sale was deleted. That put its goods back, so a return cannot restock them. */
  deletedSaleId?: string;
  notes: CreditNote[];
}

/** Finds a bill by its invoice or its sale; both lead to the same goods and the same earlier returns. */
export function soldBill(
  { invoices, sales, creditNotes, products }: Pick<BusinessDocument, "invoices" | "sales" | "creditNotes" | "products">,
  { invoiceId, saleId }: { invoiceId?: string; saleId?: string },
): SoldBill | undefined {
  const byId = <T extends { id: string }>(records: readonly T[], id: string | undefined) =>
    id ? records.find((record) => record.id === id) : undefined;
  const asked = byId(invoices, invoiceId);
  const sale = byId(sales, saleId || asked?.saleId);
  const invoice = asked ?? byId(invoices, sale?.invoiceId);
  if (!invoice && !sale) return undefined;

  const deletedSaleId = sale ? undefined : (invoice?.deletedSaleId ?? invoice?.saleId);
  const ownId = sale?.id ?? deletedSaleId;
  const billed = invoice ? invoice.items : creditedLines(sale!, productsOf(products, linesOf(sale!)));
  const lines = sale?.lines ? asMoved(billed, sale.lines) : billed;
  const notes = creditNotes.filter(
    (note) => (invoice && note.invoiceId === invoice.id) || (ownId && note.saleId === ownId),
  );
  return {
    invoice,
    sale,
    deletedSaleId,
    lines,
    notes,
    products: productsOf(products, lines),
    taxType: invoice?.taxType ?? "cgst-sgst",
    balance: sale ? saleBalance(sale) : unpaidOn(invoice!, notes),
    inPieces: !asked,
    creditOf: (total, isLast) => (sale ? creditOn(sale, invoice, total, isLast) : total),
  };
}

/** The lines of a bill with what those of its sale moved. An invoice made later names no batch, so the sale tells that too. */
const asMoved = (lines: readonly InvoiceItem[], sold: readonly SaleLine[]): readonly MovedItem[] =>
  lines.map((line, place) => {
    const { productId, moved, taken = [] } = sold[place] ?? {};
    const isBatched = !line.batch && taken.length > 0;
    if (productId !== line.productId || !(isBatched || moved !== undefined)) return line;
    return { ...line, ...(moved !== undefined && { moved }), ...(isBatched && { batch: taken[0].no }) };
  });

/** What was never paid on a credit bill whose sale is gone. None of it can be paid back. */
function unpaidOn(invoice: Invoice, notes: readonly CreditNote[]): number {
  if (invoice.paidAmount === undefined) return 0;
  const offBefore = notes.reduce((sum, note) => sum + noteCredit(note) - (note.refund ?? 0), 0);
  return Math.max(0, roundPaise(invoiceTotals(invoice).grandTotal - invoice.paidAmount - offBefore));
}

/** An invoice made from a counter sale may come to more than the sale. Only the sale was owed, so no more goes back. */
function creditOn(sale: Sale, invoice: Invoice | undefined, total: number, isLast: boolean): number {
  const open = Math.max(0, roundPaise(sale.amount - (sale.returned || 0)));
  // The paise that rounded the bill off go back with the last of its goods.
  if (isLast && Math.abs(open - total) < 1) return open;
  const above = Math.max(total - open, invoice ? invoiceTotals(invoice).grandTotal - sale.amount : 0);
  return roundPaise(above) >= 1 ? Math.min(total, open) : total;
}

function linesOf({ lines, productId, qty = 1, amount, cost }: Sale): SaleLine[] {
  if (lines?.length) return lines;
  return productId ? [{ productId, name: "", qty, price: amount / (qty || 1), cost: cost / (qty || 1) }] : [];
}

/**
 * The lines of a sale that has no invoice, as a return credits them. Where its invoice was deleted, they are as that
 * billed them. Else they have the price paid, with the GST inside it as `soldGst`.
 */
export function creditedLines(sale: Sale, products: ReadonlyMap<string | undefined, Product>): CreditNoteItem[] {
  const { amount, tax = 0 } = sale;
  const lines = linesOf(sale);
  // A discount on the whole bill is spread over the lines. So is the tax of an invoice of which nothing was kept.
  const value = lines.reduce((sum, line) => sum + line.qty * line.price, 0);
  const isSpread = value > 0 && Math.abs(amount - value) > 0.0051 && (amount < value || sale.invoiceId);
  const averageGst = sale.invoiceId && !lines.some((line) => line.gst) ? round2((tax / (amount - tax)) * 100) : 0;
  return lines.map((line) => {
    const product = products.get(line.productId);
    const soldGst = tax > 0 ? line.gst || averageGst : 0;
    const paid = { rate: isSpread ? (line.price * amount) / value : line.price, gstRate: 0 };
    return {
      name: line.name || product?.name || "Item",
      hsn: product?.hsn || line.hsn || "",
      qty: line.qty,
      ...(line.billed ? { rate: line.price, ...line.billed } : { ...paid, ...(soldGst > 0 && { soldGst }) }),
      ...(line.productId && { productId: line.productId }),
      ...(line.formerUnits && { formerUnits: line.formerUnits }),
      ...(line.free && { free: true }),
      ...(line.taken?.length && { batch: line.taken[0].no }),
    };
  });
}

/** What the returned goods cost: as they were sold, else as the item costs now. */
export function returnCost(
  items: readonly InvoiceItem[],
  sale: Sale | undefined,
  products: readonly Pick<Product, "id" | "cost" | "recounts">[],
): number {
  const lines = sale ? linesOf(sale) : [];
  return roundPaise(
    items.reduce((sum, item) => {
      const sold = lines.find((line) => goodsKey({ ...line, free: false }) === goodsKey({ ...item, free: false }));
      const product = products.find(({ id }) => id === item.productId);
      const cost = sold?.cost ?? (product?.cost ?? 0) * countsToday(product, item);
      return sum + cost * pieces(item);
    }, 0),
  );
}
