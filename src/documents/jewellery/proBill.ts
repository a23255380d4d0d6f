import { fullAddress, phoneWithCode } from "@/base/address";
import { APP_NAME } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { gstStatusOf } from "@/store/gst/gst";
import { billNumber } from "@/store/jewellery/lines";
import { amountInWords } from "../invoice/amountInWords";
import { resolveInvoiceBankAccount } from "../invoice/bankAccounts";
import { COMPOSITION_LINE } from "../invoice/closing";
import { grey, logoSource } from "../page/blocks";
import { spaced } from "../page/scriptFonts";
import { esc, shell } from "../page/shell";
import { bold, buyerGstin, type JewelleryBill, present } from "./jewelleryBill";
import { proCss } from "./proCss";
import { proItems } from "./proItems";
import { amountsTable, hsnSummary, paymentsTable, settlementTable } from "./proSums";

const USUAL_TERMS =
  "Exchange within 7 days with the original invoice. Goods once sold are not returnable. Subject to local jurisdiction.";

/** A jewellery bill in boxes and two columns, with its payments, an HSN summary and both signatures. */
export function proBill(bill: JewelleryBill): string {
  const { sale, business, style } = bill;
  const besideEachOther = present([hsnSummary(bill), qrBox(bill)]);
  const body = present([
    band(bill),
    parties(bill),
    proItems(bill),
    `<div class="pair sums">${box("Payment summary", settlementTable(bill))}<div class="box">${amountsTable(bill)}</div></div>`,
    style.showAmountInWords && words(bill),
    paymentsTable(bill),
    besideEachOther && `<div class="pair taxes">${besideEachOther}</div>`,
    gstStatusOf(business) === "composition" && `<div class="line">${COMPOSITION_LINE}</div>`,
    sale.note && `<div class="line"><b>Note:</b> ${esc(sale.note)}</div>`,
    (style.showSignature || business.signatureImage) && signatures(bill),
    footer(bill),
  ]);
  return shell(`Invoice ${billNumber(sale)}`, body, true, proCss(bill), bill.paperMm);
}

const heading = (text: string) => `<div class="heading" style="${spaced(text, 0.6)}">${text}</div>`;
const box = (title: string, html: string) => `<div class="box">${heading(title)}${html}</div>`;
const noColon = (label: string) => label.replace(/\s*:\s*$/, "");

function band({ sale, business, style, gst, title }: JewelleryBill): string {
  const { name, legalName, email, gstin } = business;
  const logo = logoSource(business, style);
  const reach = [
    esc(fullAddress(business)),
    esc(inOneLine(phoneWithCode(business), email)),
    gst && gstin && `GSTIN: ${bold(esc(gstin))}`,
  ];
  const below = present([legalName !== name && esc(legalName), ...(style.showAddress ? reach : [])], "<br>");
  const supply = gst ? `<div class="muted">${sale.taxType === "igst" ? "INTER-STATE" : "INTRA-STATE"}</div>` : "";
  return `<div class="band"><div>${logo && `<img src="${esc(logo)}" alt="">`}<h1>${esc(name)}</h1><div class="muted">${below}</div></div>
<div class="tag"><div style="${spaced(title, 2)}">${esc(title)}</div>${supply}</div></div>`;
}

function parties(bill: JewelleryBill): string {
  const { sale, label } = bill;
  const when = `${noColon(label("rcp_date"))}: ${esc(inOneLine(fmtDate(sale.date), sale.time))}`;
  const buyer = [
    bold(esc(sale.customer)),
    ...[sale.custPhone, sale.custEmail, sale.custAddress].map(esc),
    buyerGstin(bill),
  ];
  return `<div class="pair">${box(noColon(label("rcp_invoice_no")), `${bold(esc(billNumber(sale)))}<br>${when}`)}
${box(noColon(label("rcp_bill_to")), present(buyer, "<br>"))}</div>`;
}

function words({ totals: { invoiceTotal, payable }, label }: JewelleryBill): string {
  const net = payable === invoiceTotal ? "" : `<br>${grey(`Net payable: ${amountInWords(payable)}`)}`;
  return `<div class="line"><b>${noColon(label("rcp_amount_words"))} (Grand Total):</b> ${amountInWords(invoiceTotal)}${net}</div>`;
}

function qrBox({ business: { upiId, qrImage }, style, totals, qr }: JewelleryBill): string {
  if (!style.showQR || !(upiId || qrImage)) return "";
  // A buyer who has paid a part scans to pay the rest.
  const facts = present([esc(upiId), totals.due > 0 && `Amount: ${bold(inr(totals.due))}`], "<br>");
  return `<div class="box pay"><div class="code">${qr}</div><div>${heading("Scan &amp; pay via UPI")}${facts}</div></div>`;
}

function signatures({ business: { name, signatureImage } }: JewelleryBill): string {
  const picture = signatureImage ? `<img src="${esc(signatureImage)}" alt="">` : "";
  return `<div class="signatures"><div><div class="signed">Customer signature<br>&nbsp;</div></div>
<div>${picture}<div class="signed">For ${esc(name)}<br>Authorised Signatory</div></div></div>`;
}

function footer({ business, style, lines }: JewelleryBill): string {
  const huids = present(
    lines.map(({ huid }) => huid),
    ", ",
  );
  const { bankName, accountNumber, ifsc } = resolveInvoiceBankAccount(business) ?? {};
  const terms = [
    esc(style.terms || USUAL_TERMS),
    huids && `BIS Hallmark HUID: ${esc(huids)}`,
    bankName &&
      `<b>Bank:</b> ${esc(inOneLine(bankName, accountNumber && `A/c: ${accountNumber}`, ifsc && `IFSC: ${ifsc}`))}`,
  ];
  const generated = `Generated by ${esc(APP_NAME)} · This is a computer-generated invoice · E&amp;OE`;
  return `<div class="pair footer"><div>${heading("Terms &amp; conditions")}${present(terms, "<br>")}</div>
<div>${esc(style.footer || "Thank you for your business.")}<br>${grey(generated)}</div></div>`;
}
