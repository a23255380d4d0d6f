import { RECEIPT_DEFAULTS, type ReceiptPrefs } from "@/store/records/settings";

/** Print settings with nothing left open, ready to draw a page from. */
export interface PrintStyle {
  title: string;
  footer: string;
  logo?: string;
  terms?: string;
  kind: string;
  /** Paper width as chosen, in millimetres. */
  paperMm: number;
  /** Always "#" and six hexadecimal digits, so that it may stand in a style. */
  accent: string;
  showQR: boolean;
  showLogo: boolean;
  showAddress: boolean;
  showTimestamp: boolean;
  showAmounts: boolean;
  showRates: boolean;
  showAmountInWords: boolean;
  showSignature: boolean;
  showTaxBreakup: boolean;
  showItemCode: boolean;
  divider: string;
  fontScale: number;
  jewelleryDesign: string;
}

const RECEIPT = { title: "", showQR: true, footer: "", jewelleryDesign: "pro", ...RECEIPT_DEFAULTS };

/** What a bill on a sheet has switched on unless the shop switched it off. */
const INVOICE = { kind: "invoice", paperMm: 210, showAmountInWords: true, showSignature: true, showItemCode: true };

/** The print settings of a receipt, each open field filled in. */
export function receiptStyle(prefs?: ReceiptPrefs | null): PrintStyle {
  const { invoiceDesign: _, ...chosen } = chosenFields(prefs);
  const style = { ...RECEIPT, ...chosen } as PrintStyle;
  return { ...style, accent: safeColour(style.accent) };
}

/** The print settings of a bill on a sheet, each open field filled in. */
export function invoiceStyle(prefs?: ReceiptPrefs | null): PrintStyle {
  return receiptStyle({ ...INVOICE, ...chosenFields(prefs) } as ReceiptPrefs);
}

/** The width of the paper that the settings ask for: a roll of 58 or 80 mm, A5 (148) or A4 (210). */
export function paperWidthMm(prefs?: ReceiptPrefs | null): 58 | 80 | 148 | 210 {
  const { kind, paperMm } = receiptStyle(prefs);
  if (kind === "receipt") return paperMm >= 70 ? 80 : 58;
  return paperMm >= 200 ? 210 : 148;
}

/** The width of the sheet for a bill: A5 when the settings say so, else A4, also for settings made for a roll. */
export function invoicePaperMm(prefs?: ReceiptPrefs | null): 148 | 210 {
  const { kind, paperMm } = invoiceStyle(prefs);
  return kind === "invoice" && paperMm >= 100 && paperMm < 200 ? 148 : 210;
}

function chosenFields(prefs?: ReceiptPrefs | null): ReceiptPrefs {
  return Object.fromEntries(Object.entries(prefs ?? {}).filter(([, value]) => value !== undefined && value !== null));
}

/** Settings may come from an imported backup, and a colour goes into the page's styles as it stands. */
function safeColour(colour: unknown): string {
  return typeof colour === "string" && /^#[0-9a-f]{6}$/i.test(colour) ? colour : RECEIPT_DEFAULTS.accent;
}
