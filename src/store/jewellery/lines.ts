import { inOneLine } from "@/base/dotted";
import type { JewelleryConfig, JewelleryLine, JewellerySale } from "../records/jewellery";
import type { InvoiceItem, TaxType } from "../records/sales";
import { rateFor } from "./config";
import { jewelleryLineTotals } from "./totals";

// Keeps apart the ids of lines made in the same instant.
let made = 0;

/** An id for a new line. */
export function newLineId(): string {
  made = (made + 1) % 1000;
  const random = Math.random().toString(36).slice(2, 6).padEnd(4, "0");
  return `jl_${Date.now().toString(36)}${made.toString(36)}${random}`;
}

/** A line to fill in, with the shop's own rates. */
export function blankJewelleryLine(config: JewelleryConfig | undefined, metal = "Gold", purity = "22K"): JewelleryLine {
  return {
    id: newLineId(),
    name: "",
    hsn: "7113",
    metal,
    purity,
    grossWt: 0,
    stoneWt: 0,
    pieces: 1,
    metalRate: rateFor(config, metal, purity),
    makingCharge: 0,
    wastagePct: config?.wastageDefault ?? 0,
    stoneValue: 0,
    discount: 0,
    gstRate: config?.defaultGstRate ?? 3,
  };
}

/** Whether a text can be an HSN code. */
export function validateHsnCode(code: string | null | undefined): { valid: true } | { valid: false; warning: string } {
  const digits = (code ?? "").trim();
  if (!digits || /^\d{2,8}$/.test(digits)) return { valid: true };
  return {
    valid: false,
    warning: "HSN code should be 2 to 8 digits (e.g. 7113 for jewellery, 7118 for coins)",
  };
}

/** The first thing that is wrong with a line. */
export function validateJewelleryLine(line: JewelleryLine): { valid: true } | { valid: false; error: string } {
  const rules: [boolean, string][] = [
    [!(Number(line.grossWt) > 0), "Gross weight must be greater than 0"],
    [Number(line.stoneWt) < 0, "Stone weight cannot be negative"],
    [Number(line.stoneWt) > Number(line.grossWt), "Stone weight cannot exceed gross weight"],
    [Number(line.metalRate) < 0, "Metal rate cannot be negative"],
    [Number(line.makingCharge) < 0, "Making charge cannot be negative"],
    [Number(line.discount) < 0, "Discount cannot be negative"],
  ];
  const broken = rules.find(([isBroken]) => isBroken);
  return broken ? { valid: false, error: broken[1] } : { valid: true };
}

/** What a bill is called: the number of its invoice, else the end of its id. */
export const billNumber = ({ id, invoiceNo }: Pick<JewellerySale, "id" | "invoiceNo">) =>
  invoiceNo || id.slice(-6).toUpperCase();

/** The line as the GST invoice shows it. */
export function toInvoiceItem(line: JewelleryLine, taxType: TaxType): InvoiceItem {
  const { netWt, taxable } = jewelleryLineTotals(line, taxType);
  const desc = inOneLine(line.metal, line.purity, netWt > 0 && `Net ${netWt}g`);
  return {
    name: line.name.trim() || line.metal || "Jewellery item",
    hsn: line.hsn || "7113",
    qty: 1,
    rate: taxable,
    gstRate: line.gstRate,
    discount: 0,
    ...(desc && { desc }),
  };
}
