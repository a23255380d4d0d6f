import { inOneLine } from "@/base/dotted";
import { deriveSaleTotals, jewelleryLineTotals } from "@/store/jewellery/totals";
import type { Business } from "@/store/records/business";
import type { JewellerySale } from "@/store/records/jewellery";
import type { ReceiptPrefs } from "@/store/records/settings";
import { sheetFor } from "../invoice/bill";
import { sellerCharging } from "../invoice/sellerOn";
import { docTitle } from "../page/blocks";
import { invoicePaperMm } from "../page/printSettings";
import { classicBill } from "./classicBill";
import type { JewelleryBill } from "./jewelleryBill";
import { proBill } from "./proBill";

/** The page of a bill of the jewellery counter. `qr` is the ready markup of the payment QR code, see `paymentQr`. */
export function jewelleryInvoiceHTML(
  sale: JewellerySale,
  business: Business,
  prefs?: ReceiptPrefs | null,
  qr = "",
  lang = "en",
): string {
  const totals = deriveSaleTotals(sale);
  const seller = sellerCharging(totals.tax, business);
  const bill: JewelleryBill = {
    ...sheetFor(seller, prefs, lang),
    sale,
    lines: sale.lines.map((line) => ({ ...line, sums: jewelleryLineTotals(line, sale.taxType) })),
    totals,
    title: inOneLine(docTitle(seller, lang), sale.status === "cancelled" && "CANCELLED"),
    qr,
    paperMm: invoicePaperMm(prefs),
  };
  return bill.style.jewelleryDesign === "classic" ? classicBill(bill) : proBill(bill);
}
