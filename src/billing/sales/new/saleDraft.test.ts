import { expect, it } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { aProduct } from "@/test/builders";
import { earnedOn, goodByCode, manualLine, soldGoods, oneStep, withCode, withProduct } from "./saleDraft";

const soap = aProduct({ id: "soap", name: "Soap", price: 33.335, cost: 20.004 });
const dal = aProduct({ id: "dal", name: "Dal", price: 118, cost: 100, unit: "kg", loose: true });

it("adds loose goods by halves and counted ones by pieces, each on one line", () => {
  const lines = [dal, soap, dal, dal, soap].reduce(withProduct, []);
  expect(lines).toMatchObject([
    { name: "Dal", qty: 1.5, dec: 3 },
    { name: "Soap", qty: 2, dec: 0, unit: "" },
  ]);
});

it.each([
  [soap, 2, 1],
  [soap, 1, 1],
  [{ ...soap, unit: "dozen" }, 0.5, 0.5],
  [dal, 0.7, 0.2],
  [dal, 0.2, 0],
])("steps $name down no further than it may", (product, qty, left) => {
  expect(oneStep({ ...withProduct([], product)[0]!, qty }, -1).qty).toBe(left);
});

it("charges the price for the quantity, picked one by one or typed", () => {
  const bulk = { ...soap, price: 10, slabs: [{ minQty: 24, price: 8.5 }] };
  const picked = Array.from({ length: 24 }, () => bulk).reduce(withProduct, []);
  const typed = withProduct([], bulk).map((line) => ({ ...line, qty: 24 }));
  expect([picked, typed].map((lines) => soldGoods(lines).amount)).toEqual([204, 204]);
});

it("charges just the lines that it saves, to the paisa", () => {
  const [soapLine, dalLine] = [soap, dal].reduce(withProduct, []);
  const typed = [
    { ...manualLine(), price: 10.5, qty: 2 },
    manualLine(),
    { ...manualLine(), name: " Bag " },
    { ...manualLine(), name: "Nothing", price: 99, qty: 0 },
    { ...soapLine!, qty: 2.6 },
    { ...dalLine!, qty: 0.1004 },
  ];
  expect(soldGoods(typed)).toEqual({
    productId: "soap",
    qty: 6.1,
    lines: [
      { name: "Item", qty: 2, price: 10.5, cost: 0 },
      { name: "Bag", qty: 1, price: 0, cost: 0 },
      { productId: "soap", name: "Soap", qty: 3, price: 33.335, cost: 20.004 },
      { productId: "dal", name: "Dal", qty: 0.1, price: 118, cost: 100 },
    ],
    amount: 132.81,
    cost: 70.01,
  });
});

it("takes a code for the first of the goods that has it, as barcode or SKU", () => {
  const products = [
    aProduct({ id: "service", kind: "service", barcode: "A1" }),
    aProduct({ id: "replaced", barcode: "A1", status: "archived" }),
    aProduct({ id: "by sku", kind: undefined, sku: " A1 " }),
    aProduct({ id: "by barcode", barcode: "A1" }),
  ];
  expect([goodByCode(products, "A1")?.id, goodByCode(products, "a1")]).toEqual(["by sku", undefined]);
});

it("counts an unknown code on one line, keeps what was typed there, and renames it", () => {
  const [line] = withCode([], "8901030865275");
  expect(line).toMatchObject({ name: "Item 865275", qty: 1 });
  const typed = { ...line, name: "Biscuit", price: 20 };
  const scanned = withCode([typed], "8901030865275");
  expect(scanned).toEqual([{ ...typed, qty: 2 }]);
  expect(withCode(scanned, "8901030865275", "Tea")).toEqual([{ ...typed, name: "Tea", qty: 2 }]);
});

it("shows the profit that the saved sale will have, without the GST inside its price", () => {
  const products = [aProduct({ id: "tea", price: 118, cost: 70, gstRate: 18 })];
  const goods = soldGoods(withProduct([], products[0]));
  const profitOf = (gstStatus: "registered" | "unregistered") =>
    earnedOn(goods, { business: { ...EMPTY_BUSINESS, gstStatus }, products });
  expect([profitOf("registered"), profitOf("unregistered")]).toEqual([30, 48]);
});
