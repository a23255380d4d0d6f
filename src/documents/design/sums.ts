import { round2 } from "@/base/money";
import type { InvoiceTotals } from "@/store/gst/gst";
import { netWeightOf, round3 } from "@/store/jewellery/totals";
import type { Invoice, InvoiceItem } from "@/store/records/sales";
import { figure } from "./sheet";

/** The metal in one piece, in grams; nothing for goods that are not weighed. */
export function netWeight({ netWt, grossWt, stoneWt }: InvoiceItem): number | undefined {
  return netWt ?? (Number.isFinite(grossWt) ? netWeightOf(figure(grossWt), figure(stoneWt)) : undefined);
}

/** The weights and charges of a line are those of one piece. */
const overAllPieces = (items: InvoiceItem[], ofOne: (item: InvoiceItem) => unknown) =>
  items.reduce((sum, item) => sum + figure(ofOne(item)) * figure(item.qty, 1), 0);

/** How many pieces a bill has, and what they weigh. */
export const weightTotals = (items: InvoiceItem[]) => ({
  pieces: round3(overAllPieces(items, () => 1)),
  gross: round2(overAllPieces(items, (item) => item.grossWt)),
  net: round2(overAllPieces(items, netWeight)),
});

/**
 * What the price of the jewellery on a bill is made of. Other goods, a bargain and whole rupees stand in a row of their
 * own, so that the parts come to the price.
 */
export function jewelleryBreakdown(items: InvoiceItem[], { lines }: InvoiceTotals): [name: string, amount: number][] {
  const sum = (ofOne: (item: InvoiceItem) => unknown) => round2(overAllPieces(items, ofOne));
  const metal = (item: InvoiceItem) => figure(item.metalRate) * figure(netWeight(item));
  const parts: [string, number][] = [
    ["Metal value", sum(metal)],
    ["Wastage", sum((item) => item.wastageValue ?? round2((metal(item) * figure(item.wastagePct)) / 100))],
    ["Making charges", sum((item) => item.makingCharge)],
    ["Stone value", sum((item) => item.stoneValue)],
  ];
  const shown = parts.filter(([, amount]) => amount > 0);
  const price = lines.reduce((all, line) => all + line.gross, 0);
  const other = round2(shown.reduce((left, [, amount]) => left - amount, price));
  return shown.length > 0 && other !== 0 ? [...shown, ["Other amounts", other]] : shown;
}

/** What old goods take off a bill, what is left to pay, and what the shop owes when they are worth more. */
export function afterExchange({ exchange, exchangeCredit }: Invoice, { grandTotal }: InvoiceTotals) {
  const credit = round2(figure(exchange?.value ?? exchangeCredit));
  return { credit, payable: Math.max(round2(grandTotal - credit), 0), excess: round2(credit - grandTotal) };
}

/** How far a bill is paid. The balance is negative when the buyer paid ahead. */
export function paymentState(invoice: Invoice, totals: InvoiceTotals) {
  const payments = Array.isArray(invoice.payments) ? invoice.payments : [];
  const advance = round2(figure(invoice.advanceAdjusted));
  const received = round2(payments.reduce((sum, { amount }) => sum + figure(amount), 0));
  const paid = round2(figure(invoice.paidAmount, received + advance));
  const returned = round2(figure(invoice.returned));
  const refunded = round2(figure(invoice.refunded));
  const balance = round2(afterExchange(invoice, totals).payable - returned - paid + refunded);
  const isSettled = balance <= 0 && paid + returned > 0;
  const status = invoice.paymentStatus || (isSettled ? "paid" : paid > 0 ? "partial" : "unpaid");
  return { payments, advance, paid, status, balance };
}

export type Taxed = Pick<InvoiceTotals, "taxable" | "cgst" | "sgst" | "igst">;

/** The tax of a bill for each HSN code and rate, in the order in which they first occur. */
export function hsnGroups(items: InvoiceItem[], { lines }: InvoiceTotals) {
  const groups = new Map<string, Taxed & { hsn: string; rate: number }>();
  items.forEach((item, at) => {
    const [hsn, rate] = [item.hsn || "-", figure(item.gstRate)];
    const key = `${hsn}@${rate}`;
    const added = (field: keyof Taxed) => round2((groups.get(key)?.[field] ?? 0) + lines[at][field]);
    groups.set(key, {
      hsn,
      rate,
      taxable: added("taxable"),
      cgst: added("cgst"),
      sgst: added("sgst"),
      igst: added("igst"),
    });
  });
  return [...groups.values()];
}

/** The taxes that a bill names: one between two states, two within one. */
export const taxesOf = ({ taxType }: Invoice) =>
  taxType === "igst" ? (["igst"] as const) : (["cgst", "sgst"] as const);
