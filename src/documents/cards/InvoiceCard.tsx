import type { CSSProperties } from "react";
import { fullAddress } from "@/base/address";
import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr, inrRate } from "@/base/money";
import { useT } from "@/language/useT";
import { gstStatusOf, invoiceTotals, type LineTotals } from "@/store/gst/gst";
import type { Business } from "@/store/records/business";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { useBiz } from "@/store/useBiz";
import { billExtras } from "../invoice/amounts";
import { COMPOSITION_LINE } from "../invoice/closing";
import { sellerOn } from "../invoice/sellerOn";
import { docTitle, gstinText } from "../page/blocks";
import { settledRows } from "../page/returnRows";
import { letterSpacing } from "../page/scriptFonts";
import { GREY, GreyText, Heading, Pairs, Paper, TABLE, Total } from "./cardParts";

/** An invoice as one picture. It ends on the same grand total as the printed bill. */
export function InvoiceCard({ inv, business }: { inv: Invoice; business: Business }) {
  const t = useT();
  const lang = useBiz((state) => state.lang);
  const seller = sellerOn(inv, business);
  const title = docTitle(seller, lang);
  const totals = invoiceTotals(inv);
  const extras = billExtras(inv, totals);

  return (
    <Paper width={560} margin={24}>
      <Heading name={seller.name} size={24}>
        <GreyText>{inOneLine(fullAddress(seller), seller.phone, gstinText(seller, seller.gstin))}</GreyText>
        <div style={{ marginTop: 4, fontSize: 14, fontWeight: 800, letterSpacing: letterSpacing(title, 2) }}>
          {title}
        </div>
      </Heading>
      <div style={{ display: "grid", gap: 10, marginTop: 12 }}>
        <div style={{ display: "flex", justifyContent: "space-between", gap: 24 }}>
          <div style={{ flex: "none" }}>
            <div style={{ fontWeight: 700 }}>{inv.no}</div>
            {fmtDate(inv.date)}
          </div>
          <div style={{ textAlign: "right" }}>
            <div style={{ fontWeight: 700 }}>{inv.billTo}</div>
            {gstinText(seller, inv.billGstin)}
          </div>
        </div>
        <Items items={inv.items} lines={totals.lines} />
        {extras.length > 0 && <Pairs long="label" rows={extras.map(([name, amount]) => [name, inr(amount)])} />}
        <Total label={t("dc_grand_total")} amount={inr(totals.grandTotal)} size={17} />
        <Pairs long="label" rows={settledRows(inv)} />
        {gstStatusOf(seller) === "composition" && <GreyText>{COMPOSITION_LINE}</GreyText>}
      </div>
    </Paper>
  );
}

const cell = (textAlign: "left" | "center" | "right"): CSSProperties => ({
  padding: "5px 6px",
  border: "1px solid #c4c4c0",
  verticalAlign: "baseline",
  textAlign,
  whiteSpace: textAlign === "left" ? "normal" : "nowrap",
});

function Items({ items, lines }: { items: InvoiceItem[]; lines: LineTotals[] }) {
  return (
    <table style={TABLE}>
      <thead>
        <tr style={{ background: "#f0f0ee" }}>
          <th style={cell("left")}>Item</th>
          <th style={cell("center")}>Qty</th>
          <th style={cell("right")}>Rate</th>
          <th style={cell("center")}>GST%</th>
          <th style={cell("right")}>Total</th>
        </tr>
      </thead>
      <tbody>
        {items.map(({ name, unit, qty, rate, gstRate }, at) => (
          <tr key={at}>
            <td style={cell("left")}>
              {unit ? `${name} (${unit})` : name}
              {lines[at].discount > 0 && (
                <div style={{ color: GREY, fontSize: 10 }}>Discount: {inr(lines[at].discount)}</div>
              )}
            </td>
            <td style={cell("center")}>{qty}</td>
            <td style={cell("right")}>{inrRate(rate)}</td>
            <td style={cell("center")}>{gstRate ?? 0}%</td>
            <td style={cell("right")}>{inr(lines[at].total)}</td>
          </tr>
        ))}
      </tbody>
    </table>
  );
}
