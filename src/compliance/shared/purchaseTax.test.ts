import { expect, it } from "vitest";
import { anItem } from "@/test/builders";
import { claimedBills, purchaseTax, purchaseTaxType } from "./purchaseTax";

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

it("takes the tax on an asset for which none is claimed back for a part of its price", () => {
  const asset = { name: "Van", category: "vehicle", cost: 128_000, boughtOn: "2026-07-02", status: "active" as const };
  const bought = [true, false].map((itcClaimed) => {
    const id = String(itcClaimed);
    const bill = { id, date: asset.boughtOn, total: 128_000, items: [anItem({ qty: 1, rate: 100_000, gstRate: 28 })] };
    return { bill, asset: { ...asset, id, itcClaimed, purchaseBillId: id } };
  });
  const [claimed, unclaimed] = claimedBills(
    bought.map(({ bill }) => bill),
    bought.map(({ asset }) => asset),
  ).map(({ items }) => purchaseTax(items, "cgst-sgst"));
  expect(claimed).toMatchObject({ taxable: 100_000, cgst: 14_000, sgst: 14_000 });
  expect(unclaimed).toMatchObject({ taxable: 128_000, cgst: 0, sgst: 0 });
});
