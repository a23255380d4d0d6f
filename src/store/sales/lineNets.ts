import { inclusiveTax, type InvoiceIndex } from "../gst/profit";
import type { Sale } from "../records/sales";
import { madeWithInvoice } from "./invoiceSale";

/** What each line of a sale brought in: without its GST, and less the discount of its invoice. */
export function lineNets(sale: Sale, invoices: InvoiceIndex): number[] {
  const { lines = [], invoiceId } = sale;
  const invoice = invoiceId ? invoices.get(invoiceId) : undefined;
  // An invoice that came later changes nothing of what was paid at the counter.
  const items = invoice && madeWithInvoice(sale, invoice) ? invoice.items : [];
  return lines.map(({ qty, price, gst = 0, billed }, at) => {
    const value = qty * price || 0;
    const { discount = 0 } = billed ?? items[at] ?? {};
    return value - inclusiveTax(value, gst) - Math.min(discount, value);
  });
}
