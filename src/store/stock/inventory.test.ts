import { expect, it } from "vitest";
import { aProduct } from "@/test/builders";
import {
  DEFAULT_FILTER,
  expiredGoods,
  expiringBatches,
  filterInventory,
  inventoryValue,
  overStock,
  stockStatus,
} from "./inventory";

const rice = aProduct({ id: "rice", name: "Rice", stock: 4, lowAt: 5, price: 60, cost: 50, category: "Grain" });
const oil = aProduct({ id: "oil", name: "Oil", stock: 0, price: 150, cost: 120, updatedDate: "2026-07-02" });
const salt = aProduct({ id: "salt", name: "Salt", stock: 100, price: 20, cost: 15, updatedDate: "2026-07-01" });
const old = aProduct({ id: "old", name: "Old soap", stock: 9, status: "archived" });
const repair = aProduct({ id: "repair", name: "Repair", kind: "service" });
const products = [rice, oil, salt, old, repair];

it("tells what runs out and what the stock is worth", () => {
  expect(products.map(stockStatus)).toEqual(["low", "out", "ok", "ok", "ok"]);
  expect(inventoryValue(products)).toEqual({
    atCost: 1700,
    atRetail: 2240,
    items: 3,
    low: 1,
    out: 1,
    blockedCost: 200,
  });
});

it("filters and sorts the goods", () => {
  const names = (filter: object) => filterInventory(products, { ...DEFAULT_FILTER, ...filter }).map(({ name }) => name);
  expect(names({})).toEqual(["Oil", "Salt", "Rice"]);
  expect(names({ q: " GRAIN " })).toEqual(["Rice"]);
  expect(names({ status: "archived" })).toEqual(["Old soap"]);
  expect(names({ status: "low" })).toEqual(["Rice"]);
  expect(names({ sort: "value" })).toEqual(["Salt", "Rice", "Oil"]);
});

it("lists batches that expire soon, the earliest first", () => {
  const batches = ["2025-03", "2025-02", "2024-12"].map((exp) => ({ no: exp, exp, qty: 1 }));
  const medicine = aProduct({
    stock: 3,
    batchTrack: true,
    batches: [...batches, { no: "empty", exp: "2025-01", qty: 0 }],
  });
  const found = expiringBatches([medicine], "2025-01-20").map(({ b, expired }) => [b.no, expired]);
  expect(found).toEqual([
    ["2024-12", true],
    ["2025-02", false],
  ]);
});

it("names the goods of which an order wants more than there is", () => {
  const lines = [
    { productId: "salt", qty: 4, packSize: 12 },
    { productId: "rice", qty: 4 },
    { productId: "salt", qty: 53 },
    { productId: "repair", qty: 9 },
  ];
  expect(overStock(lines, products)).toEqual([{ name: "Salt", have: 100, want: 101 }]);

  const saffron = aProduct({ id: "saffron", unit: "kg", stock: 0.3 });
  const all = [0.1, 0.2].map((qty) => ({ productId: "saffron", qty }));
  expect(overStock(all, [saffron])).toEqual([]);
});

it.each([
  ["enough unexpired ones, some of them in no batch", [{ qty: 5 }], undefined],
  ["more than those, by the box", [{ qty: 1 }, { qty: 1, packSize: 6 }], { expired: 2, want: 7 }],
  ["a batch that was chosen", [{ qty: 3, batch: "old" }], { expired: 3, want: 3 }],
  ["more than there is at all", [{ qty: 99 }], { expired: 4, want: 99 }],
])("names the expired goods that a bill sells: %s", (_, lines, found) => {
  const batches = [
    { no: "old", exp: "2026-06", qty: 4 },
    { no: "new", exp: "2026-07", qty: 3 },
  ];
  const paneer = aProduct({ id: "paneer", name: "Paneer", batchTrack: true, stock: 9, batches });
  const sold = lines.map((line) => ({ productId: "paneer", ...line }));
  expect(expiredGoods(sold, [paneer], "2026-07-31")).toEqual(found ? [{ name: "Paneer", ...found }] : []);
});
