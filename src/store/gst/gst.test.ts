import { describe, expect, it } from "vitest";
import { anInvoice, anItem } from "@/test/builders";
import { gstinChecksum, gstinState, invoiceTotals, itemsTotal, lineTotals, showGstOnDocs } from "./gst";

describe("a line of a bill", () => {
  const line = anItem({ qty: 3, rate: 99.99, discount: 10, gstRate: 18 });

  it("splits the tax within the state and rounds each half by itself", () => {
    expect(lineTotals(line, "cgst-sgst")).toEqual({
      gross: 299.97,
      discount: 10,
      taxable: 289.97,
      cgst: 26.1,
      sgst: 26.1,
      igst: 0,
      cess: 0,
      total: 342.17,
    });
    expect(lineTotals(line, "igst")).toMatchObject({ igst: 52.19, cgst: 0, sgst: 0, total: 342.16 });
  });

  it("never takes off more than the line is worth, and never adds a discount", () => {
    const discounted = (discount: number) => lineTotals(anItem({ rate: 100, discount }), "igst").taxable;
    expect([discounted(250), discounted(-20), discounted(NaN)]).toEqual([0, 100, 100]);
  });
});

describe("a whole bill", () => {
  const items = [anItem({ qty: 3, rate: 99.99, discount: 10, gstRate: 18 })];

  it("adds charges without tax and rounds to whole rupees only when told to", () => {
    const total = (fields: object) => {
      const { charges, roundOff, grandTotal } = invoiceTotals(anInvoice({ items, ...fields }));
      return [charges, roundOff, grandTotal];
    };
    expect(total({ shipping: 0.33, roundOff: true })).toEqual([0.33, 0.5, 343]);
    expect(total({ shipping: 0.32, roundOff: true })).toEqual([0.32, -0.49, 342]);
    expect(total({ packaging: -50, otherCharges: NaN, roundOff: 1 })).toEqual([0, 0, 342.17]);
  });

  it("is nothing without lines", () => {
    expect(invoiceTotals(undefined).grandTotal).toBe(0);
    expect(itemsTotal([])).toBe(0);
  });
});

it("checks the last character of a GSTIN", () => {
  const checked = ["27aapfu 0939f1zv", "27AAPFU0939F1ZW", "27AAPFU0939F1AV", "", undefined].map(gstinChecksum);
  expect(checked).toEqual([true, false, false, false, false]);
  expect([" 2 7AAPFU", "2AAPF", undefined].map(gstinState)).toEqual(["27", "", ""]);
});

it("shows GST for registered businesses and those that never chose", () => {
  const shown = (["registered", "unsure", undefined, "unregistered", "composition"] as const).map((gstStatus) =>
    showGstOnDocs({ gstStatus }),
  );
  expect(shown).toEqual([true, true, true, false, false]);
});
