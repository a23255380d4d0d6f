import { type CSSProperties, type ReactNode, useRef } from "react";
import { cn } from "@/base/classNames";
import { APP_NAME } from "@/base/config";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { QrBox } from "@/kit/QrBox";
import { useT } from "@/language/useT";
import { invoiceTotals, showGstOnDocs } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice } from "@/store/records/sales";
import type { ReceiptPrefs } from "@/store/records/settings";
import { useBiz } from "@/store/useBiz";
import { amountInWords } from "../invoice/amountInWords";
import { placeOfSupply } from "../invoice/bill";
import { addressAndPhone, docTitle, gstinText, logoSource } from "../page/blocks";
import { invoicePaperMm, invoiceStyle } from "../page/printSettings";
import { letterSpacing } from "../page/scriptFonts";
import { atScale, PX_PER_MM } from "./paperView";
import { Goods, type PlainBill, Totals } from "./PlainAmounts";
import { useSize } from "./useSize";
import "./preview.css";

interface InvoicePreviewProps {
  /** May be a draft. */
  invoice: Invoice;
  business: Business;
  prefs?: ReceiptPrefs | null;
  className?: string;
}

/** A bill in the classic look, drawn on the screen as wide as its box. */
export function InvoicePreview({ invoice, business, prefs, className }: InvoicePreviewProps) {
  const style = invoiceStyle(prefs);
  const px = (size: number) => Math.round(size * (Number(style.fontScale) || 1));
  const bill = { invoice, business, style, totals: invoiceTotals(invoice), gst: showGstOnDocs(business), px };

  const sizes = { fontSize: px(13), "--small": `${px(12)}px` } as CSSProperties;

  return (
    <AsWideAsItsBox width={invoicePaperMm(prefs) * PX_PER_MM} className={className}>
      <div className="plain-paper" style={sizes}>
        <Heading {...bill} />
        <Parties {...bill} />
        <Goods {...bill} />
        <Closing {...bill} />
      </div>
    </AsWideAsItsBox>
  );
}

/** Scales a paper to its box. It stands apart from the bill, which is not drawn again when the paper changes its height. */
function AsWideAsItsBox({ width, className, children }: { width: number; className?: string; children: ReactNode }) {
  const box = useRef<HTMLElement>(null);
  const paper = useRef<HTMLDivElement>(null);
  const scale = (useSize(box)?.width ?? 0) / width;
  const height = (useSize(paper)?.height ?? 0) * scale;

  return (
    // The keyboard scrolls it too.
    <section ref={box} className={cn("plain-preview", className)} aria-label="Invoice Preview" tabIndex={0}>
      <div className="overflow-clip" style={{ height }}>
        <div ref={paper} className="origin-top-left" style={{ width, transform: atScale(scale) }}>
          {children}
        </div>
      </div>
    </section>
  );
}

function Heading({ business, style, px }: PlainBill) {
  const title = docTitle(
    business,
    useBiz((state) => state.lang),
  );
  const logo = logoSource(business, style);
  const { name, gstin } = business;
  return (
    <div className="text-center">
      {logo && <img src={logo} alt="" style={{ width: px(26) * 2.6 }} />}
      <div style={{ fontSize: px(26), fontWeight: 700, color: style.accent, letterSpacing: letterSpacing(name, 0.5) }}>
        {name}
      </div>
      {style.showAddress && (
        <div className="plain-small plain-grey">{inOneLine(addressAndPhone(business), gstinText(business, gstin))}</div>
      )}
      <div style={{ marginTop: 8, fontWeight: 700, letterSpacing: letterSpacing(title, 2) }}>{title}</div>
    </div>
  );
}

function Parties(bill: PlainBill) {
  const t = useT();
  const { invoice, business } = bill;
  const place = placeOfSupply(bill);
  const { no, date, billTo, billPhone, billAddress, billGstin } = invoice;
  const withColon = (label: string) => <b>{label.replace(/:$/, "")}:</b>;
  return (
    <table>
      <tbody>
        <tr>
          <td>
            {withColon(t("rcp_invoice_no"))} {no}
            <br />
            {withColon(t("rcp_date"))} {fmtDate(date)}
            {place && (
              <div>
                <b>Place of supply:</b> {place}
              </div>
            )}
          </td>
          <td className="wrap-anywhere">
            <b>{t("rcp_bill_to")}</b> {billTo}
            {billPhone && <div>{billPhone}</div>}
            {billAddress && <div>{billAddress}</div>}
            <div>{gstinText(business, billGstin)}</div>
          </td>
        </tr>
      </tbody>
    </table>
  );
}

function Closing(bill: PlainBill) {
  const t = useT();
  const { invoice, business, style, totals, px } = bill;
  const { name, upiId, upiName, qrImage, signatureImage } = business;
  return (
    <>
      <div className="plain-halves">
        <Totals {...bill} />
        <div className="plain-small plain-beside">
          {style.showAmountInWords && (
            <div>
              <b>{t("rcp_amount_words")}</b> {amountInWords(totals.grandTotal)}
            </div>
          )}
          {invoice.note && (
            <div>
              <b>{t("rcp_note")}</b> {invoice.note}
            </div>
          )}
          {style.showQR && (upiId || qrImage) && (
            <div>
              <QrBox upiId={upiId} name={upiName || name} qrImage={qrImage} size={px(110)} />
              {inOneLine("Scan to pay", upiId)}
            </div>
          )}
        </div>
        {style.showSignature && (
          <div className="plain-small self-end pt-4 text-center">
            {signatureImage && <img src={signatureImage} alt="" style={{ maxHeight: 44, maxWidth: 180 }} />}
            <div className="plain-signed">For {name}</div>
            Authorised Signatory
          </div>
        )}
      </div>
      <div className="plain-small plain-grey text-center">
        {inOneLine(style.terms, `Generated by ${APP_NAME}`, "E&OE")}
      </div>
    </>
  );
}
