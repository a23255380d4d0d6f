import { inr, inrRate } from "@/base/money";
import type { InvoiceTotals, LineTotals } from "@/store/gst/gst";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { settledRows } from "../page/returnRows";
import { esc } from "../page/shell";
import type { Bill } from "./bill";

/** The goods of a bill, with the columns that the print settings ask for. */
export function itemTable({ invoice, style, totals, gst, label }: Bill): string {
  type Column = [head: string, cell: (item: InvoiceItem, line: LineTotals) => string];
  const columns: (Column | false)[] = [
    [label("rcp_qty_head"), (item) => esc(`${item.qty ?? 0} ${item.unit ?? ""}`.trim())],
    style.showRates && [label("rcp_rate_head"), (item) => inrRate(item.rate)],
    gst && ["GST%", (item) => `${esc(item.gstRate ?? 0)}%`],
    style.showTaxBreakup && [label("rcp_taxable_head"), (_, line) => inr(line.taxable)],
    style.showAmounts && [label("rcp_total_head"), (_, line) => inr(line.total)],
  ];
  const shown = columns.filter((column) => column !== false);

  const name = (item: InvoiceItem, line: LineTotals) => {
    const below = [
      esc(item.desc),
      line.discount > 0 && `Disc: ${inr(line.discount)}`,
      style.showItemCode && item.hsn && `HSN: ${esc(item.hsn)}`,
    ];
    return esc(item.name) + below.map((text) => (text ? `<br><span class="muted">${text}</span>` : "")).join("");
  };
  const rows = (invoice.items ?? []).map((item, at) => {
    const line = totals.lines[at];
    const figures = shown.map(([, cell]) => `<td class="num">${cell(item, line)}</td>`);
    return `<tr><td>${at + 1}</td><td class="text">${name(item, line)}</td>${figures.join("")}</tr>`;
  });
  return `<table class="ruled"><thead><tr><th>#</th><th>${label("rcp_item_head")}</th>${shown.map(([head]) => `<th class="num">${head}</th>`).join("")}</tr></thead>
<tbody>
${rows.join("\n")}
</tbody></table>`;
}

type Extra = [name: string, amount: number];

/** What stands between the goods and the grand total: the charges that a bill has, and its round-off. */
export function billExtras({ shipping, packaging, otherCharges }: Invoice, { roundOff }: InvoiceTotals): Extra[] {
  const charge = (name: string, amount = 0): Extra[] => (Number.isFinite(amount) && amount > 0 ? [[name, amount]] : []);
  const charges = [
    ...charge("Shipping", shipping),
    ...charge("Packaging", packaging),
    ...charge("Other charges", otherCharges),
  ];
  return roundOff ? [...charges, ["Round off", roundOff]] : charges;
}

/** What the goods come to, line by line down to the grand total. */
export function totalsTable({ invoice, style, totals, gst, label }: Bill): string {
  const textRow = (name: string, amount: string) => `<tr><td>${name}</td><td class="num">${amount}</td></tr>`;
  const row = (name: string, amount: number) => textRow(name, inr(amount));
  const extras = billExtras(invoice, totals).map(([name, amount]) => row(name, amount));
  const taxes =
    invoice.taxType === "igst" ? row("IGST", totals.igst) : row("CGST", totals.cgst) + row("SGST", totals.sgst);
  return `<table class="totals">
${style.showTaxBreakup ? row(gst ? label("rcp_taxable_value") : "Subtotal", totals.taxable) : ""}
${style.showTaxBreakup && gst ? taxes : ""}
${totals.cess > 0 ? row("Cess", totals.cess) : ""}
${extras.join("\n")}
<tr class="grand"><td>${label("rcp_grand_total")}</td><td class="num">${inr(totals.grandTotal)}</td></tr>
${settledRows(invoice)
  .map((returned) => textRow(...returned))
  .join("\n")}
</table>`;
}
