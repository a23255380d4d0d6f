import { describe, expect, it } from "vitest";
import { anItem, aProduct } from "@/test/builders";
import { applyLineRules, priceFor, priceLines } from "./pricing";

const soap = aProduct({
  id: "soap",
  price: 100,
  prices: { wholesale: 90 },
  slabs: [
    { minQty: 50, price: 80 },
    { minQty: 10, price: 85 },
  ],
  scheme: { buy: 10, free: 1 },
  unit: "pcs",
});

it.each([
  ["retail" as const, 1, 100],
  ["wholesale" as const, 9, 90],
  ["wholesale" as const, 24, 85],
  ["distributor" as const, 1, 100],
  ["distributor" as const, 60, 80],
])("sells soap at the %s price for %i", (tier, qty, price) => expect(priceFor(soap, tier, qty)).toBe(price));

describe("the lines of a bill", () => {
  const boxes = anItem({ name: "Soap", productId: "soap", qty: 2, packSize: 12, rate: 1 });

  it("take the party's price for the pack, its extra discount and the goods that the scheme gives", () => {
    const lines = priceLines([boxes, anItem({ name: "Cartage", rate: 40 })], [soap], "wholesale", 5);
    expect(lines).toMatchObject([
      { rate: 1020, discPct: 5, discount: 102 },
      { name: "Cartage", rate: 40 },
      { name: "Soap (free, 10+1)", qty: 2, rate: 0, free: true, scheme: true },
    ]);
    expect(applyLineRules(lines, [soap])).toEqual(lines);
  });

  it("keep the parts of a paisa that a gram costs", () => {
    const dal = aProduct({ unit: "g", price: 0.2625 });
    expect(priceLines([anItem({ productId: dal.id, qty: 1250 })], [dal])).toMatchObject([{ rate: 0.2625 }]);
  });

  it("lose the discount of a party when another one buys, but keep a discount given by hand", () => {
    const byParty = { ...boxes, discPct: 5, discount: 102 };
    const byHand = { ...boxes, discount: 50 };
    const [first, second] = priceLines([byParty, byHand], [soap]);
    expect([first.discount, first.discPct, second.discount]).toEqual([undefined, undefined, 50]);
  });
});
