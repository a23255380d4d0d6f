import { designPaperMm } from "@/documents/design/measures";
import {
  applyDesignPatch,
  hasDesign,
  resolveInvoiceDesign,
  setBlockEnabled,
  setColumnEnabled,
} from "@/documents/design/model";
import { invoicePaperMm, invoiceStyle } from "@/documents/page/printSettings";
import type { Business } from "@/store/records/business";
import type { BlockId, ColumnId, InvoiceDesign, ReceiptPrefs } from "@/store/records/settings";

export const QUICK_PAPERS = [
  { label: "A4", mm: 210 },
  { label: "A5", mm: 148 },
] as const;

interface QuickSwitch {
  /** The field of the classic settings. */
  key: "showAddress" | "showItemCode" | "showRates" | "showTaxBreakup" | "showAmountInWords" | "showSignature";
  label: string;
  /** What it switches in a design; without either, the design's own `showAddress`. */
  block?: BlockId;
  columns?: readonly ColumnId[];
}

export const QUICK_SWITCHES: readonly QuickSwitch[] = [
  { key: "showAddress", label: "trl_address" },
  { key: "showItemCode", label: "trl_hsn", columns: ["hsn"] },
  { key: "showRates", label: "trl_rates", columns: ["rate"] },
  { key: "showTaxBreakup", label: "trl_tax", block: "summary", columns: ["taxable", "gst"] },
  { key: "showAmountInWords", label: "trl_words", block: "words" },
  { key: "showSignature", label: "trl_signature", block: "signature" },
];

/** The few print settings that are changed while billing. Each `with…` gives what is to be stored. */
export interface QuickSettings {
  paperMm: number;
  accent: string;
  isOn(which: QuickSwitch): boolean;
  withPaper(mm: number): QuickChange;
  withAccent(accent: string): QuickChange;
  withSwitch(which: QuickSwitch, on: boolean): QuickChange;
}

export type QuickChange = { design: InvoiceDesign } | { patch: Partial<ReceiptPrefs> };

/** Those of the design that bills have, else those of the classic bill. */
export function quickSettings(prefs?: ReceiptPrefs | null, business?: Business): QuickSettings {
  return hasDesign(prefs, business)
    ? ofDesign(resolveInvoiceDesign(prefs, business))
    : ofClassic({ ...prefs, kind: "invoice" });
}

function ofClassic(prefs: ReceiptPrefs): QuickSettings {
  const style = invoiceStyle(prefs);
  const change = (fields: Partial<ReceiptPrefs>): QuickChange => ({ patch: { ...fields, kind: "invoice" } });
  return {
    paperMm: invoicePaperMm(prefs),
    accent: style.accent,
    isOn: ({ key }) => style[key],
    withPaper: (paperMm) => change({ paperMm }),
    withAccent: (accent) => change({ accent }),
    withSwitch: ({ key }, on) => change({ [key]: on }),
  };
}

function ofDesign(design: InvoiceDesign): QuickSettings {
  const change = (fields: Partial<InvoiceDesign>) => ({ design: applyDesignPatch(design, fields) });
  return {
    // On its side an A5 sheet is as wide as an A4 one.
    paperMm: design.paper === "a5" ? 148 : designPaperMm(design),
    accent: design.accent,
    isOn: ({ block, columns }) =>
      block ? design.blocks.includes(block) : columns ? design.columns.includes(columns[0]) : design.showAddress,
    withPaper: (mm) => change({ paper: mm === 148 ? "a5" : "a4" }),
    withAccent: (accent) => change({ accent }),
    withSwitch({ block, columns = [] }, on) {
      if (!block && columns.length === 0) return change({ showAddress: on });
      const withBlock = block ? setBlockEnabled(design, block, on) : design;
      return { design: columns.reduce((next, column) => setColumnEnabled(next, column, on), withBlock) };
    },
  };
}
