import { describe, expect, it } from "vitest";
import { readNumber } from "@/base/figures";
import { readMonth } from "@/base/months";
import { aProduct, aSale } from "@/test/builders";
import { expiryOf, tagBatch } from "./batches";
import { recentSales } from "./itemHistory";

it.each([
  ["2026-01-05", "2025-12", "expired"],
  ["2026-01-05", "2026-01", "soon"],
  ["2026-01-05", "2026-02", "soon"],
  ["2026-01-05", "2026-03", "fine"],
  ["2026-01-31", "2026-03", "soon"],
  ["2026-01-31", undefined, "fine"],
])("on %s a batch of %s is %s", (today, exp, expected) => {
  expect(expiryOf({ no: "B1", exp, qty: 1 }, today)).toBe(expected);
});

describe("stock without a batch", () => {
  const item = aProduct({ batchTrack: true, stock: 10, batches: [{ no: "B1", exp: "2026-09", qty: 4 }] });
  it.each([
    [{ no: " ", qty: 3 }, "Type the batch no."],
    [{ no: "B2", qty: 0.3 }, "Type how many."],
    [{ no: "B2", qty: readNumber("1/2", { label: "Quantity" }) }, "Quantity: “1/2” is not a number."],
    [{ no: "B2", qty: 7 }, "Only 6 pcs has no batch."],
    [
      { no: "B2", qty: 6, exp: readMonth("13/2027", { label: "Expiry month" }) },
      "Expiry month: “13/2027” is not a month. Type it like 03/2028.",
    ],
  ])("is not tagged with %o", (typed, error) => {
    expect(tagBatch(item, { exp: undefined, ...typed })).toEqual({ ok: false, error });
  });

  it("joins the batch of that number, or begins one", () => {
    expect(tagBatch(item, { no: " B1 ", exp: undefined, qty: 3 })).toMatchObject({
      batches: [{ no: "B1", exp: "2026-09", qty: 7 }],
    });
    expect(tagBatch(item, { no: "B2", exp: "2027-01", qty: 6 })).toMatchObject({
      batches: [{ no: "B1" }, { no: "B2", exp: "2027-01", qty: 6 }],
    });
  });
});

it("lists the last five sales of an item, old ones without lines too, and all that a bill has of it", () => {
  const line = { productId: "p_1", name: "Rice", qty: 0.1, price: 50, cost: 40 };
  const other = { ...line, productId: "p_2" };
  const sales = [
    aSale({ lines: [other] }),
    aSale({ customer: "", productId: "p_1", qty: 2, amount: 90 }),
    aSale({ lines: [{ ...line, qty: 12, price: 45 }, other, { ...line, qty: 5 }] }),
    ...Array.from({ length: 6 }, () => aSale({ lines: [line] })),
  ];
  const recent = recentSales(sales, aProduct({ id: "p_1" }));
  expect(recent).toHaveLength(5);
  expect(recent[0]).toMatchObject({ qty: 2, amount: 90, customer: "Walk-in" });
  expect(recent[1]).toMatchObject({ qty: 17, amount: 790 });
  expect(recent[2]).toMatchObject({ qty: 0.1, amount: 5, customer: "Sri Traders" });
});

it("lists what was sold by the kilogram in the grams of today", () => {
  const line = { productId: "dal", name: "Dal", qty: 3, price: 400 };
  const sales = [aSale({ lines: [{ ...line, qty: 500, price: 0.4, formerUnits: 1 }] }), aSale({ lines: [line] })];
  const item = aProduct({ id: "dal", unit: "g", recounts: [{ unit: "kg", by: 1000, stock: 0 }] });
  expect(recentSales(sales, item)).toMatchObject([
    { qty: 500, amount: 200 },
    { qty: 3000, amount: 1200 },
  ]);
});
