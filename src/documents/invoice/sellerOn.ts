import { gstStatusOf, showGstOnDocs } from "@/store/gst/gst";
import { invoiceTax } from "@/store/gst/profit";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";

/** The seller as he stood when he made the bill: a tax invoice stays one after he has left GST, and so does a bill without. */
export function sellerOn(invoice: Invoice, business: Business): Business {
  const { gstStatus } = invoice;
  // A jeweller's bill can be given tax later.
  return sellerCharging(invoiceTax(invoice), gstStatus ? { ...business, gstStatus } : business);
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
  const seller = sellerOn(invoice, business);
  const isFormer = seller !== business && showGstOnDocs(seller);
  const isMisnamed = design && isFormer && /^\s*bill of supply\s*$/i.test(design.title);
  return isMisnamed ? { ...prefs, invoiceDesign: { ...design, title: "" } } : prefs;
}
