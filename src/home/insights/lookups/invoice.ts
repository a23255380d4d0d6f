/*
 * Finds one invoice by a number typed loosely and tells its lines, its tax and what is still to be
 * paid. The totals are worked out from the invoice itself, while payment mode, balance and returns
 * come from the sale that carries its id. Where nothing matches, the five latest numbers are
 * offered instead.
 */
import { round2 } from "@/base/money";
import { invoiceTotals } from "@/store/gst/gst";
import { saleBalance } from "@/store/parties/dues";
import type { BusinessDocument } from "@/store/records/document";
import type { Invoice } from "@/store/records/sales";
import { newestFirst, whole } from "../figures";
import { plainNumber } from "../findByName";

/** One invoice, by its number or by its digits alone, with what is still to be paid on it. */
export function invoiceFacts({ invoices, sales }: BusinessDocument, number: string) {
  const invoice = numbered(invoices, plainNumber(number));
  if (!invoice) {
    const latest = newestFirst(invoices).slice(0, 5);
    return { found: false, note: `No invoice numbered "${number}".`, latest: latest.map(({ no }) => no) };
  }
  const { taxable, cgst, sgst, igst, grandTotal } = invoiceTotals(invoice);
  // An invoice without such a sale still gets an answer, just without these three facts.
  const sale = sales.find(({ invoiceId }) => invoiceId === invoice.id);
  return {
    found: true,
    no: invoice.no,
    date: invoice.date,
    party: invoice.billTo,
    b2b: !!invoice.billGstin,
    tax: invoice.taxType === "igst" ? "IGST" : "CGST+SGST",
    lines: invoice.items.slice(0, 30).map(({ name, qty, rate, gstRate, discount, free }) => ({
      item: name,
      qty,
      rate,
      gstPct: gstRate,
      discount: discount || undefined,
      free: free || undefined,
    })),
    taxable,
    gst: round2(cgst + sgst + igst),
    total: grandTotal,
    paymentMode: sale?.mode,
    balanceDue: sale && whole(saleBalance(sale)),
    returned: sale?.returned || undefined,
  };
}

/**
 * "INV-0042" gives "42". The lookahead spares the last digit, so "000" gives "0" and not an empty
 * text.
 */
const digitsOf = (text: string) => text.replace(/\D/g, "").replace(/^0+(?=\d)/, "");

function numbered(invoices: readonly Invoice[], wanted: string): Invoice | undefined {
  const digits = digitsOf(wanted);
  const same = invoices.find(({ no }) => plainNumber(no) === wanted);
  return same ?? (digits ? invoices.find(({ no }) => digitsOf(no) === digits) : undefined);
}
