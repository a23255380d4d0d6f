import { round2 } from "@/base/money";
import { invoiceTotals, itemsTotal, type PricedDocument } from "@/store/gst/gst";
import type { InvoiceIndex } from "@/store/gst/profit";
import type { Invoice, InvoiceItem, Sale, SalesOrder, TaxType } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { isPending } from "@/store/sales/orders";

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

interface Books {
  sales: readonly Sale[];
  invoices: readonly Invoice[];
  salesOrders: readonly SalesOrder[];
}

/**
 * Why the sale or the order in an open form can no longer be billed; empty while it can. Another window or device may
 * have been quicker.
 */
export function billedElsewhere(
  { saleId, order }: { saleId?: string; order?: SalesOrder },
  { sales, invoices, salesOrders }: Books,
): string {
  if (saleId) {
    const sale = sales.find(({ id }) => id === saleId);
    if (!sale) return "This sale has been deleted. Close this form.";
    const invoice = sale.invoiceId && invoices.find(({ id }) => id === sale.invoiceId);
    return invoice ? `This sale already has the invoice ${invoice.no}. Close this form.` : "";
  }
  const now = order && salesOrders.find(({ id }) => id === order.id);
  const bills = ({ invoiceIds = [] }: SalesOrder) => invoiceIds.length;
  const isSame = !now || (isPending(now) && bills(now) === bills(order));
  return isSame ? "" : `${order.no} was billed or cancelled meanwhile. Close this form and open the order again.`;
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
  return asPaid({ items: lines, taxType, ...sale.billed }, sale.amount).items;
}

/** The lines with a few paise more or less on one, so that they come to what was paid: GST is rounded anew on each. */
function toThePaisa(lines: InvoiceItem[], paid: number, taxType?: TaxType): InvoiceItem[] {
  if (Math.abs(itemsTotal(lines, taxType) - paid) > 0.1) return lines;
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

/**
 * The bill of a sale so that it comes to what was paid, whoever it is for: another state's buyer has other tax. Whole
 * rupees are reached by rounding off, others to the paisa.
 */
export function asPaid<Bill extends PricedDocument & { items: InvoiceItem[] }>(bill: Bill, paid?: number): Bill {
  const { grandTotal, charges } = invoiceTotals(bill);
  if (paid === undefined || grandTotal === paid) return bill;
  if (Math.round(grandTotal) === paid) return { ...bill, roundOff: true };
  return { ...bill, items: toThePaisa(bill.items, round2(paid - charges), bill.taxType) };
}
