import { roundPaise } from "@/base/money";

export type DiscountKind = "flat" | "pct";
/** GST comes on top of the amount, or is inside it already. */
export type GstMode = "excl" | "incl";
/** Within the state, or to another one. */
export type GstSplit = "intra" | "inter";

/** A number, or a text that may read as one. */
type Figure = number | string;

export interface BillInput {
  subtotal: Figure;
  discountKind: DiscountKind;
  discountValue: Figure;
  gstRate: Figure;
  gstMode: GstMode;
  gstSplit: GstSplit;
}

export interface GstBreakdown {
  taxable: number;
  tax: number;
  cgst: number;
  sgst: number;
  igst: number;
  total: number;
}

export interface BillBreakdown extends GstBreakdown {
  subtotal: number;
  discount: number;
}

/** A figure as a number; 0 when the whole of it does not read as one. */
export const asNumber = (figure: Figure) => Number(figure) || 0;

/** The same, and never below 0. */
export const atLeastZero = (figure: Figure) => Math.max(0, asNumber(figure));

/** Rupees rounded to paise. Unlike `round2` of the books it gives no nudge: 1.005 becomes 1.00. */
export const toPaise = (rupees: Figure) => roundPaise(asNumber(rupees)) || 0;

/** The number that a text begins with, else 0. */
export function toNum(text: string): number {
  const number = Number.parseFloat(text);
  return Number.isFinite(number) ? number : 0;
}

/** What so many cost at a rate. */
export const lineAmount = (qty: Figure, rate: Figure) => toPaise(asNumber(qty) * asNumber(rate));

/** What the customer gets back; below 0 when the cash falls short. */
export const changeDue = (given: Figure, total: Figure) => toPaise(asNumber(given) - asNumber(total));

/** The discount in rupees, never more than the subtotal. */
export function calcDiscount(subtotal: Figure, kind: DiscountKind, value: Figure): number {
  const whole = atLeastZero(toPaise(subtotal));
  const asked = atLeastZero(value);
  return toPaise(Math.min(whole, kind === "pct" ? (whole * Math.min(100, asked)) / 100 : asked));
}

/** The GST on top of an amount or inside it, and whose it is. CGST and SGST always add up to the tax. */
export function calcGst(amount: Figure, rate: Figure, mode: GstMode, split: GstSplit): GstBreakdown {
  const entered = atLeastZero(toPaise(amount));
  const percent = atLeastZero(rate);
  const tax = toPaise((entered * percent) / (mode === "incl" ? 100 + percent : 100));
  const taxable = mode === "incl" ? toPaise(entered - tax) : entered;
  const total = toPaise(taxable + tax);
  if (split === "inter") return { taxable, tax, cgst: 0, sgst: 0, igst: tax, total };
  const cgst = toPaise(tax / 2);
  return { taxable, tax, cgst, sgst: toPaise(tax - cgst), igst: 0, total };
}

/** A whole bill: the discount comes off first, then GST. */
export function calcBill(input: BillInput): BillBreakdown {
  const subtotal = atLeastZero(toPaise(input.subtotal));
  const discount = calcDiscount(subtotal, input.discountKind, input.discountValue);
  return { subtotal, discount, ...calcGst(subtotal - discount, input.gstRate, input.gstMode, input.gstSplit) };
}
