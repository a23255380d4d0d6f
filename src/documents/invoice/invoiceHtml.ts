import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { invoiceDesignHTML } from "../design/designHtml";
import { hasDesign } from "../design/model";
import { classicInvoice } from "./classicInvoice";

/**
 * The page of a GST invoice, or of a credit or debit note shaped like one (with a `title`). `qr` is the ready markup of
 * the payment QR code, see `qrPrintHtml`. It has the shop's own design once one is saved, and always for a jeweller.
 */
export function invoiceHTML(
  invoice: Invoice,
  business: Business,
  prefs?: ReceiptPrefs | null,
  qr = "",
  lang = "en",
): string {
  const draw = hasDesign(prefs, business) ? invoiceDesignHTML : classicInvoice;
  return draw(invoice, business, prefs, qr, lang);
}
