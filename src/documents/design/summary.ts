import { inr } from "@/base/money";
import { gstStatusOf } from "@/store/gst/gst";
import type { Invoice } from "@/store/records/sales";
import { billExtras } from "../invoice/amounts";
import { COMPOSITION_LINE } from "../invoice/closing";
import { esc } from "../page/shell";
import { bankBox, exchangeBox, paymentsBox } from "./settlement";
import { stacked, type Line, type Sheet } from "./sheet";
import { afterExchange, jewelleryBreakdown, taxesOf } from "./sums";

const SETTLEMENT = ["exchange", "paystatus", "bank"] as const;

/** The blocks about money. The boxes stand beside the summary where they can, and then not in their own places. */
export function amountBlocks(sheet: Sheet) {
  const { design, business } = sheet;
  const boxes = { exchange: exchangeBox(sheet), paystatus: paymentsBox(sheet), bank: bankBox(sheet) };
  const composition = stacked([gstStatusOf(business) === "composition" && COMPOSITION_LINE], "small composition");
  const table = (rows: Line[]) => `<table class="summary">${rows.filter(Boolean).join("")}</table>${composition}`;

  // A bill without its summary still has to say what is to be paid.
  if (!design.blocks.includes("summary")) return { ...boxes, summary: "", afterItems: table(rowsToPay(sheet)) };

  const summary = table([...rowsOfParts(sheet), ...rowsToPay(sheet)]);
  const beside = SETTLEMENT.map((id) => (design.blocks.includes(id) ? boxes[id] : "")).join("");
  if (design.layout === "center" || !(beside || composition)) return { ...boxes, summary, afterItems: "" };
  const split = `<div class="split"><div class="settlement">${beside}</div><div class="amounts">${summary}</div></div>`;
  return { exchange: "", paystatus: "", bank: "", summary: split, afterItems: "" };
}

const row = (name: string, amount: string, className = "") =>
  `<tr${className && ` class="${className}"`}><td>${name}</td><td class="num">${amount}</td></tr>`;
const less = (amount: number) => `- ${inr(amount)}`;

function rowsOfParts({ invoice, totals, gst, label }: Sheet): Line[] {
  const signed = ([name, amount]: [string, number]) => row(name, amount < 0 ? less(-amount) : inr(amount));
  return [
    ...jewelleryBreakdown(invoice.items ?? [], totals).map(signed),
    // The taxable value is without the discount: below it, the rows would not add up to the grand total.
    totals.discount > 0 && row("Discount", less(totals.discount)),
    row(gst ? label("rcp_taxable_value") : "Subtotal", inr(totals.taxable)),
    ...taxesOf(invoice).map((tax) => gst && row(tax.toUpperCase(), inr(totals[tax]))),
    totals.cess > 0 && row("Cess", inr(totals.cess)),
    ...billExtras(invoice, totals).map(signed),
  ];
}

function rowsToPay({ invoice, totals, label }: Sheet): Line[] {
  const { credit, payable, excess } = afterExchange(invoice, totals);
  const grandTotal = row(label("rcp_grand_total"), inr(totals.grandTotal), "grand");
  if (credit <= 0) return [grandTotal];
  return [
    grandTotal,
    row(`Less: Exchange Credit (${esc(oldGoods(invoice))})`, less(credit)),
    row("Net Payable", inr(payable), "grand"),
    excess > 0 && row("Excess Credit (Refund / Customer Ledger)", inr(excess)),
  ];
}

function oldGoods({ exchange, exchangeDesc }: Invoice): string {
  if (!exchange) return exchangeDesc || "Trade-in / Old Goods";
  const { metal, grossWt, purity, rate } = exchange;
  const facts = [grossWt && `${grossWt}g`, purity, rate && `@ ₹${rate}/g`].filter(Boolean).join(" ");
  return (metal || "Old Goods") + (facts && ` (${facts})`);
}
