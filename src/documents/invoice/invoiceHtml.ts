import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { isJewelleryBiz } from "@/store/profile/businessType";
import { classicInvoice } from "./classicInvoice";

type InvoiceLayout = "classic" | "designed";

/** The layout of a business's bills: its own design once it saved one, and always for a jeweller. */
function invoiceLayout(business: Business, prefs?: ReceiptPrefs | null): InvoiceLayout {
  return prefs?.invoiceDesign || isJewelleryBiz(business) ? "designed" : "classic";
}

const LAYOUTS: Record<InvoiceLayout, typeof classicInvoice> = {
  classic: classicInvoice,
  // Designs are kept and chosen, but nothing draws them yet: such bills print in the classic layout.
  designed: classicInvoice,
};

/**
 * The page of a GST invoice, or of a credit or debit note shaped like one (with a `title`). `qr` is the ready markup of
 * the payment QR code, see `qrPrintHtml`.
 */
export function invoiceHTML(
  invoice: Invoice,
  business: Business,
  prefs?: ReceiptPrefs | null,
  qr = "",
  lang = "en",
): string {
  return LAYOUTS[invoiceLayout(business, prefs)](invoice, business, prefs, qr, lang);
}
