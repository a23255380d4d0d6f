import { gstStatusOf, showGstOnDocs } from "@/store/gst/gst";
import { invoiceTax } from "@/store/gst/profit";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";

/** The seller as a bill prints it: one that charged GST stays a tax invoice after the business has left GST. */
export function sellerOn(invoice: Invoice, business: Business): Business {
  return sellerCharging(invoiceTax(invoice), business);
}

/** The same for any bill, by the tax that it charged. */
export function sellerCharging(tax: number, business: Business): Business {
  const leftGst = !showGstOnDocs(business) && Boolean(business.gstin) && tax > 0;
  return leftGst ? { ...business, gstStatus: "registered" } : business;
}

/** A message calls a bill what its paper does: a dealer who collects no GST may not say "Tax Invoice". */
export function billKind(seller: Business): string {
  if (showGstOnDocs(seller)) return "Tax Invoice";
  return gstStatusOf(seller) === "composition" ? "Bill of Supply" : "Invoice";
}

/** The print settings for a stored bill: a tax invoice of earlier days does not take on the title "BILL OF SUPPLY". */
export function prefsOn(invoice: Invoice, business: Business, prefs: ReceiptPrefs): ReceiptPrefs {
  const design = prefs?.invoiceDesign;
  const isMisnamed = design && /^\s*bill of supply\s*$/i.test(design.title) && sellerOn(invoice, business) !== business;
  return isMisnamed ? { ...prefs, invoiceDesign: { ...design, title: "" } } : prefs;
}
