import { expect, it } from "vitest";
import { normalizeInvoiceDesign } from "@/documents/design/model";
import { EMPTY_BUSINESS } from "@/store/records/business";
import type { InvoiceDesign } from "@/store/records/settings";
import { QUICK_SWITCHES, type QuickChange, quickSettings } from "./quickSettings";

const TAX_SPLIT = QUICK_SWITCHES[3];
const designOf = (change: QuickChange) => (change as { design: InvoiceDesign }).design;
const settingsOf = (design: Partial<InvoiceDesign>) => quickSettings({ invoiceDesign: normalizeInvoiceDesign(design) });

it("stores only the changed field of a classic bill, also over the settings of a roll", () => {
  const settings = quickSettings({ kind: "receipt", paperMm: 80, showRates: false });
  expect(settings.paperMm).toBe(210);
  expect(QUICK_SWITCHES.map((which) => settings.isOn(which))).toEqual([true, true, false, true, true, true]);
  expect(settings.withPaper(148)).toEqual({ patch: { paperMm: 148, kind: "invoice" } });
  expect(settings.withSwitch(TAX_SPLIT, false)).toEqual({ patch: { showTaxBreakup: false, kind: "invoice" } });
});

it("changes the design that a jeweller's bills have before any is saved", () => {
  const settings = quickSettings({ kind: "invoice" }, { ...EMPTY_BUSINESS, workshop: "jewellery" });
  expect([settings.accent, settings.isOn(TAX_SPLIT)]).toEqual(["#7c2d12", true]);
  expect(designOf(settings.withSwitch(TAX_SPLIT, false))).toMatchObject({ layout: "dual", accent: "#7c2d12" });
});

it("adds up the changes of a design, which keeps its orientation", () => {
  const landscape = settingsOf({ orientation: "landscape" });
  expect(landscape.paperMm).toBe(297);
  const changed = settingsOf(designOf(landscape.withPaper(148))).withAccent("#0e7a4f");
  expect(designOf(changed)).toMatchObject({ paper: "a5", orientation: "landscape", accent: "#0e7a4f" });
  expect(settingsOf(designOf(changed)).paperMm).toBe(148);
});

it("takes the summary and both tax columns away together, and puts them back in their places", () => {
  const full: Partial<InvoiceDesign> = {
    blocks: ["items", "summary", "words"],
    columns: ["item", "gst", "taxable", "amount"],
  };
  const without = designOf(settingsOf(full).withSwitch(TAX_SPLIT, false));
  expect(without).toMatchObject({ blocks: ["items", "words"], columns: ["item", "amount"] });
  expect(designOf(settingsOf(without).withSwitch(TAX_SPLIT, true))).toMatchObject(full);
});

it.each(QUICK_SWITCHES)("switches $key of a design off, and no other", (which) => {
  const allOn = settingsOf({ columns: ["item", "hsn", "rate", "gst", "taxable"] });
  const after = settingsOf(designOf(allOn.withSwitch(which, false)));
  expect(QUICK_SWITCHES.filter((other) => !after.isOn(other))).toEqual([which]);
});
