import { expect, it } from "vitest";
import { anItem } from "@/test/builders";
import { purchaseTax, purchaseTaxType } from "./purchaseTax";

const [DELHI, BENGAL] = ["07AABCS1429B1Z5", "19AABCS1429B1Z5"];

it.each([
  [{ gstin: BENGAL }, DELHI, "igst"],
  [{ gstin: DELHI }, DELHI, "cgst-sgst"],
  [{ gstin: BENGAL }, "", "cgst-sgst"],
  [undefined, DELHI, "cgst-sgst"],
])("the supplier %o charges a business with GSTIN '%s' %s", (supplier, gstin, taxType) => {
  expect(purchaseTaxType(supplier, { gstin })).toBe(taxType);
});

it("sums the tax of a purchase without its free goods", () => {
  const items = [
    anItem({ qty: 3, rate: 33.5, gstRate: 5 }),
    anItem({ discount: 100, cessRate: 12 }),
    anItem({ free: true }),
  ];
  expect(purchaseTax(items, "cgst-sgst")).toEqual({ taxable: 1000.5, cgst: 83.51, sgst: 83.51, igst: 0, cess: 108 });
  expect(purchaseTax(items, "igst")).toEqual({ taxable: 1000.5, cgst: 0, sgst: 0, igst: 167.03, cess: 108 });
});
