import { fullAddress } from "@/base/address";
import { APP_NAME } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { inr } from "@/base/money";
import { t } from "@/language/dictionary";
import { gstStatusOf, invoiceTotals, showGstOnDocs, type InvoiceTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { docTitle, logoSource, signatureBlock } from "../page/blocks";
import { invoicePaperMm, invoiceStyle, type PrintStyle } from "../page/printSettings";
import { spaced } from "../page/scriptFonts";
import { esc, shell } from "../page/shell";
import { amountInWords } from "./amountInWords";
import { resolveInvoiceBankAccount } from "./bankAccounts";
import { eDocLines } from "./eDocLines";
import { itemTable } from "./itemTable";

/** Everything that the parts of one bill's page share. */
export interface Bill {
  invoice: Invoice;
  business: Business;
  style: PrintStyle;
  totals: InvoiceTotals;
  /** The business prints GST: its GSTIN, rates and tax rows. */
  gst: boolean;
  /** A size in pixels at the shop's font scale. */
  px: (size: number) => number;
  label: (key: string) => string;
}

/** A bill in the classic layout, steered by the print settings. */
export function classicInvoice(
  invoice: Invoice,
  business: Business,
  prefs: ReceiptPrefs | null | undefined,
  qr: string,
  lang: string,
): string {
  const style = invoiceStyle(prefs);
  const scale = Number(style.fontScale) || 1;
  const bill: Bill = {
    invoice,
    business,
    style,
    totals: invoiceTotals(invoice),
    gst: showGstOnDocs(business),
    px: (size) => Math.round(size * scale),
    label: (key) => esc(t(lang, key)),
  };
  const body = [
    header(bill, lang),
    style.divider && style.divider !== "none"
      ? `<div class="hr"${style.divider === "solid" ? ' style="border-top-style:solid"' : ""}></div>`
      : "",
    parties(bill),
    itemTable(bill),
    totalsTable(bill),
    closing(bill, qr),
  ];
  const paperMm = invoicePaperMm(prefs);
  return shell(
    `${invoice.title ? "Note" : "Invoice"} ${invoice.no}`,
    body.join("\n"),
    true,
    css(bill, paperMm),
    paperMm,
  );
}

const css = ({ px }: Bill, paperMm: number) => `h1{font-size:${px(26)}px}
table{font-size:${px(13)}px}
.small{font-size:${px(12)}px}
.whole{white-space:nowrap}
.totals{width:auto;min-width:45%;margin-left:auto}
.foot{display:grid;grid-template-columns:1fr auto 1fr;gap:10px;align-items:end}
.foot .qr{grid-column:2}
.totals,.foot,.qr,.sign{break-inside:avoid}
${paperMm < 200 ? "th,td{padding:4px}" : ""}`;

function header({ invoice, business, style, gst }: Bill, lang: string): string {
  const { name, legalName, dialCode, phone, gstin } = business;
  const logo = logoSource(business, style);
  const contact = [
    esc(fullAddress(business)),
    phone && esc(`${dialCode ?? ""} ${phone}`.trim()),
    gst && gstin && `GSTIN: ${esc(gstin)}`,
  ].map((part, at) => (part && at > 0 ? `<span class="whole">${part}</span>` : part));
  const title = invoice.title || docTitle(business, lang);
  return `<div class="center">
${logo && `<img src="${esc(logo)}" alt="" style="display:block;margin:0 auto 6px;max-height:64px;max-width:100%">`}
<h1 style="color:${style.accent};${spaced(name, 0.5)}">${esc(name)}</h1>
${legalName && legalName !== name ? `<div class="small muted">${esc(legalName)}</div>` : ""}
${style.showAddress ? `<div class="small muted">${contact.filter(Boolean).join(" · ")}</div>` : ""}
<div style="margin-top:8px;font-weight:bold;${spaced(title, 2)}">${esc(title)}</div>
</div>`;
}

function parties({ invoice, gst, label }: Bill): string {
  const { no, title, fy, date, billTo, billPhone, billAddress, billGstin, shipTo } = invoice;
  const details = [
    `<b>${title ? "No." : label("rcp_invoice_no")}</b> ${esc(no)}${fy ? ` <span class="muted whole">(FY ${esc(fy)})</span>` : ""}`,
    `<b>${label("rcp_date")}</b> ${esc(fmtDate(date))}`,
    ...eDocLines(invoice),
  ];
  const buyer = [
    `<b>${label("rcp_bill_to")}</b> ${esc(billTo)}`,
    esc(billPhone),
    esc(billAddress),
    gst && billGstin && `GSTIN: ${esc(billGstin)}`,
    shipTo && `<span class="muted">Ship to: ${esc(shipTo)}</span>`,
  ];
  const cell = (lines: unknown[], share: number) =>
    `<td style="width:${share}%">${lines.filter(Boolean).join("<br>")}</td>`;
  return `<table><tr>${cell(details, 46)}${cell(buyer, 54)}</tr></table>`;
}

function totalsTable({ invoice, style, totals, gst, px, label }: Bill): string {
  const { shipping, packaging, otherCharges } = invoice;
  const row = (name: string, amount: number) => `<tr><td>${name}</td><td class="num">${inr(amount)}</td></tr>`;
  const above0 = (name: string, amount?: number) => (Number.isFinite(amount) && amount! > 0 ? row(name, amount!) : "");
  const taxes =
    invoice.taxType === "igst" ? row("IGST", totals.igst) : row("CGST", totals.cgst) + row("SGST", totals.sgst);
  return `<table class="totals">
${style.showTaxBreakup ? row(gst ? label("rcp_taxable_value") : "Subtotal", totals.taxable) : ""}
${style.showTaxBreakup && gst ? taxes : ""}
${above0("Cess", totals.cess)}
${above0("Shipping", shipping)}
${above0("Packaging", packaging)}
${above0("Other charges", otherCharges)}
${totals.roundOff ? row("Round off", totals.roundOff) : ""}
<tr style="font-size:${px(17)}px"><td><b>${label("rcp_grand_total")}</b></td><td class="num"><b>${inr(totals.grandTotal)}</b></td></tr>
</table>`;
}

/** Everything below the totals, each part when there is something to say. */
function closing({ invoice, business, style, totals, gst, label }: Bill, qr: string): string {
  const small = (html: string) => `<div class="small" style="margin-top:6px">${html}</div>`;
  const { upiId, qrImage, signatureImage } = business;
  const payment =
    style.showQR && (upiId || qrImage)
      ? `<div class="qr">${qr}<div class="small">Pay via UPI${upiId ? ` · ${esc(upiId)}` : ""}</div></div>`
      : "";
  const signature = style.showSignature || signatureImage ? signatureBlock(business) : "";
  return [
    style.showAmountInWords && small(`<b>${label("rcp_amount_words")}</b> ${amountInWords(totals.grandTotal)}`),
    !gst &&
      gstStatusOf(business) === "composition" &&
      small("Composition taxable person, not eligible to collect tax on supplies."),
    invoice.note && small(`<b>Note:</b> ${esc(invoice.note)}`),
    style.terms && small(`<b>Terms:</b> ${esc(style.terms)}`),
    bankDetails(business, invoice.bankAccountId),
    // Side by side, they often save a second sheet.
    payment && signature ? `<div class="foot">${payment}${signature}</div>` : payment || signature,
    `<div class="center small muted" style="margin-top:10px">Generated by ${esc(APP_NAME)} · E&amp;OE</div>`,
  ]
    .filter(Boolean)
    .join("\n");
}

function bankDetails(business: Business, accountId?: string): string {
  const account = resolveInvoiceBankAccount(business, accountId);
  if (!account?.bankName) return "";
  const { bankName, accountNumber, ifsc, branch } = account;
  const parts = [
    `Bank: <b>${esc(bankName)}</b>`,
    accountNumber && `A/c: <b>${esc(accountNumber)}</b>`,
    ifsc && `IFSC: <b>${esc(ifsc)}</b>`,
    branch && `Branch: ${esc(branch)}`,
  ];
  return `<div class="small" style="margin-top:6px;border:1px solid #d4d4d0;border-radius:4px;padding:6px 8px"><b>Bank details:</b> ${parts.filter(Boolean).join(" · ")}</div>`;
}
