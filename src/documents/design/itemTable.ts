import { inOneLine } from "@/base/dotted";
import { inr, inrRate } from "@/base/money";
import type { LineTotals } from "@/store/gst/gst";
import type { InvoiceItem } from "@/store/records/sales";
import type { ColumnId } from "@/store/records/settings";
import { grey } from "../page/blocks";
import { spaced } from "../page/scriptFonts";
import { esc } from "../page/shell";
import { colWidthPercents, defaultColAlign } from "./measures";
import { stacked, type Sheet } from "./sheet";
import { netWeight, weightTotals } from "./sums";
import { tableCss } from "./tableCss";

const NONE = "—";
const money = (amount?: number) => (Number.isFinite(amount) ? inr(amount) : NONE);
const measured = (amount: number | undefined, sign: string) => (Number.isFinite(amount) ? `${amount}${sign}` : NONE);

/** A head that begins with "rcp_" is a key of the dictionary. */
const HEADS: Record<ColumnId, string> = {
  sr: "#",
  item: "rcp_item_head",
  hsn: "HSN/SAC",
  qty: "rcp_qty_head",
  gross: "Gross",
  net: "Net",
  rateG: "Rate/g",
  making: "Making",
  wastage: "Wastage",
  stone: "Stone",
  rate: "rcp_rate_head",
  disc: "Disc.",
  gst: "GST%",
  cess: "Cess%",
  taxable: "rcp_taxable_head",
  amount: "rcp_total_head",
};

type Cell = (item: InvoiceItem, line: LineTotals, at: number, shown: ColumnId[]) => string;

const CELLS: Record<ColumnId, Cell> = {
  sr: (_item, _line, at) => grey(`${at + 1}`),
  item: (item, { discount }, _at, shown) =>
    stacked([esc(item.name)], "name") +
    stacked(
      [
        esc(
          inOneLine(
            item.metal,
            item.purity,
            !shown.includes("hsn") && item.hsn && `HSN ${item.hsn}`,
            item.huid && `HUID ${item.huid}`,
          ),
        ),
        !shown.includes("qty") && pieces(item),
        esc(item.desc),
        discount > 0 && !shown.includes("disc") && `Disc: ${inr(discount)}`,
      ],
      "sub",
    ),
  hsn: ({ hsn }) => esc(hsn) || NONE,
  qty: ({ qty, unit }) => esc(qty ?? 0) + (unit ? ` ${grey(esc(unit))}` : ""),
  gross: ({ grossWt, unit, qty }) => measured(grossWt ?? (unit === "g" ? qty : undefined), " g"),
  net: (item) => measured(netWeight(item), " g"),
  rateG: ({ metalRate, rate }) => inr(metalRate ?? rate),
  making: ({ makingCharge }) => money(makingCharge),
  wastage: ({ wastageValue, wastagePct }) =>
    Number.isFinite(wastageValue) ? inr(wastageValue) : measured(wastagePct, "%"),
  stone: ({ stoneValue }) => money(stoneValue),
  rate: ({ rate }) => inrRate(rate),
  disc: (_, { discount }) => (discount > 0 ? inr(discount) : NONE),
  gst: ({ gstRate }) => measured(gstRate ?? 0, "%"),
  cess: ({ cessRate }) => (cessRate ? measured(cessRate, "%") : NONE),
  taxable: (_, { taxable }) => inr(taxable),
  amount: (_, { total }) => `<b>${inr(total)}</b>`,
};

/** How many pieces a line has where no column says so: its weights and charges are those of one. */
const pieces = ({ qty, unit, rate }: InvoiceItem) =>
  qty !== 1 && unit !== "g" && esc(`${qty ?? 0} ${!unit || unit === "pc" ? "pcs" : unit} × ${inrRate(rate)}`);

/** The goods of a bill, and the styles that fit their table to the paper. */
export function itemTable(sheet: Sheet): { html: string; css: string } {
  const { invoice, design, totals, gst, label } = sheet;
  const needed: Partial<Record<ColumnId, boolean>> = { gst, cess: gst && totals.cess > 0, disc: totals.discount > 0 };
  const shown = design.columns.filter((id) => needed[id] ?? true);
  const items = invoice.items ?? [];

  const heads = shown.map((id) => (HEADS[id].startsWith("rcp_") ? label(HEADS[id]) : HEADS[id]));
  const rows = items.map((item, at) => shown.map((id) => CELLS[id](item, totals.lines[at], at, shown)));
  const sums = shown.includes("gross") || shown.includes("net") ? weightSums(sheet, items, shown) : [];

  const alignOf = (id: ColumnId) => design.colAlign[id] ?? defaultColAlign(id);
  const classes = shown.map((id) => (id === "item" ? "item" : alignOf(id)));
  const cell = (html: string, column: number) => `<td class="${classes[column]}">${html}</td>`;
  // Stripes go by class: a PDF puts rows of its own between the sheets.
  const body = rows.map((row, at) => `<tr class="row${at % 2 ? " even" : ""}">${row.map(cell).join("")}</tr>`);
  if (!rows.length) body.push(`<tr class="row"><td class="center muted" colspan="${shown.length}">No items</td></tr>`);
  if (sums.length) body.push(`<tr class="row sum">${labelOverNumber(sums.map(cell), shown).join("")}</tr>`);

  const head = shown.map((id, at) => `<th class="${alignOf(id)}" style="${spaced(heads[at], 0.4)}">${heads[at]}</th>`);
  const isSized = shown.some((id) => (design.colWidth[id] ?? "normal") !== "normal");
  const widths = isSized
    ? colWidthPercents(shown, design.colWidth).map((share) => `<col style="width:${share}%">`)
    : [];
  const figures = shown.flatMap((id, at) =>
    id === "item" ? [] : [{ head: heads[at], cells: [...rows, sums].map((row) => row[at] ?? "") }],
  );
  return {
    html: `<table class="goods">${isSized ? `<colgroup>${widths.join("")}</colgroup>` : ""}<thead><tr>${head.join("")}</tr></thead><tbody>\n${body.join("\n")}\n</tbody></table>`,
    css: tableCss(sheet, figures),
  };
}

function weightSums({ totals }: Sheet, items: InvoiceItem[], shown: ColumnId[]): string[] {
  const { pieces, gross, net } = weightTotals(items);
  const sum = (text: string) => `<b class="sum">${text}</b>`;
  const sums: Partial<Record<ColumnId, string>> = {
    item: `<b>Total</b>${grey(` (${pieces} pcs)`)}`,
    gross: sum(`${gross} g`),
    net: sum(`${net} g`),
    amount: sum(inr(totals.total)),
  };
  return shown.map((id) => sums[id] ?? "");
}

/** "Total" takes the cell of the row's number as well, where the two are neighbours. */
function labelOverNumber(cells: string[], shown: ColumnId[]): string[] {
  const [number, item] = [shown.indexOf("sr"), shown.indexOf("item")];
  if (number < 0 || Math.abs(number - item) > 1) return cells;
  return cells.map((cell, at) => (at === number ? "" : at === item ? cell.replace("<td", '<td colspan="2"') : cell));
}
