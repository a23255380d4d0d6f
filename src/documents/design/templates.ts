import type { InvoiceDesign } from "@/store/records/settings";
import { blocksBut } from "./choices";

export interface IndustryTemplate {
  id: string;
  name: string;
  badge: string;
  desc: string;
  /** The fields that it sets; `applyDesignPatch` leaves the others as they are. */
  patch: Partial<InvoiceDesign>;
}

/** Ready-made starting points, one for each kind of business or bill. */
export const INV_INDUSTRY_TEMPLATES: readonly IndustryTemplate[] = [
  {
    id: "classic",
    name: "Classic GST Invoice",
    badge: "Legal Std",
    desc: "Clean, conventional tax invoice with centered company header, full boxed ledger table, and complete GST breakup.",
    patch: {
      layout: "classic",
      table: "boxed",
      accent: "#0f2e28",
      font: "helvetica",
      density: "normal",
      columns: ["sr", "item", "hsn", "qty", "rate", "taxable", "gst", "amount"],
      blocks: blocksBut("shipto"),
    },
  },
  {
    id: "retail",
    name: "Modern Retail Invoice",
    badge: "Counter POS",
    desc: "Optimized for fast-paced retail checkout: compact striped rows, highlighted scan-to-pay QR, and ink blue accent.",
    patch: {
      layout: "dual",
      table: "striped",
      accent: "#1d4ed8",
      font: "rounded",
      density: "compact",
      columns: ["sr", "item", "qty", "rate", "disc", "taxable", "amount"],
      blocks: blocksBut("shipto", "exchange", "bank", "note", "terms"),
    },
  },
  {
    id: "jewellery",
    name: "Jewellery Invoice",
    badge: "Luxury & Bullion",
    desc: "Weight-wise table (gross & net), per-gram rate, making/wastage/stone breakdowns, hallmark certification, and gold tone.",
    patch: {
      layout: "dual",
      table: "boxed",
      accent: "#7c2d12",
      font: "serif",
      density: "normal",
      columns: ["sr", "item", "gross", "net", "rateG", "making", "wastage", "stone", "gst", "amount"],
      blocks: blocksBut("shipto"),
    },
  },
  {
    id: "wholesale",
    name: "Wholesale Invoice",
    badge: "B2B Ledger",
    desc: "High-density ledger with HSN/SAC codes, trade discounts, Cess %, ship-to consignee, and bank transfer credentials.",
    patch: {
      layout: "dual",
      table: "column",
      accent: "#0f2e28",
      font: "helvetica",
      density: "compact",
      columns: ["sr", "item", "hsn", "qty", "rate", "disc", "taxable", "gst", "cess", "amount"],
      blocks: blocksBut("note", "hsn", "qr"),
    },
  },
  {
    id: "services",
    name: "Service Invoice",
    badge: "Professional",
    desc: "Airy ruled layout tailored for consulting, digital services, and SAC codes with rich multi-line descriptions.",
    patch: {
      layout: "lines",
      table: "light",
      accent: "#0e7a4f",
      font: "helvetica",
      density: "relaxed",
      columns: ["sr", "item", "hsn", "qty", "rate", "taxable", "gst", "amount"],
      blocks: blocksBut("shipto", "exchange"),
    },
  },
  {
    id: "minimal",
    name: "Minimal Invoice",
    badge: "Ink Saver",
    desc: "Pure monochrome typography, hairline borders, no tint backgrounds, zero wasted ink, and generous whitespace.",
    patch: {
      layout: "light",
      table: "light",
      accent: "#000000",
      font: "helvetica",
      density: "normal",
      margin: "narrow",
      columns: ["sr", "item", "qty", "rate", "taxable", "amount"],
      blocks: ["header", "docmeta", "billto", "items", "summary", "words", "paystatus", "signature", "footer"],
    },
  },
  {
    id: "thermal",
    name: "A5 Receipt",
    badge: "Half Page",
    desc: "Short receipt on an A5 sheet with centered branding, monospace tabular numbers, itemized rows, and scan-to-pay QR.",
    patch: {
      layout: "center",
      table: "compact",
      accent: "#000000",
      font: "mono",
      density: "compact",
      paper: "a5",
      scale: 0.9,
      columns: ["item", "qty", "rate", "amount"],
      blocks: ["header", "docmeta", "items", "summary", "words", "paystatus", "hsn", "qr", "footer"],
    },
  },
  {
    id: "exchange",
    name: "Exchange & Buyback Invoice",
    badge: "Retail & Trade-in",
    desc: "Dual layout with new billed items table plus dedicated old-goods trade-in valuation and net payable calculation.",
    patch: {
      layout: "dual",
      table: "boxed",
      accent: "#7c2d12",
      font: "helvetica",
      density: "normal",
      columns: ["sr", "item", "hsn", "qty", "rate", "taxable", "gst", "amount"],
      blocks: blocksBut("shipto", "hsn", "qr"),
    },
  },
  {
    id: "clinic",
    name: "Clinic / Healthcare",
    badge: "Medical",
    desc: "Soft rounded layout with space for patient notes, diagnostic items, and follow-up terms.",
    patch: {
      layout: "bubble",
      table: "light",
      accent: "#1d4ed8",
      font: "rounded",
      columns: ["sr", "item", "hsn", "qty", "rate", "amount"],
      blocks: blocksBut("shipto", "exchange", "words", "bank"),
    },
  },
];
