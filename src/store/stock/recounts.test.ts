import { expect, it } from "vitest";
import { sumOf } from "@/base/lists";
import { anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { dice, firstSeed } from "@/test/dice";
import { createTestPlatform } from "@/test/testPlatform";
import { createBiz } from "../createBiz";
import { boughtBill } from "../purchases/boughtBill";
import type { Product } from "../records/stock";
import { orderPending, orderToday } from "../sales/orders";
import { returnRows } from "../sales/returns";
import { soldBill } from "../sales/soldBill";
import { recountOf, unitQuestion } from "./recounts";
import { roundQty } from "./units";

const box = { unit: "box", size: 12 };

it.each<[what: string, item: Partial<Product>, patch: Partial<Product>, by: number | undefined]>([
  ["the new stock is in grams", { unit: "kg", stock: 3 }, { unit: "g", stock: 2900 }, 1000],
  ["the item is sold out and its price is for a gram", { unit: "kg", price: 400 }, { unit: "g", price: 0.45 }, 1000],
  ["boxes become the pieces in them", { unit: "box", stock: 2 }, { unit: undefined, pack: box, stock: 24 }, 12],
  ["pieces become their boxes", { pack: box, price: 10 }, { unit: "box", price: 120 }, 1 / 12],
  ["only the name was wrong", { unit: "kg", stock: 3, price: 400 }, { unit: "g", stock: 4, price: 410 }, undefined],
  ["nothing else changes", { unit: "kg", stock: 3 }, { unit: "g" }, undefined],
  ["nobody knows what is in a bag", { unit: "bag", stock: 2 }, { unit: "kg", stock: 100 }, undefined],
])("counts an item anew, or not, where %s", (_, item, patch, by) => {
  expect(recountOf(aProduct(item), patch)).toBe(by);
});

it.each([
  [{ unit: "bag", stock: 2 }, { unit: "kg", stock: 100 }, "bag", "kg", 50],
  [{ unit: "kg", price: 40 }, { unit: "bag", price: 2000 }, "bag", "kg", 1 / 50],
  [{ unit: "pcs" }, { unit: "box", stock: 5 }, "box", "pcs", 1 / 50],
])("asks how many of the smaller unit are in the larger one (%#)", (item, patch, larger, smaller, by) => {
  const question = unitQuestion(aProduct(item), patch)!;
  expect(question).toMatchObject({ larger, smaller });
  expect(question.factor(50)).toBe(by);
});

it("holds single pieces in a larger unit, gives them back whole, and takes the prices along", () => {
  const shop = createBiz(createTestPlatform());
  shop.setState({ products: [aProduct({ id: "bangles", price: 10, cost: 7, stock: 79 })] });
  const change = (patch: Partial<Product>, answer?: number) => {
    shop.getState().updateProduct("bangles", patch, answer);
    return shop.getState().products[0];
  };
  expect(change({ unit: "dozen", price: 120 }, 1 / 12)).toMatchObject({ stock: 6.583, cost: 84 });
  expect(change({ unit: undefined, stock: 80 })).toMatchObject({ stock: 80, price: 10, cost: 7, unitPrecision: 0 });
});

it("counts all that was left alone anew: godowns, batches, cost, other prices, packs and the warning", () => {
  const shop = createBiz(createTestPlatform());
  const batches = [{ no: "B1", qty: 2 }];
  const prices = { prices: { wholesale: 380 }, slabs: [{ minQty: 10, price: 390 }] };
  const item = {
    ...prices,
    unit: "kg",
    stock: 3,
    stockAt: { yard: 1 },
    batches,
    batchTrack: true,
    cost: 300,
    lowAt: 2,
  };
  shop.setState({ products: [aProduct({ id: "dal", price: 400, pack: { unit: "bag", size: 30 }, ...item })] });
  shop.getState().updateProduct("dal", { unit: "g", price: 0.4 });
  expect(shop.getState().products).toMatchObject([
    {
      stock: 3000,
      stockAt: { yard: 1000 },
      batches: [{ no: "B1", qty: 2000 }],
      cost: 0.3,
      prices: { wholesale: 0.38 },
      slabs: [{ minQty: 10_000, price: 0.39 }],
      lowAt: 2000,
      pack: { unit: "bag", size: 30_000 },
    },
  ]);
});

it("cooks as much of a dish from as much flour, once that is sold by the gram", () => {
  const shop = createBiz(createTestPlatform());
  const cake = aProduct({ id: "cake", unit: "kg", price: 800 });
  shop.setState({ products: [cake], recipes: { cake: [{ ingredientId: "flour", qty: 0.4 }] } });
  shop.getState().updateProduct("cake", { unit: "g", price: 0.8 });
  expect(shop.getState().recipes).toEqual({ cake: [{ ingredientId: "flour", qty: 0.0004 }] });
});

/** The units of two items, with how many grams or pieces one has. */
const SIZES = { dal: { kg: 1000, g: 1 }, soap: { box: 12, pcs: 1 } } as const;
type Id = keyof typeof SIZES;
const STORIES = 60;

function playStory(seed: number) {
  const { pick, below, oneIn } = dice(seed);
  const shop = createBiz(createTestPlatform());
  const books = shop.getState;
  shop.setState({
    suppliers: [{ id: "mill", name: "Akash Mills" }],
    products: [
      aProduct({ id: "dal", name: "Dal", unit: "kg", price: 400, stock: 50, batchTrack: true }),
      aProduct({ id: "soap", name: "Soap", unit: "box", price: 120, stock: 50, pack: box }),
    ],
  });
  const itemOf = (id: string) => books().products.find((item) => item.id === id)!;
  const sizeOf = (id: Id) => (SIZES[id] as Record<string, number>)[itemOf(id).unit ?? "pcs"]!;
  const start = { dal: 50_000, soap: 600 };
  /** What each bill, return or import moved, in grams or pieces. */
  const moved = new Map<string, { id: Id; by: number; of?: string }>();
  const done: string[] = [];
  const note = (key: string, id: Id, qty: number, of?: string) =>
    key && moved.set(key, { id, by: qty * (of ? 1 : sizeOf(id)), of });
  const goods = () => {
    const id = pick(["dal", "soap"] as const);
    return { id, line: anItem({ productId: id, name: itemOf(id).name, qty: 1 + below(9), rate: 10 }) };
  };
  /** So much of the first line of a bill goes back, and how many grams or pieces that is. */
  const partOf = (bill: NonNullable<ReturnType<typeof soldBill>>["lines"], billId: string, left: number) => {
    const { by } = moved.get(billId)!;
    const qty = Math.min(left, pick([1, left]));
    return { qty, back: (-by * qty) / sumOf(bill, (line) => line.qty * (line.packSize ?? 1)) };
  };

  const steps: Record<string, () => unknown> = {
    sell() {
      const { id, line } = goods();
      const sale = aSale({ lines: [{ ...line, price: 10 }], amount: 10 * line.qty });
      note(books().addSale({ ...sale, id: undefined }), id, -line.qty);
    },
    buy() {
      const { id, line } = goods();
      const items = [{ ...line, batch: pick([undefined, "B1", "B2"]) }];
      note(books().addPurchaseBill({ supplierId: "mill", date: "2026-07-10", total: 0, items }), id, line.qty);
    },
    order() {
      const { id, line } = goods();
      const { id: orderId } = books().addSalesOrder({ date: "2026-07-10", customer: "Asha", items: [line] });
      moved.set(orderId, { id, by: 0, of: String(-line.qty * sizeOf(id)) });
    },
    supply() {
      const order = pick(books().salesOrders.filter((each) => orderPending(each).length > 0));
      if (!order) return;
      const items = orderPending(orderToday(order, books().products));
      const invoice = books().addInvoice(anInvoice({ items }), { mode: "cash" });
      books().supplySalesOrder(order.id, invoice.id, invoice.items);
      expect(orderPending(books().salesOrders.find(({ id }) => id === order.id)!)).toEqual([]);
      expect(items).toMatchObject([{ qty: order.items[0]!.qty, rate: order.items[0]!.rate }]);
      const { id, of } = moved.get(order.id)!;
      moved.set(invoice.saleId!, { id, by: Number(of) });
    },
    takeBack() {
      const { id: saleId } = pick(books().sales) ?? {};
      const bill = saleId && soldBill(books(), { saleId });
      if (!bill) return;
      const [{ line, left }] = returnRows(bill) as [ReturnType<typeof returnRows>[0]];
      const { qty, back } = partOf(bill.lines, saleId, left);
      const { id } = moved.get(saleId)!;
      const items = [{ ...line, qty }];
      note(books().addCreditNote({ saleId, date: "2026-07-20", items, restock: true }), id, back, saleId);
    },
    sendBack() {
      const { id: billId } = pick(books().purchaseBills) ?? {};
      const bill = billId && boughtBill(books(), billId);
      if (!bill) return;
      const [{ line, left }] = returnRows(bill) as [ReturnType<typeof returnRows>[0]];
      const { qty, back } = partOf(bill.lines, billId, left);
      const { id } = moved.get(billId)!;
      note(books().addDebitNote({ billId, date: "2026-07-20", items: [{ ...line, qty }] }), id, back, billId);
    },
    deleteSale: () => books().deleteSale(pick(books().sales)?.id ?? ""),
    deletePurchase: () => books().deletePurchaseBill(pick(books().purchaseBills)?.id ?? ""),
    deleteReturn: () => books().deleteCreditNote(pick(books().creditNotes)?.id ?? ""),
    deletePurchaseReturn: () => books().deleteDebitNote(pick(books().debitNotes)?.id ?? ""),
    import() {
      const id = pick(["dal", "soap"] as const);
      const more = 1 + below(9);
      const none = { add: [], update: [] };
      const update = [{ id, patch: { stock: itemOf(id).stock + more } }];
      const undo = books().importBatch({ label: "", products: { add: [], update }, contacts: none, suppliers: none, sales: [] }); // prettier-ignore
      moved.set(undo.at, { id, by: more * sizeOf(id) });
      if (oneIn(2)) otherUnit(id);
      if (oneIn(2)) steps.sell!();
      books().undoImport(undo);
      moved.delete(undo.at);
    },
    otherUnit: () => otherUnit(pick(["dal", "soap"] as const)),
  };

  function otherUnit(id: Id) {
    const { unit = "pcs", stock, price } = itemOf(id);
    const to = Object.keys(SIZES[id]).find((each) => each !== unit)!;
    const by = sizeOf(id) / (SIZES[id] as Record<string, number>)[to]!;
    const patch = { unit: to === "pcs" ? undefined : to, unitPrecision: to === "kg" ? 3 : 0 };
    books().updateProduct(id, {
      ...patch,
      ...(oneIn(2) && { stock: roundQty(stock * by, to === "pcs" ? 0 : 3) }),
      price: price / by,
    });
  }

  for (let step = 0; step < 40; step++) {
    const what = pick(Object.keys(steps));
    done.push(what);
    steps[what]!();
    const { sales, purchaseBills, creditNotes, debitNotes } = books();
    const there = new Set([...sales, ...purchaseBills, ...creditNotes, ...debitNotes].map(({ id }) => id));
    for (const id of ["dal", "soap"] as const) {
      const own = [...moved].filter(
        ([key, move]) => move.id === id && there.has(key) && (!move.of || there.has(move.of)),
      );
      const stock = start[id] + sumOf(own, ([, { by }]) => by);
      // A box holds single pieces to three decimals, and gives them back whole.
      const decimals = itemOf(id).unit === "box" ? 0 : 3;
      expect(itemOf(id).stock * sizeOf(id), `SEED=${seed} ${id}: ${done.join(", ")}`).toBeCloseTo(stock, decimals);
    }
  }
}

it("moves the goods of every bill once, in the unit that they were counted in, however often an item gets another one", () => {
  const first = firstSeed();
  for (let seed = first; seed < first + STORIES; seed++) playStory(seed);
});
