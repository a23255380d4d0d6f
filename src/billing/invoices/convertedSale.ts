import { round2 } from "@/base/money";
import { invoiceTotals, itemsTotal, type PricedDocument } from "@/store/gst/gst";
import type { InvoiceIndex } from "@/store/gst/profit";
import type { InvoiceItem, Sale, TaxType } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";

const OFFERED = 20;

/** The newest sales that have no invoice, also because theirs was deleted: it may have had a wrong name on it. */
export function salesToConvert(sales: readonly Sale[], invoices: InvoiceIndex): Sale[] {
  const found: Sale[] = [];
  for (const sale of sales) {
    if (!sale.invoiceId || !invoices.has(sale.invoiceId)) found.push(sale);
    if (found.length === OFFERED) break;
  }
  return found;
}

/** The lines of an invoice for goods that were sold at the counter. Without GST they keep their full price. */
export function linesOfSale(
  sale: Sale,
  byId: ReadonlyMap<string | undefined, Product>,
  showsGst: boolean,
  taxType?: TaxType,
): InvoiceItem[] {
  if (!sale.lines?.length) {
    const { productId, amount } = sale;
    const qty = sale.qty || 1;
    const product = byId.get(productId);
    return [
      {
        name: product?.name ?? "Sale item",
        hsn: product?.hsn ?? "",
        qty,
        rate: rateOf(amount / qty, qty),
        gstRate: showsGst ? (product?.gstRate ?? 18) : 0,
        ...(productId && { productId }),
      },
    ];
  }
  const lines = sale.lines.map(({ productId, name, qty, price, gst, free, billed }) => {
    const { gstRate, cessRate, ...terms } = billed ?? {};
    const product = byId.get(productId);
    const isInside = showsGst && gst !== undefined && gst > 0;
    return {
      name,
      hsn: product?.hsn ?? "",
      qty,
      // Counter prices hold the tax that they were sold with.
      rate: isInside ? rateOf((price * 100) / (100 + gst), qty) : price,
      gstRate: showsGst ? (gstRate ?? gst ?? product?.gstRate ?? 18) : 0,
      ...(showsGst && cessRate && { cessRate }),
      ...(productId && { productId }),
      ...(free && { free }),
      ...terms,
    };
  });
  return toThePaisa(lines, sale, taxType);
}

/**
 * The lines so that they come to what was paid, with a few paise more or less on one of them: GST is rounded anew on
 * each. Where whole rupees were paid, the bill is rounded off instead.
 */
function toThePaisa(lines: InvoiceItem[], { amount, billed }: Sale, taxType?: TaxType): InvoiceItem[] {
  const paid = round2(amount - invoiceTotals(billed).charges);
  const off = Math.abs(itemsTotal(lines, taxType) - paid);
  if (off === 0 || off > 0.1 || Number.isInteger(amount)) return lines;
  for (const more of [0.01, -0.01, 0.02, -0.02, 0.03, -0.03])
    for (const [place, line] of lines.entries()) {
      if (!(line.rate > 0)) continue;
      const changed = lines.with(place, { ...line, rate: rateOf(line.rate + more / line.qty, line.qty) });
      if (itemsTotal(changed, taxType) === paid) return changed;
    }
  return lines;
}

/** The price of one piece: to the paisa, or finer where the paisa lost on each piece would show in the line. */
function rateOf(exact: number, qty: number): number {
  const finer = [3, 4, 5, 6].map((decimals) => Number(exact.toFixed(decimals)));
  return [round2(exact), ...finer].find((rate) => round2(rate * qty) === round2(exact * qty)) ?? exact;
}

/** The bill with its paise rounded off, where that makes it come to the whole rupees paid at the counter. */
export function roundedToSale<Bill extends PricedDocument>(bill: Bill, paid: number | undefined): Bill {
  const { grandTotal } = invoiceTotals(bill);
  return grandTotal !== paid && Math.round(grandTotal) === paid ? { ...bill, roundOff: true } : bill;
}
