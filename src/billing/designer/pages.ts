import { invoiceDesignPreview } from "@/documents/design/designHtml";
import { designPaperHmm, designPaperMm } from "@/documents/design/measures";
import { normalizeInvoiceDesign } from "@/documents/design/model";
import { invoiceHTML } from "@/documents/invoice/invoiceHtml";
import { sampleSale } from "@/documents/preview/samples";
import { receiptHTML } from "@/documents/receipt/receiptHtml";
import type { Business } from "@/store/records/business";
import type { ReceiptPrefs } from "@/store/records/settings";
import { designerSample, type SampleInputs } from "./sample";
import type { Mode } from "./sections";
import { shownTitle, type WorkingCopy } from "./workingCopy";

/** All that a sample page is made of. */
export interface Proof extends WorkingCopy {
  inputs: SampleInputs;
  mode: Mode;
  business: Business;
  prefs: ReceiptPrefs;
  qr: string;
  lang: string;
}

const SLIP_HEIGHT_MM = 220;

const sampleOf = ({ inputs, business, design }: Proof) => designerSample(inputs, business, design);

/** The sample slip, for the preview and the test print alike. */
export const slipPage = ({ business, prefs, slip, qr, lang }: Proof): string =>
  receiptHTML(sampleSale(), business, { ...prefs, ...slip } as ReceiptPrefs, qr, lang);

/** The sample bill as a real one would print in the working design. */
export function billPage(proof: Proof): string {
  const { business, prefs, design, qr, lang } = proof;
  return invoiceHTML(sampleOf(proof), business, { ...prefs, invoiceDesign: normalizeInvoiceDesign(design) }, qr, lang);
}

/** The page in the preview, and its paper in millimetres. */
export function previewPage(proof: Proof): { html: string; paperW: number; paperH: number } {
  const { mode, business, prefs, design, slip, qr, lang } = proof;
  if (mode === "receipt") return { html: slipPage(proof), paperW: slip.paperMm || 80, paperH: SLIP_HEIGHT_MM };
  const titled = { ...design, title: shownTitle(proof, mode) };
  return {
    html: invoiceDesignPreview(sampleOf(proof), business, prefs, titled, qr, lang),
    paperW: designPaperMm(design),
    paperH: designPaperHmm(design),
  };
}
