import { round2 } from "@/base/money";
import { DEFAULT_GST, invoiceTotals, type PricedDocument } from "@/store/gst/gst";
import type { InvoiceIndex } from "@/store/gst/profit";
import type { BusinessDocument } from "@/store/records/document";
import type { InvoiceItem, Sale, SalesOrder } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";
import { isOpenOrder } from "@/store/sales/orders";
import { type CountedThen, measuredThen } from "@/store/stock/units";

export const SALES_OFFERED = 20;
/** Half a rupee where whole ones were paid, and some paise of GST on many lines. */
const MOST_ROUNDED = 0.6;

/** The newest sales that have no invoice, also because theirs was deleted: it may have had a wrong name on it. */
export function salesToConvert(sales: readonly Sale[], invoices: InvoiceIndex, most = SALES_OFFERED): Sale[] {
  const found: Sale[] = [];
  for (const sale of sales) {
    if (!sale.invoiceId || !invoices.has(sale.invoiceId)) found.push(sale);
    if (found.length === most) break;
  }
  return found;
}

/**
 * Why the sale or the order in an open form can no longer be billed; empty while it can. Another window or device may
 * have been quicker.
 */
export function billedElsewhere(
  { saleId, order }: { saleId?: string; order?: SalesOrder },
  { sales, invoices, salesOrders }: Pick<BusinessDocument, "sales" | "invoices" | "salesOrders">,
): string {
  if (saleId) {
    const sale = sales.find(({ id }) => id === saleId);
    if (!sale) return "This sale has been deleted. Close this form.";
    const invoice = sale.invoiceId && invoices.find(({ id }) => id === sale.invoiceId);
    return invoice ? `This sale already has the invoice ${invoice.no}. Close this form.` : "";
  }
  const now = order && salesOrders.find(({ id }) => id === order.id);
  const bills = ({ invoiceIds = [] }: SalesOrder) => invoiceIds.length;
  const isSame = !now || (isOpenOrder(now) && bills(now) === bills(order));
  return isSame ? "" : `${order.no} was billed or cancelled meanwhile. Close this form and open the order again.`;
}

/** The lines of an invoice for goods that were sold at the counter. Without GST they keep their full price. */
export function linesOfSale(
  sale: Sale,
  byId: ReadonlyMap<string | undefined, Product>,
  showsGst: boolean,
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
        gstRate: showsGst ? (product?.gstRate ?? DEFAULT_GST) : 0,
        ...unitOf(product, {}),
        ...(productId && { productId }),
      },
    ];
  }
  return sale.lines.map((line) => {
    const { productId, name, qty, price, gst, hsn, free, billed } = line;
    const { gstRate, cessRate, ...terms } = billed ?? {};
    const product = byId.get(productId);
    const isInside = showsGst && gst !== undefined && gst > 0;
    return {
      name,
      hsn: product?.hsn || hsn || "",
      qty,
      // Counter prices hold the tax that they were sold with.
      rate: isInside ? rateOf((price * 100) / (100 + gst), qty) : price,
      gstRate: showsGst ? (gstRate ?? gst ?? product?.gstRate ?? DEFAULT_GST) : 0,
      ...(showsGst && cessRate && { cessRate }),
      ...unitOf(product, line),
      ...(productId && { productId }),
      ...(free && { free }),
      ...terms,
    };
  });
}

/** A sale counts in its item's own unit. Without it, the paper and the e-way bill would call 2.5 kg pieces. */
function unitOf(item: Product | undefined, line: CountedThen) {
  const unit = item && measuredThen(item, line).unit;
  return unit ? { unit } : {};
}

/** The price of one piece: to the paisa, or finer where the paisa lost on each piece would show in the line. */
function rateOf(exact: number, qty: number): number {
  const finer = [3, 4, 5, 6].map((decimals) => Number(exact.toFixed(decimals)));
  return [round2(exact), ...finer].find((rate) => round2(rate * qty) === round2(exact * qty)) ?? exact;
}

/** The bill of a sale, rounded off to what was paid: GST is rounded anew on each line, and otherwise for another state. */
export function asPaid<Bill extends PricedDocument>(bill: Bill, paid?: number): Bill {
  if (paid === undefined) return bill;
  const roundedBy = round2(paid - invoiceTotals(bill).grandTotal);
  return roundedBy !== 0 && Math.abs(roundedBy) <= MOST_ROUNDED ? { ...bill, roundedBy } : bill;
}
