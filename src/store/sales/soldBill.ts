import { round2, roundPaise } from "@/base/money";
import { productsOf } from "../stock/inventory";
import { lineFactor } from "../stock/units";
import type { BusinessDocument } from "../records/document";
import type { CreditNote, CreditNoteItem, Invoice, InvoiceItem, Sale, SaleLine } from "../records/sales";
import type { Product } from "../records/stock";
import { clampReturn, goodsKey, pieces, piecesLeft, roundQty4, shareOfDiscount } from "./returns";

/** The bill that goods are returned of: its invoice where it has one, its sale, its lines and its earlier returns. */
export interface SoldBill {
  invoice?: Invoice;
  sale?: Sale;
  lines: InvoiceItem[];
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

  const notes = creditNotes.filter(
    (note) => (invoice && note.invoiceId === invoice.id) || (sale && note.saleId === sale.id),
  );
  return { invoice, sale, notes, lines: invoice ? invoice.items : counterLines(sale!, products) };
}

/** The lines of a counter sale as they can be returned: at the price paid, tax included. */
function counterLines(sale: Sale, products: readonly Product[]): CreditNoteItem[] {
  const { productId, qty = 1, amount, tax = 0 } = sale;
  const old = productId ? [{ productId, name: "", qty, price: amount / (qty || 1) }] : [];
  const lines: SaleLine[] = sale.lines?.length ? sale.lines : old;
  // The sale of an invoice holds prices before discount and tax. Without that invoice, what was paid is spread over them.
  const value = lines.reduce((sum, line) => sum + line.qty * line.price, 0);
  const scale = sale.invoiceId && value > 0 ? amount / value : 1;
  const averageGst = sale.invoiceId && !lines.some((line) => line.gst) ? round2((tax / (amount - tax)) * 100) : 0;
  const known = productsOf(products, lines);
  return lines.map((line) => {
    const product = known.get(line.productId);
    const soldGst = tax > 0 ? line.gst || averageGst : 0;
    return {
      name: line.name || product?.name || "Item",
      hsn: product?.hsn ?? "",
      qty: line.qty,
      rate: line.price * scale,
      gstRate: 0,
      ...(soldGst > 0 && { soldGst }),
      ...(line.productId && { productId: line.productId }),
      ...(line.free && { free: true }),
      ...(line.taken?.length && { batch: line.taken[0].no }),
    };
  });
}

/**
 * The lines of a credit note, cut to what can still be returned. Goods of an invoiced bill that are returned through
 * its sale take the invoice's price, GST and discount; goods sold at the counter keep the price paid, with the GST that
 * was inside it.
 */
export function returnLines(bill: SoldBill, wanted: readonly InvoiceItem[], throughSale: boolean): CreditNoteItem[] {
  if (bill.invoice) {
    return throughSale ? invoicedLines(bill, wanted) : clampReturn(bill.lines, bill.notes, wanted);
  }
  return clampReturn(bill.lines, bill.notes, wanted).map((line) => {
    const same = bill.lines.filter((sold) => goodsKey(sold) === goodsKey(line));
    const sold: CreditNoteItem | undefined = same.find((other) => other.rate === line.rate) ?? same[0];
    const rate = bill.sale?.invoiceId && sold && line.rate > 0 ? sold.rate : line.rate;
    return { ...line, rate, hsn: line.hsn || sold?.hsn, ...(sold?.soldGst && { soldGst: sold.soldGst }) };
  });
}

function invoicedLines({ lines: sold, notes }: SoldBill, wanted: readonly InvoiceItem[]): CreditNoteItem[] {
  const left = piecesLeft(sold, notes);
  const unitPrice = (line: InvoiceItem) => line.rate / lineFactor(line);
  return wanted.flatMap((line) => {
    const goods = [...sold.keys()].filter(
      (index) => goodsKey({ ...sold[index], free: false }) === goodsKey({ ...line, free: false }),
    );
    const samePrice = goods.filter((index) => unitPrice(sold[index]) === unitPrice(line));
    const places = samePrice.length > 0 ? samePrice : goods.filter((index) => !sold[index].free);

    let open = pieces(line);
    return places.flatMap((index) => {
      const from = sold[index];
      const qty = roundQty4(Math.min(open, left[index]));
      if (!(qty > 0)) return [];
      open -= qty;
      left[index] -= qty;
      const { packSize: _pack, discount: _discount, discPct: _pct, unit: _unit, ...rest } = line;
      return [
        {
          ...rest,
          hsn: from.hsn,
          qty,
          rate: unitPrice(from),
          gstRate: from.gstRate,
          ...(from.cessRate && { cessRate: from.cessRate }),
          ...(from.free && { free: true }),
          ...shareOfDiscount(from, qty / pieces(from)),
        },
      ];
    });
  });
}

/** What the returned goods cost: as they were sold, else as the item costs now. */
export function returnCost(
  items: readonly InvoiceItem[],
  sale: Sale | undefined,
  products: readonly Product[],
): number {
  return roundPaise(
    items.reduce((sum, item) => {
      const sold = sale?.lines?.find(
        (line) => goodsKey({ ...line, free: false }) === goodsKey({ ...item, free: false }),
      );
      const cost = sold?.cost ?? products.find((product) => product.id === item.productId)?.cost ?? 0;
      return sum + cost * pieces(item);
    }, 0),
  );
}
