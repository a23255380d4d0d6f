import { expect, it } from "vitest";
import { firstMatches, meantPlace } from "./typedName";

const goods = ["Basmati Rice", "Brown Rice", "Rice", "Salt"].map((name) => ({ id: name, name }));

it.each<[typed: string, limit: number, names: string[], meant: string | undefined]>([
  ["ric", 2, ["Basmati Rice", "Rice"], "Rice"],
  [" RICE ", 8, ["Basmati Rice", "Brown Rice", "Rice"], "Rice"],
  ["rice", 2, ["Basmati Rice", "Rice"], "Rice"],
  ["tea", 2, [], undefined],
])("offers for %j at most %i, the one of that very name among them", (typed, limit, names, meant) => {
  const text = typed.trim().toLowerCase();
  const found = firstMatches(goods, typed, limit, ({ name }) => name.toLowerCase().includes(text));
  expect(found.map(({ name }) => name)).toEqual(names);
  expect(found[meantPlace(found, typed)]?.name).toBe(meant);
});

it("means the item whose whole code was typed, the barcode before the SKU as in a scan", () => {
  const items = [{ name: "Parle-G Rs 10" }, { name: "Tea", sku: "10" }, { name: "Salt", barcode: "10" }];
  const found = firstMatches(
    items.map((item) => ({ ...item, id: item.name })),
    "10",
    2,
    () => true,
  );
  expect(found.map(({ name }) => name)).toEqual(["Parle-G Rs 10", "Salt"]);
  expect(meantPlace(found, "10")).toBe(1);
});
