import { waLink } from "@/base/links";
import { toast } from "@/kit/Toaster";
import { pagePicture } from "@/platform/pagePicture";
import type { Business } from "@/store/records/business";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { platform } from "@/store/useBiz";
import { invoiceHTML } from "../invoice/invoiceHtml";
import { jewelleryInvoiceHTML } from "../jewellery/jewelleryHtml";
import { openChat } from "../share/openChat";
import { buildImagePdf } from "./imagePdf";

/** Turns a printed page into a PDF file that shows the same. Rejects when the device cannot draw it, or not in time. */
export async function renderInvoiceHtmlToPdf(html: string, fileName = "invoice.pdf"): Promise<File> {
  const { jpeg, width, height } = await pagePicture(html);
  return buildImagePdf(jpeg, width, height, fileName);
}

/** The PDF of an invoice, named after its number. */
export function buildInvoicePDF(
  invoice: Invoice,
  business: Business,
  prefs?: ReceiptPrefs | null,
  qr = "",
  lang = "en",
): Promise<File> {
  const number = inFileName(invoice.no || "INV");
  return renderInvoiceHtmlToPdf(invoiceHTML(invoice, business, prefs, qr, lang), `Invoice_${number}.pdf`);
}

/** The PDF of a jewellery bill, named after its number. */
export function buildJewelleryInvoicePDF(
  sale: JewellerySale,
  business: Business,
  prefs?: ReceiptPrefs | null,
  qr = "",
  lang = "en",
): Promise<File> {
  const name = `Jewellery_Invoice_${inFileName(sale.invoiceNo || sale.id.slice(-6))}.pdf`;
  return renderInvoiceHtmlToPdf(jewelleryInvoiceHTML(sale, business, prefs, qr, lang), name);
}

const inFileName = (number: string) => number.replace(/[^\w-]/g, "_");

/**
 * Hands a PDF to the customer: through the system's share sheet, else as a download and a WhatsApp message that
 * mentions it.
 */
export async function shareInvoicePdf(file: File, text: string, phone = ""): Promise<void> {
  if (platform.share.canShare([file])) {
    const answer = await platform.share.send({ files: [file], title: file.name, text });
    const share = () => void shareInvoicePdf(file, text, phone);
    if (answer === "late") toast("The PDF is ready.", "ok", { label: "Share it", run: share });
    if (answer !== "unavailable") return;
  }
  platform.files.download(file.name, file);
  const message = `${text}\n\nInvoice PDF (${file.name}) has been downloaded to your device.`;
  await openChat(waLink(phone, message));
}
