import { inOneLine } from "@/base/dotted";
import type { Business } from "@/store/records/business";
import type { Sale } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { addressAndPhone } from "../page/blocks";

/** What a receipt says alike on paper and as a picture. The settings count as they are stored, with nothing filled in. */
export function receiptTexts(sale: Sale, business: Business, prefs?: ReceiptPrefs | null) {
  const { name, sells, upiId, qrImage } = business;
  return {
    heading: name || "Receipt",
    contact: addressAndPhone(business),
    title: inOneLine(prefs?.title, sale.id.slice(-6).toUpperCase()),
    buyerLabel: sells === "services" ? "Client" : "Customer",
    payment: (sale.mode ?? "").toUpperCase(),
    /** The line under the payment code; empty on a receipt without one. */
    scanToPay: prefs?.showQR && (upiId || qrImage) ? inOneLine("Scan to pay", upiId) : "",
    footer: prefs?.footer ?? "",
  };
}
