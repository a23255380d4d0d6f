/** The parts of the control panel, in the order of their tabs. */
export const DESIGNER_SECTIONS = [
  { id: "business", label: "Business Details", desc: "Company branding, legal name, GSTIN, PAN and header details" },
  { id: "customer", label: "Customer Details", desc: "Buyer information, billing address, ship-to and state code" },
  { id: "meta", label: "Invoice Metadata", desc: "Document title, numbering prefix, dates and reverse charge (RCM)" },
  { id: "items", label: "Items & Columns", desc: "Table visual style, visible columns, density and widths" },
  { id: "taxes", label: "GST & Taxes", desc: "Tax regime (CGST/SGST vs IGST), Cess and HSN summary table" },
  { id: "discounts", label: "Discounts & Charges", desc: "Trade discounts, freight/shipping and packaging fees" },
  { id: "payments", label: "Payment & Bank Details", desc: "Bank accounts, IFSC, UPI ID and scan-to-pay QR code" },
  { id: "terms", label: "Footer & Signatures", desc: "Terms, declarations, signatory box and thank you note" },
  {
    id: "style",
    label: "Design & Typography",
    desc: "Curated brand accents, typography scale, paper size and margins",
  },
  { id: "templates", label: "Presets & Templates", desc: "Industry-tailored design templates and saved presets" },
] as const;

export type SectionId = (typeof DESIGNER_SECTIONS)[number]["id"];

export const MODE_TITLES = {
  invoice: "GST Tax Invoice",
  bill: "Bill of Supply",
  receipt: "Thermal POS Slip",
  templates: "Templates & Presets",
};

export type Mode = keyof typeof MODE_TITLES;

/** Which document the preview shows, and which section the panel. */
export interface Place {
  mode: Mode;
  section: SectionId;
}

/** Where the tab of a document leads. */
export const atMode = ({ section }: Place, mode: Mode): Place => ({
  mode,
  section: section === "templates" ? "business" : section,
});

/** Where the tab of a section leads. */
export function atSection({ mode }: Place, section: SectionId): Place {
  if (section === "templates") return { mode: "templates", section };
  return { mode: mode === "templates" ? "invoice" : mode, section };
}
