import { inOneLine, joined } from "@/base/dotted";
import { inr, roundPaise } from "@/base/money";
import { gstStatusOf, sellerWhenSold } from "@/store/gst/gst";
import { saleBalance } from "@/store/parties/dues";
import type { Business } from "@/store/records/business";
import type { Sale } from "@/store/records/sales";
import { FIRST_RECEIPT_TITLE, type ReceiptPrefs } from "@/store/records/settings";
import { COMPOSITION_LINE } from "../invoice/closing";
import { addressAndPhone, gstinText } from "../page/blocks";

/** What a receipt says alike on paper and as a picture. The settings count as they are stored, with nothing filled in. */
export function receiptTexts(sale: Sale, business: Business, prefs?: ReceiptPrefs | null) {
  const { name, sells, upiId, qrImage, gstin } = business;
  // At the counter this slip is all that the buyer gets, and the law wants a composition dealer's GSTIN on it.
  const isSupplyBill = gstStatusOf(sellerWhenSold(sale, business)) === "composition";
  // Nobody has paid yet what is still due.
  const isBill = prefs?.title === FIRST_RECEIPT_TITLE && saleBalance(sale) > 0;
  const called = isBill ? "Bill" : (prefs?.title ?? "");
  return {
    called,
    heading: name || "Receipt",
    contact: inOneLine(addressAndPhone(business), isSupplyBill && gstinText(business, gstin)),
    title: inOneLine(called, sale.id.slice(-6).toUpperCase()),
    buyerLabel: sells === "services" ? "Client" : "Customer",
    payment: (sale.mode ?? "").toUpperCase(),
    /** The line under the payment code; empty on a receipt without one. */
    scanToPay: prefs?.showQR && (upiId || qrImage) ? inOneLine("Scan to pay", upiId) : "",
    footer: joined(" ", isSupplyBill && COMPOSITION_LINE, prefs?.footer),
  };
}

/** The goods of a receipt, and below them what else its total is made of, so that it adds up to the paisa. */
export function receiptRows({ lines = [], amount, tax = 0, invoiceId }: Sale): [name: string, amount: string][] {
  if (lines.length === 0) return [];
  const values = lines.map(({ qty, price }) => roundPaise(qty * price) || 0);
  // An invoice adds its tax to the prices; at the counter it is inside them.
  const added = invoiceId && lines.every(({ gst }) => gst === undefined) ? tax : 0;
  const rest = roundPaise(values.reduce((left, value) => left - value, amount - added));
  const restName = Math.abs(rest) < 1 ? "Round off" : "Discount & charges";
  return [
    ...lines.map(({ name, qty }, at): [string, string] => [`${name} × ${qty}`, inr(values[at])]),
    ...(added ? [["Tax", inr(added)] as [string, string]] : []),
    ...(rest ? [[restName, inr(rest)] as [string, string]] : []),
  ];
}
