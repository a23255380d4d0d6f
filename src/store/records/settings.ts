/** The saved look of the designed invoice. The designer adds and completes its fields. */
export interface InvoiceDesign {
  layout?: string;
  [field: string]: unknown;
}

export interface InvoiceTemplate {
  id: string;
  name: string;
  design: InvoiceDesign;
  updatedAt: string;
}

/** How invoices are numbered. */
export interface InvoicePrefs {
  prefix: string;
  pad: number;
}

export const DEFAULT_INVOICE_PREFS: InvoicePrefs = { prefix: "INV-", pad: 4 };

/** How receipts and bills are printed. Any field may be missing. */
export interface ReceiptPrefs {
  title?: string;
  showQR?: boolean;
  footer?: string;
  kind?: "receipt" | "invoice";
  paperMm?: number;
  accent?: string;
  showLogo?: boolean;
  showAddress?: boolean;
  showTimestamp?: boolean;
  showAmounts?: boolean;
  showRates?: boolean;
  showAmountInWords?: boolean;
  showSignature?: boolean;
  showTaxBreakup?: boolean;
  showItemCode?: boolean;
  divider?: string;
  fontScale?: number;
  invoiceDesign?: InvoiceDesign;
  [field: string]: unknown;
}

/** What fills the print settings that a business left open. */
export const RECEIPT_DEFAULTS = {
  kind: "receipt",
  paperMm: 80,
  accent: "#0f2e28",
  showLogo: false,
  showAddress: true,
  showTimestamp: true,
  showAmounts: true,
  showRates: true,
  showAmountInWords: false,
  showSignature: false,
  showTaxBreakup: true,
  showItemCode: false,
  divider: "dashed",
  fontScale: 1,
} as const satisfies ReceiptPrefs;
