import { calcEMI, calcSIP } from "@/base/loans";
import { inr } from "@/base/money";
import type { TextKey } from "@/language/texts";
import { asNumber, atLeastZero } from "./arithmetic";

type Input = { opening: string; step?: number } & ({ label: string } | { textKey: TextKey });

interface ResultRow {
  label: string;
  value: string;
  main?: boolean;
}

/** A few fields, and what follows from the texts in them. */
export interface Calculator<Name extends string = string> {
  inputs: Record<Name, Input>;
  rows(typed: Record<Name, string>): ResultRow[];
  canReset?: boolean;
}

const calculator = <Name extends string>(whole: Calculator<Name>): Calculator => whole;
const row = (label: string, rupees: number): ResultRow => ({
  label,
  value: Number.isFinite(rupees) ? inr(rupees) : "—",
});
const main = (label: string, rupees: number): ResultRow => ({ ...row(label, rupees), main: true });
const percent = (part: number, whole: number) => `${(whole > 0 ? (part / whole) * 100 : 0).toFixed(1)}%`;

const jewellery = calculator({
  inputs: {
    gross: { label: "Gross weight (g)", opening: "12.5", step: 0.001 },
    stone: { label: "Stone weight (g)", opening: "0.5", step: 0.001 },
    rate: { label: "Rate / gram (₹)", opening: "7200" },
    making: { label: "Making %", opening: "12" },
    wastage: { label: "Wastage %", opening: "2" },
    stoneValue: { label: "Stone value (₹)", opening: "0" },
    gst: { label: "GST %", opening: "3" },
    oldGold: { label: "Old gold exchange (₹)", opening: "0" },
  },
  rows(typed) {
    const weight = atLeastZero(atLeastZero(typed.gross) - atLeastZero(typed.stone));
    const metal = weight * atLeastZero(typed.rate);
    const wastage = (metal * atLeastZero(typed.wastage)) / 100;
    const making = (metal * atLeastZero(typed.making)) / 100;
    const taxable = metal + wastage + making + atLeastZero(typed.stoneValue);
    const gst = (taxable * atLeastZero(typed.gst)) / 100;
    const oldGold = atLeastZero(typed.oldGold);
    const exchange = [
      { label: "Less: Old gold exchange", value: `- ${inr(oldGold)}` },
      main("Net Payable", atLeastZero(taxable + gst - oldGold)),
    ];
    return [
      { label: "Net weight", value: `${weight.toFixed(3)} g` },
      row("Metal value", metal),
      row("Making + Wastage", making + wastage),
      row("Taxable value", taxable),
      row(`GST (${typed.gst}%)`, gst),
      main("Estimated Grand Total", taxable + gst),
      ...(oldGold > 0 ? exchange : []),
    ];
  },
});

const loan = calculator({
  inputs: {
    loan: { textKey: "ca_loan", opening: "500000" },
    rate: { textKey: "ca_rate_pct", opening: "9" },
    months: { textKey: "ca_months", opening: "60" },
  },
  rows(typed) {
    const { emi, total, interest } = calcEMI(asNumber(typed.loan), asNumber(typed.rate), asNumber(typed.months));
    return [main("Monthly EMI", emi), row("Total payable", total), row("Interest", interest)];
  },
});

const saving = calculator({
  inputs: {
    monthly: { textKey: "ca_monthly", opening: "5000" },
    rate: { textKey: "ca_return_pct", opening: "12" },
    years: { textKey: "ca_years", opening: "10" },
  },
  rows(typed) {
    const { invested, gains, value } = calcSIP(asNumber(typed.monthly), asNumber(typed.rate), asNumber(typed.years));
    return [row("Invested", invested), row("Est. gains", gains), main("Maturity value", value)];
  },
});

const margin = calculator({
  inputs: { cost: { textKey: "ca_cost", opening: "400" }, sell: { label: "Sell ₹", opening: "550" } },
  rows(typed) {
    const [cost, sell] = [asNumber(typed.cost), asNumber(typed.sell)];
    return [
      main("Profit per unit", sell - cost),
      { label: "Margin", value: percent(sell - cost, sell) },
      { label: "Markup", value: percent(sell - cost, cost) },
    ];
  },
});

const discount = calculator({
  inputs: { mrp: { label: "MRP ₹", opening: "999" }, off: { label: "Discount %", opening: "20" } },
  rows(typed) {
    const mrp = asNumber(typed.mrp);
    const price = mrp * (1 - Math.min(100, atLeastZero(typed.off)) / 100);
    return [row("You save", mrp - price), main("Sale price", price)];
  },
});

const breakeven = calculator({
  inputs: {
    fixed: { label: "Fixed cost / month ₹", opening: "50000" },
    price: { label: "Price / unit ₹", opening: "500" },
    cost: { textKey: "ca_cost", opening: "300" },
  },
  canReset: true,
  rows(typed) {
    const contribution = asNumber(typed.price) - asNumber(typed.cost);
    // The computer makes a little less than 0.20 of 10.20 − 10, which must not cost one more unit.
    const units = contribution > 0 ? Math.ceil(Number((asNumber(typed.fixed) / contribution).toPrecision(11))) : 0;
    return [
      row("Contribution / unit", contribution),
      { label: "Breakeven units", value: units > 0 ? `${units.toLocaleString("en-IN")} units/mo` : "—", main: true },
    ];
  },
});

/** The small calculators below the keypad, in the order of their chips. */
export const CALCULATORS = {
  Jewellery: jewellery,
  EMI: loan,
  SIP: saving,
  Margin: margin,
  Discount: discount,
  Breakeven: breakeven,
};

export type CalculatorName = keyof typeof CALCULATORS;

/** What stands in a calculator's fields when it opens. */
export const openingTexts = ({ inputs }: Calculator): Record<string, string> =>
  Object.fromEntries(Object.entries(inputs).map(([name, { opening }]) => [name, opening]));
