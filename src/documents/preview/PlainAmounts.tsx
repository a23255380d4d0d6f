import { memo } from "react";
import { inr, inrRate } from "@/base/money";
import { useT } from "@/language/useT";
import { lineTotals } from "@/store/gst/gst";
import type { InvoiceItem, TaxType } from "@/store/records/sales";
import { billExtras } from "../invoice/amounts";
import type { Bill } from "../invoice/bill";

/** Everything that the parts of a bill on the screen share. */
export type PlainBill = Omit<Bill, "label">;

/** The table of goods. */
export function Goods({ invoice, style, gst }: PlainBill) {
  const { showRates, showAmounts, showItemCode } = style;
  const heads = ["#", "Item", "Qty", showRates && "Rate", gst && "GST%", "Taxable", showAmounts && "Total"];
  const shows = { gst, showRates, showAmounts, showItemCode };
  return (
    <table>
      <thead>
        <tr>
          {heads.map(
            (head, at) =>
              head && (
                <th key={head} className={at > 1 ? "plain-figure" : undefined}>
                  {head}
                </th>
              ),
          )}
        </tr>
      </thead>
      <tbody>
        {invoice.items.map((item, at) => (
          <GoodsRow key={at} place={at + 1} item={item} taxType={invoice.taxType} {...shows} />
        ))}
      </tbody>
    </table>
  );
}

interface GoodsRowProps extends Record<"gst" | "showRates" | "showAmounts" | "showItemCode", boolean> {
  place: number;
  item: InvoiceItem;
  taxType: TaxType;
}

// Of two hundred lines, a key changes one.
const GoodsRow = memo(function GoodsRow({
  place,
  item,
  taxType,
  gst,
  showRates,
  showAmounts,
  showItemCode,
}: GoodsRowProps) {
  const line = lineTotals(item, taxType);
  return (
    <tr>
      <td>{place}</td>
      <td className="wrap-anywhere">
        {item.name}
        {item.unit && <span className="plain-grey"> ({item.unit})</span>}
        {showItemCode && item.hsn && <div className="plain-grey">HSN: {item.hsn}</div>}
        {line.discount > 0 && <div className="plain-grey">Disc: {inr(line.discount)}</div>}
      </td>
      <td className="plain-figure">{item.qty}</td>
      {showRates && <td className="plain-figure">{inrRate(item.rate)}</td>}
      {gst && <td className="plain-figure">{item.gstRate ?? 0}%</td>}
      <td className="plain-figure">{inr(line.taxable)}</td>
      {showAmounts && <td className="plain-figure">{inr(line.total)}</td>}
    </tr>
  );
});

/** What the goods come to. */
export function Totals({ invoice, style, totals, gst, px }: PlainBill) {
  const t = useT();
  const grand = { fontSize: px(17), fontWeight: 700 };
  if (!style.showTaxBreakup)
    return (
      <div className="plain-figure" style={grand}>
        {inr(totals.grandTotal)}
      </div>
    );

  const row = (label: string, amount: number, look?: typeof grand) => (
    <tr key={label} style={look}>
      <td>{label}</td>
      <td className="plain-figure">{inr(amount)}</td>
    </tr>
  );
  return (
    <table>
      <tbody>
        {row(gst ? t("rcp_taxable_value") : "Subtotal", totals.taxable)}
        {gst &&
          (invoice.taxType === "igst"
            ? row("IGST", totals.igst)
            : [row("CGST", totals.cgst), row("SGST", totals.sgst)])}
        {billExtras(invoice, totals).map(([label, amount]) => row(label, amount))}
        {row(t("rcp_grand_total"), totals.grandTotal, grand)}
      </tbody>
    </table>
  );
}
