import { expect, it } from "vitest";
import { type CalculatorName, CALCULATORS, openingTexts } from "./further";

const rows = (name: CalculatorName, typed: Record<string, string>) =>
  CALCULATORS[name].rows({ ...openingTexts(CALCULATORS[name]), ...typed });

it.each<[CalculatorName, Record<string, string>, string]>([
  ["Jewellery", {}, "12.000 g | ₹86,400 | ₹12,096 | ₹98,496 | ₹2,954.88 | ₹1,01,450.88"],
  [
    "Jewellery",
    { oldGold: "5000" },
    "12.000 g | ₹86,400 | ₹12,096 | ₹98,496 | ₹2,954.88 | ₹1,01,450.88 | - ₹5,000 | ₹96,450.88",
  ],
  [
    "Jewellery",
    { stone: "13", stoneValue: "1000", oldGold: "2000" },
    "0.000 g | ₹0 | ₹0 | ₹1,000 | ₹30 | ₹1,030 | - ₹2,000 | ₹0",
  ],
  ["Jewellery", { stone: "-1", making: "-5", gst: "" }, "12.500 g | ₹90,000 | ₹1,800 | ₹91,800 | ₹0 | ₹91,800"],
  ["EMI", {}, "₹10,379 | ₹6,22,751 | ₹1,22,751"],
  ["EMI", { months: "" }, "₹0 | ₹0 | ₹0"],
  ["SIP", {}, "₹6,00,000 | ₹5,61,695 | ₹11,61,695"],
  ["SIP", { years: "10000" }, "₹60,00,00,000 | — | —"],
  ["Margin", {}, "₹150 | 27.3% | 37.5%"],
  ["Margin", { sell: "0" }, "-₹400 | 0.0% | -100.0%"],
  ["Margin", { sell: "375" }, "-₹25 | -6.7% | -6.3%"],
  ["Discount", {}, "₹199.80 | ₹799.20"],
  ["Discount", { off: "120" }, "₹999 | ₹0"],
  ["Discount", { off: "-5" }, "₹0 | ₹999"],
  ["Breakeven", {}, "₹200 | 250 units/mo"],
  ["Breakeven", { cost: "301" }, "₹199 | 252 units/mo"],
  ["Breakeven", { price: "10.2", cost: "10" }, "₹0.20 | 2,50,000 units/mo"],
  ["Breakeven", { cost: "500" }, "₹0 | —"],
])("%s with %j", (name, typed, figures) => {
  expect(rows(name, typed).map((row) => row.value)).toEqual(figures.split(" | "));
});

it("names the GST on jewellery as it was typed", () => {
  expect(["3.0", ""].map((gst) => rows("Jewellery", { gst })[4]!.label)).toEqual(["GST (3.0%)", "GST (%)"]);
});
