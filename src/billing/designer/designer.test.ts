import { describe, expect, it } from "vitest";
import { readNumber } from "@/base/figures";
import { INV_DESIGN_DEFAULTS } from "@/documents/design/defaults";
import { designFromPrefs } from "@/documents/design/model";
import { invoiceStyle, receiptStyle } from "@/documents/page/printSettings";
import { invoiceTotals } from "@/store/gst/gst";
import { type Business, EMPTY_BUSINESS } from "@/store/records/business";
import type { ReceiptPrefs } from "@/store/records/settings";
import { textOf } from "@/test/textOf";
import { type History, redone, stepped, undone } from "./history";
import { billPage, previewPage, type Proof } from "./pages";
import { draggedWidth, firstWidth } from "./panelWidth";
import { designerSample, firstInputs } from "./sample";
import { atMode, atSection } from "./sections";
import { designToStore, isUnsaved, slipToStore } from "./workingCopy";

const trader: Business = { ...EMPTY_BUSINESS, name: "Navrangi Traders", type: "Wholesale", gstin: "27AAAPN0000A1ZU" };
const jeweller: Business = { ...trader, type: "Jewellery" };
const composition: Business = { ...trader, gstStatus: "composition" };

function opened(business = trader, prefs: ReceiptPrefs = {}): Proof {
  const copy = { design: designFromPrefs(prefs, business), titleEntry: "", slip: receiptStyle(prefs) };
  return { ...copy, inputs: firstInputs(business), mode: "invoice", business, prefs, qr: "", lang: "en" };
}

it("undoes the last 40 changes, and redoes nothing after a new one", () => {
  const withFooter = (footer: number | string) => ({ ...INV_DESIGN_DEFAULTS, footer: String(footer) });
  let history: History = { past: [], design: withFooter(0), future: [] };
  for (let step = 1; step <= 41; step++) history = stepped(history, withFooter(step));
  for (let step = 1; step <= 45; step++) history = undone(history);
  expect(history.design.footer).toBe("1");
  history = redone(redone(history));
  expect(history.design.footer).toBe("3");
  history = redone(stepped(history, withFooter("new")));
  expect([history.design.footer, undone(history).design.footer]).toEqual(["new", "3"]);
});

describe("saving", () => {
  const prefs: ReceiptPrefs = { accent: "#1D4ED8", paperMm: 80, footer: "Come again" };
  const start = opened(trader, prefs);

  it.each<[string, Partial<Proof>, boolean]>([
    ["nothing", {}, false],
    ["a typed title", { titleEntry: "CASH MEMO" }, true],
    ["another roll", { slip: { ...start.slip, paperMm: 58 } }, true],
    ["another font", { design: { ...start.design, font: "mono" } }, true],
    ["blanks after the label", { design: { ...start.design, signatureLabel: "Authorised Signatory " } }, false],
  ])("after %s", (_, changed, expected) => {
    const copy = { ...start, ...changed };
    expect(isUnsaved(copy, prefs, trader)).toBe(expected);
    const saved = { ...prefs, ...slipToStore(copy.slip, prefs), invoiceDesign: designToStore(copy) };
    expect(isUnsaved(copy, saved, trader)).toBe(false);
  });

  it.each([
    [{}, [true, true, true]],
    [{ showSignature: false }, [true, false, true]],
  ])("leaves words, signature and HSN codes on the bills as they were: %o", (before, expected) => {
    const after = invoiceStyle({ ...before, ...slipToStore(receiptStyle(before), before) });
    expect([after.showAmountInWords, after.showSignature, after.showItemCode]).toEqual(expected);
  });
});

describe("the sample", () => {
  const unreadable = readNumber("abc", { label: "Packaging" });
  it.each([
    ["a trader", trader, {}, 5102],
    ["a discount before tax, not rounded", trader, { discount: 10, roundOff: false }, 5114.2],
    ["fees that are no charge", trader, { shipping: -5, packaging: unreadable }, 4932],
    ["a dealer who charges no tax", composition, {}, 4350],
    ["a jeweller, who has no fees", jeweller, { roundOff: false }, 121_886.08],
  ])("of %s", (_, business, tried, total) => {
    const bill = designerSample({ ...firstInputs(business), ...tried }, business, INV_DESIGN_DEFAULTS);
    expect(invoiceTotals(bill).grandTotal).toBe(total);
  });

  const TITLE = /TAX INVOICE|BILL OF SUPPLY|CASH MEMO|ESTIMATE/;
  it.each<[Business, string, Partial<Proof>, string, string]>([
    [trader, "", {}, "TAX INVOICE", "TAX INVOICE"],
    [trader, "ESTIMATE", {}, "ESTIMATE", "ESTIMATE"],
    [trader, "ESTIMATE", { mode: "bill" }, "BILL OF SUPPLY", "ESTIMATE"],
    [trader, "", { mode: "bill", titleEntry: "CASH MEMO" }, "CASH MEMO", "TAX INVOICE"],
    [composition, "", {}, "BILL OF SUPPLY", "BILL OF SUPPLY"],
  ])("has one title in the preview and one in the test print (%#)", (business, title, changed, shown, printed) => {
    const start = opened(business);
    const proof = { ...start, design: { ...start.design, title }, ...changed };
    const titles = [previewPage(proof).html, billPage(proof)].map((html) => TITLE.exec(textOf(html))?.[0]);
    expect(titles).toEqual([shown, printed]);
  });
});

it("leaves the templates by any other tab, and else keeps the document", () => {
  const templates = atSection({ mode: "bill", section: "meta" }, "templates");
  expect(templates.mode).toBe("templates");
  expect(atMode(templates, "receipt")).toEqual({ mode: "receipt", section: "business" });
  expect(atSection(templates, "style")).toEqual({ mode: "invoice", section: "style" });
  expect(atSection({ mode: "receipt", section: "meta" }, "style")).toEqual({ mode: "receipt", section: "style" });
});

it("keeps the control panel within its bounds", () => {
  const stored = [null, "500px", "379", "850", "851", "wide"];
  expect(stored.map((text) => firstWidth(text, 1440))).toEqual([680, 500, 680, 850, 680, 680]);
  expect(firstWidth(null, 1024)).toBe(461);
  expect([draggedWidth(100, 1440), draggedWidth(900, 1440), draggedWidth(900, 1024)]).toEqual([380, 850, 615]);
});
