import { inr } from "@/base/money";
import { billKind, sellerCharging, sellerOn } from "@/documents/invoice/sellerOn";
import { jewelleryInvoiceHTML } from "@/documents/jewellery/jewelleryHtml";
import { openPrint } from "@/documents/page/openPrint";
import { paymentQr } from "@/documents/page/paymentQr";
import { sendPdf } from "@/documents/share/sendPdf";
import { deriveSaleTotals } from "@/store/jewellery/totals";
import { phoneOf } from "@/store/parties/whose";
import type { Business } from "@/store/records/business";
import type { JewellerySale } from "@/store/records/jewellery";
import { useBiz } from "@/store/useBiz";

/** What a bill is printed with. Its invoice knows how the shop stood with GST on that day. */
function setting({ invoiceId }: JewellerySale) {
  const { business, invoices, receiptPrefs, lang } = useBiz.getState();
  const invoice = invoices.find(({ id }) => id === invoiceId);
  return { seller: invoice ? sellerOn(invoice, business) : business, receiptPrefs, lang };
}

/** Prints a jewellery bill in a window of its own. */
export function printJewelleryBill(sale: JewellerySale): void {
  const { seller, receiptPrefs, lang } = setting(sale);
  openPrint(jewelleryInvoiceHTML(sale, seller, receiptPrefs, paymentQr(seller), lang), true);
}

/** Makes the PDF of a jewellery bill. */
export async function jewelleryPdf(sale: JewellerySale): Promise<File> {
  const { buildJewelleryInvoicePDF } = await import("@/documents/pdf/pdfWriter");
  const { seller, receiptPrefs, lang } = setting(sale);
  return buildJewelleryInvoicePDF(sale, seller, receiptPrefs, paymentQr(seller), lang);
}

/** Sends the PDF of a jewellery bill to its buyer; when that fails, the message alone. */
export const shareJewelleryBill = (sale: JewellerySale): Promise<void> =>
  sendPdf(
    () => jewelleryPdf(sale),
    shareText(sale, setting(sale).seller),
    sale.custPhone || phoneOf(useBiz.books, sale),
  );

function shareText(sale: JewellerySale, seller: Business): string {
  const { invoiceTotal, tax, payable, due } = deriveSaleTotals(sale);
  const isCancelled = sale.status === "cancelled";
  return [
    `*${seller.name}*`,
    `${billKind(sellerCharging(tax, seller))} ${sale.invoiceNo || sale.id.slice(-6)}${isCancelled ? " · CANCELLED" : ""}`,
    `Bill to: ${sale.customer}`,
    `Total: ${inr(invoiceTotal)}`,
    `Payable: ${inr(payable)}`,
    ...(due > 0 && !isCancelled ? [`Balance due: ${inr(due)}`] : []),
  ].join("\n");
}
