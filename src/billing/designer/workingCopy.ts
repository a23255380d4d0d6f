import { designFromPrefs, normalizeInvoiceDesign, sameDesign } from "@/documents/design/model";
import { type PrintStyle, receiptStyle } from "@/documents/page/printSettings";
import type { Business } from "@/store/records/business";
import type { InvoiceDesign, ReceiptPrefs } from "@/store/records/settings";
import type { Mode } from "./sections";

/** What Save would store. */
export interface WorkingCopy {
  design: InvoiceDesign;
  /** The typed document title. It has no undo, and enters the design only on saving. */
  titleEntry: string;
  slip: PrintStyle;
}

const SLIP_FIELDS = [
  ...(["kind", "paperMm", "title", "footer", "showQR", "showTimestamp", "showAmounts", "showRates"] as const),
  ...(["showItemCode", "showTaxBreakup", "divider", "fontScale", "accent", "showLogo", "logo"] as const),
];

/** Left open, these are off on a slip and on in a bill. To store the slip's value would take them off the bills. */
const ON_FOR_BILLS = ["showAmountInWords", "showSignature", "showItemCode"] as const;

/** The design as it is stored: valid, and under the typed title. */
export const designToStore = ({ design, titleEntry }: WorkingCopy): InvoiceDesign =>
  normalizeInvoiceDesign({ ...design, title: titleEntry || design.title });

/** The slip's settings as they are stored. */
export function slipToStore(slip: PrintStyle, prefs: ReceiptPrefs): ReceiptPrefs {
  const patch = { ...slip } as ReceiptPrefs;
  for (const field of ON_FOR_BILLS) if (prefs[field] == null) delete patch[field];
  return patch;
}

/** Whether the design or the slip differs from what the business prints with. */
export function isUnsaved(copy: WorkingCopy, prefs: ReceiptPrefs, business: Business): boolean {
  const storedSlip = receiptStyle(prefs);
  return (
    !sameDesign(designToStore(copy), designFromPrefs(prefs, business)) ||
    SLIP_FIELDS.some((field) => copy.slip[field] !== storedSlip[field])
  );
}

/** The title in the preview and in its field. A test print has the design's own. */
export const shownTitle = ({ design, titleEntry }: WorkingCopy, mode: Mode): string =>
  titleEntry || (mode === "bill" ? "BILL OF SUPPLY" : design.title || "TAX INVOICE");
