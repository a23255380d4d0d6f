import { expect, it } from "vitest";
import type { ReceiptPrefs } from "@/store/records/settings";
import { INV_DESIGN_DEFAULTS } from "../design/defaults";
import { invoicePaperMm, invoiceStyle, paperWidthMm, receiptStyle } from "./printSettings";

it.each<[ReceiptPrefs | undefined, receipt: number, invoice: number]>([
  [undefined, 80, 210],
  [{ kind: "receipt", paperMm: 69 }, 58, 210],
  [{ kind: "receipt", paperMm: 70 }, 80, 210],
  [{ kind: "invoice", paperMm: 99 }, 148, 210],
  [{ kind: "invoice", paperMm: 199 }, 148, 148],
  [{ kind: "invoice", paperMm: 200 }, 210, 210],
])("finds the paper for %o", (prefs, receipt, invoice) => {
  expect([paperWidthMm(prefs), invoicePaperMm(prefs)]).toEqual([receipt, invoice]);
});

it("fills in what a shop left open, for a receipt and for a bill", () => {
  const prefs: ReceiptPrefs = { footer: "Thanks", showSignature: undefined, invoiceDesign: INV_DESIGN_DEFAULTS };
  expect(receiptStyle(prefs)).toMatchObject({ footer: "Thanks", kind: "receipt", showSignature: false, showQR: true });
  expect(receiptStyle(prefs)).not.toHaveProperty("invoiceDesign");
  expect(invoiceStyle(prefs)).toMatchObject({
    kind: "invoice",
    showSignature: true,
    showItemCode: true,
    showLogo: false,
  });
});
