import type { BlockId, ColumnAlign, ColumnId, InvoiceDesign } from "@/store/records/settings";

interface Look<Id> {
  id: Id;
  name: string;
  desc: string;
}

/** The ways to head a page. */
export const INV_LAYOUTS: readonly Look<InvoiceDesign["layout"]>[] = [
  { id: "classic", name: "Classic", desc: "Centered company header, bordered table — the familiar GST invoice." },
  { id: "light", name: "Light", desc: "Airy and almost borderless; hairlines do the separating." },
  { id: "bubble", name: "Bubble", desc: "Rounded cards with soft accent-tinted panels." },
  { id: "wave", name: "Wave", desc: "Coloured header band with a wave divider beneath it." },
  { id: "folder", name: "Folder", desc: "Header styled like a folder tab holding the bill." },
  { id: "center", name: "Center", desc: "Fully centered composition — logo, details and totals." },
  { id: "dual", name: "Dual", desc: "Company left, invoice tag right — a two-column header." },
  { id: "lines", name: "Lines", desc: "Ruled document style — separators instead of boxes." },
  { id: "compact", name: "Compact", desc: "Tight paddings and dense rows — fits long bills on a page." },
];

/** The ways to draw the table of goods. */
export const INV_TABLES: readonly Look<InvoiceDesign["table"]>[] = [
  { id: "light", name: "Light", desc: "No header fill, thin separators between rows." },
  { id: "boxed", name: "Boxed", desc: "Full grid borders — the traditional ledger look." },
  { id: "bold", name: "Bold", desc: "Strong accent header band with a thick rule." },
  { id: "striped", name: "Striped", desc: "Alternating row tint for easy scanning." },
  { id: "bubble", name: "Bubble", desc: "Each row a rounded card with breathing room." },
  { id: "column", name: "Column", desc: "Vertical rules between columns, ledger style." },
  { id: "compact", name: "Compact", desc: "Minimal padding, small type, hairline rows." },
];

export const INV_FONTS: readonly { id: InvoiceDesign["font"]; name: string; stack: string }[] = [
  { id: "helvetica", name: "Helvetica / Arial", stack: "Arial,Helvetica,sans-serif" },
  { id: "serif", name: "Georgia / Times", stack: "Georgia,'Times New Roman',Times,serif" },
  { id: "mono", name: "Courier", stack: "'Courier New',ui-monospace,SFMono-Regular,Menlo,monospace" },
  { id: "rounded", name: "Segoe UI", stack: "'Segoe UI',system-ui,-apple-system,'Helvetica Neue',sans-serif" },
];

/** The blocks of a page, in the order in which one that is switched on finds its place. */
export const INV_BLOCKS: readonly BlockId[] = [
  "header",
  "docmeta",
  "billto",
  "shipto",
  "items",
  "summary",
  "exchange",
  "words",
  "paystatus",
  "bank",
  "note",
  "terms",
  "hsn",
  "qr",
  "signature",
  "footer",
  "generated",
];

/** All of them in that order, but for a few. */
export const blocksBut = (...few: BlockId[]): BlockId[] => INV_BLOCKS.filter((id) => !few.includes(id));

interface Column {
  id: ColumnId;
  name: string;
  /** Cannot be switched off. */
  always?: boolean;
  money?: boolean;
  /** Its share of the table's width. */
  weight: number;
  align: ColumnAlign;
}

/** The columns of the table of goods, in the order in which one that is switched on finds its place. */
export const INV_COLUMNS: readonly Column[] = [
  { id: "sr", name: "#", weight: 5, align: "center" },
  { id: "item", name: "Item", always: true, weight: 30, align: "left" },
  { id: "hsn", name: "HSN / SAC", weight: 12, align: "left" },
  { id: "qty", name: "Qty", weight: 9, align: "right" },
  { id: "gross", name: "Gross Wt", weight: 9, align: "right" },
  { id: "net", name: "Net Wt", weight: 9, align: "right" },
  { id: "rateG", name: "Rate / g", money: true, weight: 12, align: "right" },
  { id: "making", name: "Making", money: true, weight: 11, align: "right" },
  { id: "wastage", name: "Wastage", money: true, weight: 11, align: "right" },
  { id: "stone", name: "Stone", money: true, weight: 10, align: "right" },
  { id: "rate", name: "Rate", money: true, weight: 12, align: "right" },
  { id: "disc", name: "Discount", money: true, weight: 10, align: "right" },
  { id: "gst", name: "GST %", weight: 8, align: "right" },
  { id: "cess", name: "Cess %", weight: 8, align: "right" },
  { id: "taxable", name: "Taxable", money: true, weight: 14, align: "right" },
  { id: "amount", name: "Amount", money: true, weight: 15, align: "right" },
];
