import { expect, it } from "vitest";
import { readNumber } from "@/base/figures";
import type { Product } from "@/store/records/stock";
import { aProduct } from "@/test/builders";
import { claimCode, countedItems, countMore, countUnknown, EMPTY_TALLY, findItemByCode, typeCount } from "./tally";

const byId = (...items: Product[]) => new Map(items.map((item) => [item.id, item]));

it.each([
  [" ab-1 ", "tea"],
  ["Old", "soap"],
  ["t-2", "tea"],
  ["FIT", "fitting"],
  ["AB", undefined],
  [" ", undefined],
])("finds for the code %j the item %s", (code, id) => {
  const items = [
    aProduct({ id: "rice", sku: "AB-1" }),
    aProduct({ id: "soap", sku: "old", barcode: "Ab-1 ", status: "archived" }),
    aProduct({ id: "tea", sku: " T-2", barcode: "ab-1" }),
    aProduct({ id: "fitting", kind: "service", sku: "fit" }),
    aProduct({ id: "salt", sku: "T-2" }),
  ];
  expect(findItemByCode(items, code)?.id).toBe(id);
});

it("keeps unknown codes as and when they were first read, until an item claims their reads", () => {
  const tally = ["900", "ab", "12", "AB", "900"].reduce(countUnknown, countMore(EMPTY_TALLY, "tea", 3));
  expect([...tally.unknown].join(" ")).toBe("900,2 ab,1 12,1 AB,1");
  const claimed = claimCode(tally, "900", "tea");
  expect([...claimed.unknown.keys()]).toEqual(["ab", "12", "AB"]);
  expect(claimed.counts.get("tea")).toEqual({ qty: 5 });
});

it.each([
  [0.5, 0],
  [1.1, 0.1],
])("takes one from %d and leaves %d", (qty, left) => {
  expect(countMore(typeCount(EMPTY_TALLY, "poha", qty), "poha", -1).counts.get("poha")).toEqual({ qty: left });
});

it("keeps the count behind a text that is no number, and reads an empty field as 0", () => {
  const mistyped = readNumber("-7", { label: "Counted Tea" });
  const tally = typeCount(countMore(EMPTY_TALLY, "tea", 7), "tea", mistyped);
  expect(tally.counts.get("tea")).toEqual({ qty: 7, mistyped });
  expect(countMore(tally, "tea", 1).counts.get("tea")).toEqual({ qty: 8 });
  expect(typeCount(tally, "tea", undefined).counts.get("tea")).toEqual({ qty: 0 });
});

it.each([
  { unit: "pcs", stock: 5, qty: 0, inBooks: 5, difference: -5 },
  { unit: "pcs", stock: -2, qty: 3, inBooks: -2, difference: 5 },
  { unit: "pcs", stock: 2.5, qty: 5, inBooks: 3, difference: 2 },
  { unit: "kg", stock: 5.0004, qty: 5, inBooks: 5, difference: 0 },
  { unit: "kg", stock: 0.1, qty: 0.3, inBooks: 0.1, difference: 0.2 },
])("finds $qty $unit against $stock in the books off by $difference", ({ unit, stock, ...entry }) => {
  const item = aProduct({ unit, stock, stockAt: { yard: 1 } });
  expect(countedItems(typeCount(EMPTY_TALLY, item.id, entry.qty), byId(item))).toEqual([{ item, ...entry }]);
});

it("lists items in the order first counted, without those deleted since", () => {
  const tally = ["9", "gone", "2", "9"].reduce((sofar, id) => countMore(sofar, id, 1), EMPTY_TALLY);
  const entries = countedItems(tally, byId(aProduct({ id: "2" }), aProduct({ id: "9" })));
  expect(entries.map(({ item, qty }) => `${item.id}: ${qty}`)).toEqual(["9: 2", "2: 1"]);
});
