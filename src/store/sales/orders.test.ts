import { expect, it } from "vitest";
import { sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { anInvoice, anItem, anOrder, aProduct } from "@/test/builders";
import { atBookedTerms, giftsOf, orderPending, orderValue, supplyOrder, unsupplyOrder, withOrderGifts } from "./orders";

const rice = (qty: number) => anItem({ productId: "rice", qty });
const dal = (qty: number) => anItem({ productId: "dal", qty });
const supplied = (order: { items: { supplied?: number }[] }) => order.items.map((line) => line.supplied ?? 0);

it("supplies an order bit by bit, and opens it again when an invoice is deleted", () => {
  const first = anInvoice({ items: [rice(10), dal(2)] });
  const second = anInvoice({ items: [dal(4), { ...rice(1), free: true, scheme: true }] });
  const order = anOrder({ items: [rice(10), { ...dal(5), discount: 50 }] });

  const part = supplyOrder(order, first.items, first.id);
  expect([part.status, supplied(part)]).toEqual(["part", [10, 2]]);
  expect(orderPending(part)).toEqual([{ ...dal(3), discount: 30, orderLine: 1 }]);

  const done = supplyOrder(part, second.items, second.id);
  expect([done.status, supplied(done), done.invoiceIds]).toEqual(["done", [10, 5], [first.id, second.id]]);

  const without = unsupplyOrder(done, second, [second, first]);
  expect([without.status, supplied(without), without.invoiceIds]).toEqual(["part", [10, 2], [first.id]]);
  expect(unsupplyOrder(without, first, [first])).toMatchObject({ status: "open", invoiceIds: [] });
});

it("keeps boxes and loose pieces of the same goods apart", () => {
  const order = anOrder({ items: [{ ...rice(2), packSize: 12 }, rice(5)] });
  expect(supplied(supplyOrder(order, [rice(9)], "inv_1"))).toEqual([0, 5]);
});

it("supplies the line of the billed rate, and takes back just what a deleted invoice had supplied", () => {
  const [cheap, dear] = [anItem({ qty: 10, rate: 80 }), anItem({ qty: 5, rate: 100 })];
  const half = supplyOrder(anOrder({ items: [cheap, dear] }), [dear], "inv_gone");
  expect(orderPending(half)).toMatchObject([cheap]);

  const tooMuch = anInvoice({ items: [{ ...cheap, qty: 12 }] });
  const done = supplyOrder(half, tooMuch.items, tooMuch.id);
  expect(orderPending(unsupplyOrder(done, tooMuch, []))).toMatchObject([cheap]);
  expect(
    orderPending(unsupplyOrder({ ...done, supplies: {} }, tooMuch, [anInvoice({ id: "inv_gone", items: [dear] })])),
  ).toMatchObject([cheap]);
});

it.each([{ gstRate: 5 }, { discount: 100 }])(
  "supplies the line that was billed with %j, of two at one rate",
  (terms) => {
    const [plain, other] = [rice(2), { ...rice(2), ...terms }];
    expect(supplied(supplyOrder(anOrder({ items: [plain, other] }), [other], "inv_1"))).toEqual([0, 2]);
  },
);

it("gives the free piece of 10+1 to an order of 10 that goes out as 5 and 5", () => {
  const products = [aProduct({ id: "rice", scheme: { buy: 10, free: 1 } })];
  const order = anOrder({ items: [rice(10)] });
  const first = withOrderGifts(order, [rice(5)], products);
  const rest = supplyOrder(order, first, "inv_1");
  expect([first.length, withOrderGifts(rest, orderPending(rest), products)]).toMatchObject([1, [{ qty: 5 }, { qty: 1, free: true }]]); // prettier-ignore
  expect(withOrderGifts(rest, [rice(4)], products)).toHaveLength(1);
});

it("gives the free pieces of 10+1 once when the first of two deliveries is billed anew", () => {
  const products = [aProduct({ id: "rice", scheme: { buy: 10, free: 1 } })];
  const first = anInvoice({ items: [rice(5)] });
  const order = supplyOrder(anOrder({ items: [rice(20)] }), first.items, first.id);
  const second = anInvoice({ items: withOrderGifts(order, orderPending(order), products, giftsOf(order, [first])) });
  expect(second.items).toMatchObject([{ qty: 15 }, { qty: 2, free: true }]);

  const open = unsupplyOrder(supplyOrder(order, second.items, second.id), first, [first, second]);
  expect(withOrderGifts(open, orderPending(open), products, giftsOf(open, [second]))).toMatchObject([{ qty: 5 }]);
  expect(withOrderGifts(open, [rice(15)], products, giftsOf(open, [second]))).toMatchObject([{ qty: 15 }, { qty: 1 }]);
});

it("gives the free piece of 10+1 again when a middle delivery is billed anew", () => {
  const products = [aProduct({ id: "rice", scheme: { buy: 10, free: 1 } })];
  let order = anOrder({ items: [rice(19)] });
  const invoices = [5, 5, 9].map((qty) => {
    const { id, items } = anInvoice({ items: withOrderGifts(order, [rice(qty)], products) });
    order = supplyOrder(order, items, id);
    return anInvoice({ id, items });
  });
  expect(invoices.map(({ items }) => items.length)).toEqual([1, 2, 1]);
  const [first, middle, last] = invoices;
  const open = unsupplyOrder(order, middle, invoices);
  const again = withOrderGifts(open, orderPending(open), products, giftsOf(open, [first, last]));
  expect(again).toMatchObject([{ qty: 5 }, { qty: 1, free: true }]);
});

it.each([
  [
    "the second line first",
    [
      [0, 10],
      [3, 0],
    ],
  ],
  [
    "a part of each, by and by",
    [
      [1, 3],
      [1, 3],
      [1, 4],
    ],
  ],
  [
    "the second in two parts",
    [
      [0, 7],
      [0, 3],
      [3, 0],
    ],
  ],
])("costs what was booked where an item stands on the order twice, at two discounts: %s", (_, deliveries) => {
  const items = [
    { ...rice(3), rate: 200, gstRate: 0, discount: 100 },
    { ...rice(10), rate: 200, gstRate: 0, discount: 1 },
  ];
  let order = anOrder({ items });
  const billed = deliveries.map((delivery, at) => {
    const lines = orderPending(order).flatMap((line) => {
      const qty = delivery[line.orderLine!];
      return qty > 0 ? [atBookedTerms(order, { ...line, qty })] : [];
    });
    order = supplyOrder(order, lines, `inv_${at}`);
    return orderValue(lines);
  });
  expect([order.status, roundPaise(sumOf(billed, (value) => value))]).toEqual(["done", 2499]);
});

it("is done when what is left is too little to be supplied", () => {
  const order = anOrder({ items: [anItem({ qty: 0.6722 })] });
  expect(supplyOrder(order, orderPending(order), "inv_1").status).toBe("done");
});

it.each([
  ["came into the catalogue", anItem({ name: "Ghee", qty: 3 }), anItem({ name: " ghee", productId: "ghee", qty: 3 })],
  ["were made anew there", anItem({ productId: "old", qty: 3 }), anItem({ productId: "new", qty: 3 })],
  ["are typed on the bill", anItem({ productId: "old", qty: 3 }), anItem({ qty: 3 })],
])("is done when goods go out that %s since it was booked", (_, ordered, billed) => {
  const other = anItem({ name: "Salt", productId: "salt" });
  const part = supplyOrder(anOrder({ items: [other, ordered] }), [billed], "inv_1");
  expect(supplied(part)).toEqual([0, 3]);
});
