import { fullAddress, phoneWithCode } from "@/base/address";
import { fmtDate } from "@/base/dates";
import { invoiceTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { docTitle, logoSource } from "../page/blocks";
import { invoicePaperMm } from "../page/printSettings";
import { spaced } from "../page/scriptFonts";
import { esc, shell } from "../page/shell";
import { itemTable, totalsTable } from "./amounts";
import { type Bill, type Sheet, sheetFor } from "./bill";
import { bankDetails, closing } from "./closing";
import { eDocLines, signedCode } from "./eDocLines";

/** A bill in the classic layout, steered by the print settings. */
export function classicInvoice(
  invoice: Invoice,
  business: Business,
  prefs: ReceiptPrefs | null | undefined,
  qr: string,
  lang: string,
): string {
  const bill: Bill = { ...sheetFor(business, prefs, lang), invoice, totals: invoiceTotals(invoice) };
  const bank = bankDetails(business, invoice.bankAccountId);
  const body = [
    classicHead(bill, invoice.title || docTitle(business, lang)),
    parties(bill),
    itemTable(bill),
    totalsTable(bill),
    closing(bill, { amount: bill.totals.grandTotal, note: invoice.note, bank, qr }),
  ];
  const paperMm = invoicePaperMm(prefs);
  return shell(
    `${invoice.title ? "Note" : "Invoice"} ${invoice.no}`,
    body.join("\n"),
    true,
    classicCss(bill, paperMm),
    paperMm,
  );
}

/** The type sizes and spacing of the classic layout. */
export const classicCss = ({ px }: Sheet, paperMm: number) => `h1{font-size:${px(26)}px}
table{font-size:${px(13)}px}
.small{font-size:${px(12)}px}
td,.small{white-space:pre-line}
.page,.text{overflow-wrap:anywhere}
.text{min-width:6em}
table{overflow-wrap:normal}
.whole,.num{white-space:nowrap}
.totals{width:auto;min-width:45%;margin-left:auto}
.foot{display:grid;grid-template-columns:1fr auto 1fr;gap:10px;align-items:end}
.foot .qr{grid-column:2}
.totals,.foot,.qr,.sign{break-inside:avoid}
${paperMm < 200 ? "th,td{padding:4px}" : ""}`;

/** The shop and the title of the bill, above a rule. */
export function classicHead({ business, style, gst }: Sheet, title: string): string {
  const { name, legalName, gstin } = business;
  const logo = logoSource(business, style);
  const contact = [
    esc(fullAddress(business)),
    esc(phoneWithCode(business)),
    gst && gstin && `GSTIN: ${esc(gstin)}`,
  ].map((part, at) => (part && at > 0 ? `<span class="whole">${part}</span>` : part));
  const divider =
    style.divider && style.divider !== "none"
      ? `<div class="hr"${style.divider === "solid" ? ' style="border-top-style:solid"' : ""}></div>`
      : "";
  return `<div class="center">
${logo && `<img src="${esc(logo)}" alt="" style="display:block;margin:0 auto 6px;max-height:64px;max-width:100%">`}
<h1 style="color:${style.accent};${spaced(name, 0.5)}">${esc(name)}</h1>
${legalName && legalName !== name ? `<div class="small muted">${esc(legalName)}</div>` : ""}
${style.showAddress ? `<div class="small muted">${contact.filter(Boolean).join(" · ")}</div>` : ""}
<div style="margin-top:8px;font-weight:bold;${spaced(title, 2)}">${esc(title)}</div>
</div>
${divider}`;
}

function parties({ invoice, gst, label }: Bill): string {
  const { no, title, fy, date, billTo, billPhone, billAddress, billGstin, shipTo } = invoice;
  const details = [
    `${signedCode(invoice)}<b>${title ? "No." : label("rcp_invoice_no")}</b> ${esc(no)}${fy ? ` <span class="muted whole">(FY ${esc(fy)})</span>` : ""}`,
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
    `<td class="text" style="width:${share}%">${lines.filter(Boolean).join("<br>")}</td>`;
  const share = invoice.signedQr ? 60 : 46;
  return `<table><tr>${cell(details, share)}${cell(buyer, 100 - share)}</tr></table>`;
}
