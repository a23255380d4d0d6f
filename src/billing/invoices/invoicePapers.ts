import { createElement } from "react";
import { waLink } from "@/base/links";
import { InvoiceCard } from "@/documents/cards/InvoiceCard";
import { invoiceHTML } from "@/documents/invoice/invoiceHtml";
import { prefsOn, sellerOn } from "@/documents/invoice/sellerOn";
import { openPrint } from "@/documents/page/openPrint";
import { paymentQr } from "@/documents/page/paymentQr";
import { sendPdf } from "@/documents/share/sendPdf";
import type { ShareSpec } from "@/documents/share/ShareSheet";
import { billedTo } from "@/store/parties/owners";
import { phoneOf } from "@/store/parties/whose";
import type { Invoice } from "@/store/records/sales";
import { withReturns } from "@/store/sales/invoiceSale";
import { useBiz } from "@/store/useBiz";
import { jewelleryPdf, printJewelleryBill } from "../jewellery/jewelleryPapers";
import { invoiceCsv, invoiceShareText } from "./invoiceTexts";

/** An invoice that was made at the jewellery counter prints as the bill of that counter. */
const jewellerySaleOf = ({ id }: Invoice) => useBiz.getState().jewellerySales.find((sale) => sale.invoiceId === id);

/** What the paper of an invoice is made of, as print and as PDF. */
function paperOf(invoice: Invoice) {
  const { business, receiptPrefs, lang, sales } = useBiz.getState();
  const prefs = prefsOn(invoice, business, receiptPrefs);
  return [withReturns(invoice, sales), sellerOn(invoice, business), prefs, paymentQr(business), lang] as const;
}

/** Prints an invoice in a window of its own. */
export function printInvoice(invoice: Invoice): void {
  const jewellery = jewellerySaleOf(invoice);
  if (jewellery) printJewelleryBill(jewellery);
  else openPrint(invoiceHTML(...paperOf(invoice)), true);
}

/** Makes the PDF of an invoice. */
async function buildPdf(invoice: Invoice): Promise<File> {
  const jewellery = jewellerySaleOf(invoice);
  if (jewellery) return jewelleryPdf(jewellery);
  const { buildInvoicePDF } = await import("@/documents/pdf/pdfWriter");
  return buildInvoicePDF(...paperOf(invoice));
}

/** Where the buyer gets his bill: at the number that was typed for it, else where he is reached today. */
const phoneFor = (invoice: Invoice) => invoice.billPhone || phoneOf(useBiz.books, billedTo(invoice));

/** Sends the PDF of an invoice to its buyer; when that fails, the message alone. */
export const sendInvoicePdf = (invoice: Invoice): Promise<void> =>
  sendPdf(() => buildPdf(invoice), invoiceShareText(invoice, useBiz.getState().business), phoneFor(invoice));

/** Everything that the share sheet offers for an invoice. */
export function invoiceShare(invoice: Invoice): ShareSpec {
  const { business, sales } = useBiz.getState();
  const { no } = invoice;
  const phone = phoneFor(invoice);
  const text = invoiceShareText(invoice, business);
  return {
    title: `Invoice ${no}`,
    text,
    phone,
    textHref: waLink(phone, text),
    imageNode: createElement(InvoiceCard, { inv: withReturns(invoice, sales), business }),
    imageName: `invoice-${no}.png`,
    csv: { filename: `invoice-${no}.csv`, content: invoiceCsv(invoice, business) },
    onPrint: () => printInvoice(invoice),
    pdf: { filename: `Invoice_${no}.pdf`, build: () => buildPdf(invoice) },
  };
}
