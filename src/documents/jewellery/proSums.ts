import { fmtDate } from "@/base/dates";
import { inOneLine } from "@/base/dotted";
import { groupBy } from "@/base/lists";
import { inr, round2 } from "@/base/money";
import { oldGoldWeight } from "@/store/jewellery/totals";
import type { OldGoldExchange } from "@/store/records/jewellery";
import { grey } from "../page/blocks";
import { esc } from "../page/shell";
import {
  bold,
  figureCell,
  type JewelleryBill,
  lessRow,
  present,
  settlementRows,
  sumRow,
  taxesOf,
} from "./jewelleryBill";

/** What old gold, an advance and the payments leave of the bill. */
export function settlementTable(bill: JewelleryBill): string {
  const { oldGold, payments } = bill.sale;
  const weighed = oldGold && present([weights(oldGold), oldGold.rate && inr(oldGold.rate)], " × ");
  const name = present(["Old gold exchange", oldGold && grey(`(${esc(inOneLine(weighed, oldGold.note))})`)], " ");
  const [only] = payments.length === 1 ? payments : [];
  const received = only && esc(`Received via ${inOneLine(only.mode, only.ref)} on ${fmtDate(only.date)}`);
  return `<table class="totals">${settlementRows(bill, { oldGold: name, paid: "Paid till date" })}
${received ? `<tr><td colspan="2" class="muted">${received}</td></tr>` : ""}</table>`;
}

/** The weight before the rate is the one that was paid for, so that the buyer can check the amount. */
function weights(oldGold: OldGoldExchange): string {
  const net = oldGoldWeight(oldGold);
  return net === Number(oldGold.grossWt) ? `${net} g` : `${oldGold.grossWt} g, net ${net} g`;
}

/** From the metal to the grand total. */
export function amountsTable({ sale, lines, totals, style: { showTaxBreakup }, gst, label }: JewelleryBill): string {
  const charge = (name: string, amount: number) => amount > 0 && sumRow(name, amount);
  const rates = [...new Set(lines.map(({ gstRate }) => Number(gstRate) || 0))];
  const taxes = taxesOf(sale).map(({ name, field, share }) =>
    sumRow(rates.length === 1 ? `${name} @ ${rates[0] * share}%` : name, totals[field]),
  );
  return `<table class="totals">${present([
    showTaxBreakup && sumRow("Metal value", totals.metalValue),
    charge("Wastage", totals.wastage),
    charge("Making charges", totals.making),
    charge("Stone value", totals.stoneValue),
    lessRow("Discount", totals.discount),
    showTaxBreakup && sumRow(gst ? label("rcp_taxable_value") : "Subtotal", totals.taxable, "key"),
    showTaxBreakup && gst && present(taxes),
    sumRow(label("rcp_grand_total"), totals.invoiceTotal, "grand"),
  ])}</table>`;
}

/** The payments one by one, when there are several. */
export function paymentsTable({ sale: { payments }, totals }: JewelleryBill): string {
  if (payments.length < 2) return "";
  const rows = payments.map(({ date, mode, ref, amount }) => {
    const texts = [fmtDate(date), mode, ref || "—"].map((text) => `<td>${esc(text)}</td>`);
    return `<tr>${texts.join("")}${figureCell(inr(amount))}</tr>`;
  });
  return `<table class="ruled"><thead><tr><th>Payment date</th><th>Mode</th><th>Reference</th><th class="num">Amount</th></tr></thead><tbody>
${rows.join("\n")}
<tr class="sum"><td colspan="3"><b>Total received</b></td>${figureCell(bold(inr(totals.paid)))}</tr></tbody></table>`;
}

/** Value and tax for each HSN code and rate. */
export function hsnSummary({ sale, lines, totals, style, gst }: JewelleryBill): string {
  if (!gst || !style.showTaxBreakup || !(totals.taxable > 0)) return "";
  const columns = [{ name: "Taxable value", field: "taxable" } as const, ...taxesOf(sale)];
  const groups = groupBy(lines, ({ hsn, gstRate }) => `${esc(hsn || "-")} ${grey(`@ ${Number(gstRate) || 0}%`)}`);
  const rows = [...groups].map(([code, group]) => {
    const sums = columns.map(({ field }) => group.reduce((sum, line) => round2(sum + line.sums[field]), 0));
    return `<tr><td>${code}</td>${sums.map((sum) => figureCell(inr(sum))).join("")}</tr>`;
  });
  const heads = columns.map(({ name }) => `<th class="num">${name}</th>`);
  const foot = columns.map(({ field }) => figureCell(bold(inr(totals[field]))));
  return `<div class="hsn"><table class="ruled"><thead><tr><th>HSN</th>${heads.join("")}</tr></thead><tbody>
${rows.join("\n")}
<tr class="sum"><td><b>Total</b></td>${foot.join("")}</tr></tbody></table></div>`;
}
