import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { grey } from "../page/blocks";
import { esc } from "../page/shell";
import { bold, figureCell, type JewelleryBill, present, type PricedLine } from "./jewelleryBill";

type Column = [head: string, cell: (line: PricedLine) => string];

const CHARGES: Column[] = [
  ["Rate/g", (line) => inr(line.metalRate)],
  ["Making", (line) => inr(line.sums.makingCharge)],
  ["Wastage", (line) => inr(line.sums.wastageValue)],
  ["Stone", (line) => inr(line.sums.stoneValue)],
];
const GST_RATE: Column = ["GST%", (line) => `${esc(line.gstRate ?? 0)}%`];

/** In percent of the page. A figure that needs more room takes it from the name. */
function widths(amounts: boolean, gst: boolean): number[] {
  if (amounts) return gst ? [3.5, 25.5, 7, 7, 9.5, 9.5, 9.5, 9.5, 7, 12] : [4, 30, 8, 8, 10, 10, 10, 8, 12];
  return gst ? [5, 65, 12, 12, 6] : [5, 71, 12, 12];
}

/** The pieces of a bill with their weights and charges, and what they come to. */
export function proItems({ lines, totals, style: { showAmounts, showItemCode }, gst, label }: JewelleryBill): string {
  const charges = [...(showAmounts ? CHARGES : []), ...(gst ? [GST_RATE] : [])];
  const total: Column = [label("rcp_total_head"), (line) => inr(line.sums.total)];
  const columns: Column[] = [
    ["Gross", (line) => `${esc(line.grossWt)} g`],
    ["Net", (line) => `${line.sums.netWt} g`],
    ...charges,
    ...(showAmounts ? [total] : []),
  ];
  const rows = lines.map((line, at) => {
    const figures = columns.map(([, cell]) => figureCell(cell(line)));
    return `<tr><td class="no muted">${at + 1}</td><td>${itemCell(line, showItemCode)}</td>${figures.join("")}</tr>`;
  });
  const pieces = lines.reduce((sum, line) => sum + (Number(line.pieces) || 1), 0);
  const foot = [
    `<td colspan="2"><b>Total</b> ${grey(`(${pieces} pcs)`)}</td>`,
    figureCell(bold(`${totals.grossWt} g`)),
    figureCell(bold(`${totals.netWt} g`)),
    charges.length > 0 && `<td colspan="${charges.length}"></td>`,
    showAmounts && figureCell(bold(inr(totals.invoiceTotal))),
  ];
  const cols = widths(showAmounts, gst).map((width) => `<col style="width:${width}%">`);
  const heads = columns.map(([head]) => `<th class="num">${head}</th>`);
  return `<table class="ruled items"><colgroup>${cols.join("")}</colgroup>
<thead><tr><th class="no">#</th><th>${label("rcp_item_head")}</th>${heads.join("")}</tr></thead><tbody>
${rows.join("\n")}
<tr class="sum">${present(foot, "")}</tr></tbody></table>`;
}

function itemCell({ metal, purity, hsn, huid, pieces, sums, ...line }: PricedLine, showsHsn: boolean): string {
  const name = line.name?.trim() || metal || "Item";
  const unlessNamed = (word?: string) => word && !name.toLowerCase().includes(String(word).toLowerCase()) && word;
  const details = inOneLine(
    unlessNamed(metal),
    unlessNamed(purity),
    showsHsn && hsn && `HSN ${hsn}`,
    huid && `HUID ${huid}`,
    pieces > 1 && `${pieces} pcs`,
  );
  const below = present([esc(details), sums.discount > 0 && `Less discount: ${inr(sums.discount)}`], "<br>");
  return `<div class="name">${esc(name)}</div>${below && `<div class="details muted">${below}</div>`}`;
}
