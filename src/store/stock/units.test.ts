/*
 * Checks the decimals, names, rounding and pack texts of units, with the fallbacks for a unit that
 * the table lacks.
 */
import { expect, it } from "vitest";
import { fmtPacks, fmtQty, precisionOf, roundQty, unitShort } from "./units";

it("counts an item in the decimals of its unit", () => {
  const cases = [
    { unitPrecision: 7 },
    { unit: "kg" },
    { unit: "tola", loose: true },
    { unit: "tola" },
    { loose: true },
  ];
  expect(cases.map(precisionOf)).toEqual([4, 3, 3, 0, 3]);
  expect([{ unit: "kg" }, { loose: true }, {}].map(unitShort)).toEqual(["KG", "unit", "pcs"]);
  expect([roundQty(0.1255, 3), roundQty(NaN, 2), roundQty(-0.0001, 3)]).toEqual([0.126, 0, 0]);
});

it("writes quantities as the shop does", () => {
  expect(fmtQty(1234567.5, { unit: "kg" })).toBe("12,34,567.5 KG");
  const boxes = { unit: "pcs", pack: { size: 12, unit: "box" } };
  // Packs are split off the size and the sign goes in front: -26 is 2 × 12 + 2, all of it below
  // zero.
  expect([26, 24, 5, -26].map((qty) => fmtPacks(qty, boxes))).toEqual([
    "2 box + 2 pcs",
    "2 box",
    "5 pcs",
    "-2 box + 2 pcs",
  ]);
  expect(fmtPacks(48, { ...boxes, unit: "box" })).toBe("48 box");
});
