import { waLink } from "@/base/links";
import { inr } from "@/base/money";
import { billKind, sellerCharging } from "@/documents/invoice/sellerOn";
import { jewelleryInvoiceHTML } from "@/documents/jewellery/jewelleryHtml";
import { openPrint } from "@/documents/page/openPrint";
import { paymentQr } from "@/documents/page/paymentQr";
import { deriveSaleTotals } from "@/store/jewellery/totals";
import type { Business } from "@/store/records/business";
import type { JewellerySale } from "@/store/records/jewellery";
import { platform, useBiz } from "@/store/useBiz";

/** Prints a jewellery bill in a window of its own. */
export function printJewelleryBill(sale: JewellerySale): void {
  const { business, receiptPrefs, lang } = useBiz.getState();
  openPrint(jewelleryInvoiceHTML(sale, business, receiptPrefs, paymentQr(business), lang), true);
}

/** Makes the PDF of a jewellery bill. */
export async function jewelleryPdf(sale: JewellerySale): Promise<File> {
  const { buildJewelleryInvoicePDF } = await import("@/documents/pdf/pdfWriter");
  const { business, receiptPrefs, lang } = useBiz.getState();
  return buildJewelleryInvoicePDF(sale, business, receiptPrefs, paymentQr(business), lang);
}

/** Sends the PDF of a jewellery bill to its buyer; when that fails, the message alone. */
export async function shareJewelleryBill(sale: JewellerySale): Promise<void> {
  const text = shareText(sale, useBiz.getState().business);
  try {
    const file = await jewelleryPdf(sale);
    const { shareInvoicePdf } = await import("@/documents/pdf/pdfWriter");
    await shareInvoicePdf(file, text, sale.custPhone);
  } catch (error) {
    console.error("PDF share failed:", error);
    const isOpened = await platform.page.openUrl(waLink(sale.custPhone ?? "", text));
    if (!isOpened) platform.page.alert("Allow popups to share on WhatsApp.");
  }
}

function shareText(sale: JewellerySale, business: Business): string {
  const { invoiceTotal, tax, payable, due } = deriveSaleTotals(sale);
  return [
    `*${business.name}*`,
    `${billKind(sellerCharging(tax, business))} ${sale.invoiceNo || sale.id.slice(-6)}`,
    `Bill to: ${sale.customer}`,
    `Total: ${inr(invoiceTotal)}`,
    `Payable: ${inr(payable)}`,
    ...(due > 0 ? [`Balance due: ${inr(due)}`] : []),
  ].join("\n");
}
