import { inr } from "@/base/money";
import type { LineTotals } from "@/store/gst/gst";
import type { InvoiceItem } from "@/store/records/sales";
import { esc } from "../page/shell";
import type { Bill } from "./classicInvoice";

/** The goods of a bill, with the columns that the print settings ask for. */
export function itemTable({ invoice, style, totals, gst, label }: Bill): string {
  type Column = [head: string, cell: (item: InvoiceItem, line: LineTotals) => string];
  const columns: (Column | false)[] = [
    [label("rcp_qty_head"), (item) => esc(`${item.qty ?? 0} ${item.unit ?? ""}`.trim())],
    style.showRates && [label("rcp_rate_head"), (item) => inr(item.rate)],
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
    return `<tr><td>${at + 1}</td><td>${name(item, line)}</td>${figures.join("")}</tr>`;
  });
  return `<table><thead><tr><th>#</th><th>${label("rcp_item_head")}</th>${shown.map(([head]) => `<th>${head}</th>`).join("")}</tr></thead>
<tbody>
${rows.join("\n")}
</tbody></table>`;
}
