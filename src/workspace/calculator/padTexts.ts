import { counted } from "@/base/counted";
import { inOneLine } from "@/base/dotted";
import { inr } from "@/base/money";
import { asNumber, type BillBreakdown, lineAmount, toNum } from "./arithmetic";
import { type Pad, takesCash, type TapeLine } from "./pad";

/** A number on its way, with Indian commas; zeros and decimals stay as they were typed. */
export const grouped = (text: string) =>
  (text || "0").replace(/^[^.]*/, (whole) => whole.replace(/\B(?=(\d\d)*\d{3}$)/g, ","));

/** What the display says: what is being typed, the figure, and a line of help. */
export function displayOf(pad: Pad, bill: BillBreakdown): { label: string; value: string; sub: string } {
  if (takesCash(pad)) return { label: "Cash received", value: grouped(pad.cash), sub: `Bill total ${inr(bill.total)}` };
  const value = grouped(pad.entry);
  if (pad.tab === "gst") {
    const rate = `at ${asNumber(pad.terms.gstRate)}%`;
    return pad.terms.gstMode === "incl"
      ? { label: "Amount with GST", value, sub: `GST inside ${rate}` }
      : { label: "Amount before GST", value, sub: `GST on top ${rate}` };
  }
  if (pad.step === "rate") {
    const amount = lineAmount(pad.qty, toNum(pad.entry));
    return { label: "Rate per item", value, sub: `${pad.qty} x ${value} = ${inr(amount)}` };
  }
  const sub = pad.tape.length > 0 ? `${counted(pad.tape.length, "line")} on this bill` : "Type the amount, then Add";
  return { label: pad.step === "qty" ? "Quantity" : "Item amount", value, sub };
}

/** What a bill total is made of: "2 lines · ₹50 off · GST ₹36". */
export const billFacts = ({ tape }: Pad, { discount, tax }: BillBreakdown) =>
  inOneLine(counted(tape.length, "line"), discount > 0 && `${inr(discount)} off`, tax > 0 && `GST ${inr(tax)}`);

/** The way from the amount entered to what the customer pays. */
export const breakdownOf = ({ terms }: Pad, bill: BillBreakdown): [string, string][] => [
  ["Amount entered", inr(bill.subtotal)],
  ["Discount given", (bill.discount > 0 ? "- " : "") + inr(bill.discount)],
  [terms.gstMode === "incl" ? "Amount after discount" : "Taxable value", inr(bill.taxable)],
  [`GST at ${asNumber(terms.gstRate)}%`, inr(bill.tax)],
  ["CGST", inr(bill.cgst)],
  ["SGST", inr(bill.sgst)],
  ["IGST", inr(bill.igst)],
];

/** What a line of the tape is called. */
export function captionOf({ kind, qty, rate }: TapeLine): string {
  if (kind === "gst") return "GST entry";
  return qty === undefined ? "Item" : `${qty} x ${inr(rate)}`;
}
