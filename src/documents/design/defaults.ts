import type { InvoiceDesign } from "@/store/records/settings";
import { blocksBut } from "./choices";

export const INV_DESIGN_DEFAULTS: Readonly<InvoiceDesign> = {
  v: 1,
  layout: "classic",
  table: "boxed",
  font: "helvetica",
  accent: "#0f2e28",
  paper: "a4",
  orientation: "portrait",
  margin: "normal",
  scale: 1,
  density: "normal",
  title: "",
  tagline: "ORIGINAL FOR RECIPIENT",
  blocks: blocksBut("shipto", "bank"),
  columns: ["sr", "item", "qty", "rate", "gst", "taxable", "amount"],
  colAlign: {},
  colWidth: {},
  showLogo: false,
  logoPos: "auto",
  showAddress: true,
  showContact: true,
  showGstin: true,
  showPan: false,
  showCin: false,
  signatureLabel: "Authorised Signatory",
  footer: "",
  terms: "",
};

export const INV_JEWELLERY_DEFAULTS: Readonly<InvoiceDesign> = {
  ...INV_DESIGN_DEFAULTS,
  layout: "dual",
  font: "serif",
  accent: "#7c2d12",
  title: "TAX INVOICE",
  blocks: blocksBut("shipto"),
  columns: ["sr", "item", "gross", "net", "rateG", "making", "wastage", "stone", "gst", "amount"],
  colAlign: { gross: "right", net: "right", rateG: "right", making: "right", wastage: "right", stone: "right" },
  colWidth: { sr: "narrow", item: "wide" },
  showLogo: true,
  footer: "Thank you for your business!",
  terms:
    "Exchange within 7 days with the original invoice. Goods once sold are not returnable. Subject to local jurisdiction.",
};
