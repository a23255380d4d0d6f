import { round2 } from "@/base/money";
import type { InvoiceItem, Sale } from "@/store/records/sales";
import type { Product } from "@/store/records/stock";

const OFFERED = 20;

/** The newest counter sales that have no invoice yet. */
export function salesToConvert(sales: readonly Sale[]): Sale[] {
  const found: Sale[] = [];
  for (const sale of sales) {
    if (!sale.invoiceId) found.push(sale);
    if (found.length === OFFERED) break;
  }
  return found;
}

/** The lines of an invoice for goods that were sold at the counter. Without GST they keep their full price. */
export function linesOfSale(
  sale: Sale,
  byId: ReadonlyMap<string | undefined, Product>,
  showsGst: boolean,
): InvoiceItem[] {
  if (!sale.lines?.length) {
    const { productId, qty, amount } = sale;
    const product = byId.get(productId);
    return [
      {
        name: product?.name ?? "Sale item",
        hsn: product?.hsn ?? "",
        qty: qty ?? 1,
        rate: qty ? Math.round(amount / qty) : amount,
        gstRate: showsGst ? (product?.gstRate ?? 18) : 0,
        ...(productId && { productId }),
      },
    ];
  }
  return sale.lines.map(({ productId, name, qty, price, gst, free }) => {
    const product = byId.get(productId);
    const isInside = showsGst && gst !== undefined && gst > 0;
    return {
      name,
      hsn: product?.hsn ?? "",
      qty,
      // Counter prices hold the tax that they were sold with.
      rate: isInside ? round2((price * 100) / (100 + gst)) : price,
      gstRate: showsGst ? (gst ?? product?.gstRate ?? 18) : 0,
      ...(productId && { productId }),
      ...(free && { free }),
    };
  });
}
