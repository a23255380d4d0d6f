import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { billNumber } from "@/store/jewellery/lines";
import { classicCss, classicHead } from "../invoice/classicInvoice";
import { closing, payment } from "../invoice/closing";
import { grey } from "../page/blocks";
import { esc, shell } from "../page/shell";
import {
  buyerTax,
  figureCell,
  type JewelleryBill,
  lessRow,
  present,
  type PricedLine,
  settlementRows,
  sumRow,
  taxesOf,
} from "./jewelleryBill";

/** A jewellery bill in one column, in the manner of the classic invoice. */
export function classicBill(bill: JewelleryBill): string {
  const { sale, totals, title, qr, paperMm, px } = bill;
  const oldGold = present(["Old gold", sale.oldGold?.note && grey(esc(sale.oldGold.note))], " ");
  const body = present([
    classicHead(bill, title),
    parties(bill),
    items(bill),
    closing(bill, {
      totals: `${amounts(bill)}<table class="totals">${settlementRows(bill, { oldGold, paid: "Paid" })}</table>`,
      amount: totals.payable,
      note: sale.note,
      payment: payment(bill, qr),
    }),
  ]);
  const css = `${classicCss(bill, paperMm)}
.key{font-size:${px(16)}px;font-weight:bold}
${paperMm < 200 ? `.items{font-size:${px(10)}px}` : ""}`;
  return shell(`Invoice ${sale.invoiceNo || sale.id}`, body, true, css, paperMm);
}

function parties(bill: JewelleryBill): string {
  const { sale, label } = bill;
  const number = [
    `<b>${label("rcp_invoice_no")}</b> ${esc(billNumber(sale))}`,
    `<b>${label("rcp_date")}</b> ${esc(present([fmtDate(sale.date), sale.time], " "))}`,
  ];
  const buyer = [
    `<b>${label("rcp_bill_to")}</b> ${esc(sale.customer)}`,
    esc(sale.custPhone),
    esc(sale.custAddress),
    buyerTax(bill),
  ];
  return `<table class="ruled"><tr><td style="width:46%">${present(number, "<br>")}</td><td class="text">${present(buyer, "<br>")}</td></tr></table>`;
}

function items({ lines, totals, style: { showAmounts }, gst, label }: JewelleryBill): string {
  type Column = [head: string, cell: (line: PricedLine) => string];
  const offered: (Column | false)[] = [
    showAmounts && ["Rate/g", (line) => inr(line.metalRate)],
    showAmounts && ["Making", (line) => inr(line.sums.makingCharge)],
    showAmounts && ["Stone", (line) => inr(line.sums.stoneValue)],
    gst && ["GST%", (line) => `${esc(line.gstRate ?? 0)}%`],
    showAmounts && [label("rcp_total_head"), (line) => inr(line.sums.total)],
  ];
  const columns = offered.filter((column) => !!column);
  const rows = lines.map((line, at) => {
    const figures = [`${line.sums.netWt}g`, ...columns.map(([, cell]) => cell(line))].map(figureCell);
    return `<tr><td>${at + 1}</td><td class="text">${itemName(line)}</td>${figures.join("")}</tr>`;
  });
  const heads = ["Net wt", ...columns.map(([head]) => head)].map((head) => `<th class="num">${head}</th>`);
  const rest = columns.length > 0 ? `<td colspan="${columns.length}"></td>` : "";
  return `<table class="ruled items"><thead><tr><th>#</th><th>Item</th>${heads.join("")}</tr></thead><tbody>
${rows.join("\n")}
<tr class="sum muted"><td></td><td>Total net weight</td>${figureCell(`${totals.netWt}g`)}${rest}</tr>
</tbody></table>`;
}

function itemName({ name, metal, purity, huid, hsn, pieces }: PricedLine): string {
  const called = name?.trim() || inOneLine(metal, purity, huid && `HUID ${huid}`) || "Item";
  return present(
    [esc(called), hsn && `<br>${grey(`HSN: ${esc(hsn)}`)}`, pieces > 1 && ` ${grey(`×${esc(pieces)}`)}`],
    "",
  );
}

function amounts({ sale, totals, style: { showTaxBreakup }, gst, label }: JewelleryBill): string {
  const charges = [
    sumRow("Metal value", totals.metalValue),
    sumRow("Wastage", totals.wastage),
    sumRow("Making charges", totals.making),
    sumRow("Stone value", totals.stoneValue),
  ];
  return `<table class="totals">${present([
    showTaxBreakup && present(charges),
    lessRow("Discount", totals.discount),
    showTaxBreakup && sumRow(gst ? label("rcp_taxable_value") : "Subtotal", totals.taxable),
    showTaxBreakup && gst && present(taxesOf(sale).map(({ name, field }) => sumRow(name, totals[field]))),
    sumRow(label("rcp_grand_total"), totals.invoiceTotal, "grand"),
  ])}</table>`;
}
