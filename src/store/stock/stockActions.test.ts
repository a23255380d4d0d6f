/*
 * Runs the stock actions on a whole store and checks what they leave in the products and the audit
 * log. Before each test a new store gets rice, with 10 in stock, and a second item; tests that
 * need godowns or batches then replace the products. Results are read back from the state after an
 * action. The audit log has its newest entry first, which the indexes rely on.
 */
import { beforeEach, expect, it } from "vitest";
import { createBiz, type BizStore } from "../createBiz";
import { todayISO } from "@/base/dates";
import { aProduct, aSale } from "@/test/builders";
import { createTestPlatform } from "@/test/testPlatform";
import { expiringBatches } from "./inventory";

let shop: BizStore;
/**
 * Reads the state anew at each call: an action replaces the product it changes, so a state kept
 * from before would still show the old stock.
 */
const books = () => shop.getState();
const rice = aProduct({ id: "rice", name: "Rice", stock: 10, cost: 50 });

beforeEach(() => {
  shop = createBiz(createTestPlatform());
  shop.setState({ products: [rice, aProduct({ id: "oil" })] });
});

it("corrects stock by hand and says so in the log", () => {
  const oil = books().products[1];
  books().adjustStock("rice", 5, undefined, "Found behind the shelf");
  books().adjustStock("rice", -2, "wastage");
  // A delta of 0 returns before anything is written, so three calls leave two log entries.
  books().adjustStock("rice", 0);
  expect(books().products[0].stock).toBe(13);
  expect(books().products[1]).toBe(oil);
  expect(books().auditLogs.map(({ summary }) => summary)).toEqual([
    'Adjusted stock for "Rice": -2 (wastage)',
    'Adjusted stock for "Rice": +5 (adjust)',
  ]);
  expect(books().auditLogs[1]).toMatchObject({
    diff: { stock: { old: 10, new: 15 } },
    reason: "Found behind the shelf",
  });
});

// No godown is named, so the main stock, the total less what the godowns hold, gives first. In the
// second row it has 60 - 20 - 30 = 10; of the other 25, shop gives its 20 and sector5 gives 5. In
// the third row it has 40 and covers the whole batch.
it.each([
  { lies: "all in a godown", stockAt: { shop: 0, sector5: 60 }, qty: 60, left: { shop: 0, sector5: 0 } },
  { lies: "partly in the main stock", stockAt: { shop: 20, sector5: 30 }, qty: 35, left: { shop: 0, sector5: 25 } },
  { lies: "in the main stock", stockAt: { shop: 0, sector5: 20 }, qty: 40, left: { shop: 0, sector5: 20 } },
])("writes off a batch that lies $lies from there", ({ stockAt, qty, left }) => {
  const batches = [{ no: "B1", exp: "2025-01", qty }];
  shop.setState({ products: [{ ...rice, stock: 60, stockAt, batchTrack: true, batches }] });
  books().adjustStock("rice", -qty, "wastage", "Expired, written off", "B1");
  expect(books().products[0]).toMatchObject({ stock: 60 - qty, stockAt: left, batches: [{ no: "B1", qty: 0 }] });
});

// The main stock has 60 - 58 = 2, so the godown gives the other 3. Left at 58, it would hold more
// than the total of 55.
it("takes what a count finds missing from a godown where the main stock has too few", () => {
  shop.setState({ products: [{ ...rice, stock: 60, stockAt: { shop: 58 } }] });
  books().adjustStock("rice", -5, "adjust", "Stock count");
  expect(books().products[0]).toMatchObject({ stock: 55, stockAt: { shop: 55 } });
});

it("takes expired goods out of their batch when they are thrown away or found missing, so that they go once", () => {
  const batches = [
    { no: "old", exp: "2025-01", qty: 6 },
    { no: "new", exp: "2999-01", qty: 4 },
  ];
  shop.setState({ products: [{ ...rice, batchTrack: true, batches }] });
  const left = () => books().products[0].batches?.map(({ no, qty }) => `${no} ${qty}`);
  // Goods in date go before expired ones: these 5 are the 4 of the new batch and 1 of the old.
  books().adjustStock("rice", -5, "wastage");
  expect(left()).toEqual(["old 5", "new 0"]);
  books().adjustStock("rice", -5, "adjust", "Stock count");
  expect(left()).toEqual(["old 0", "new 0"]);
});

it("writes off no expired goods that the counter has sold", () => {
  const batches = [{ no: "old", exp: "2025-01", qty: 10 }];
  shop.setState({ products: [{ ...rice, batchTrack: true, batches }] });
  const line = { productId: "rice", name: "Rice", qty: 3, price: 60 };
  books().addSale(aSale({ lines: [line] }));
  const [{ b: old }] = expiringBatches(books().products, todayISO());
  // The sale took 3, so 7 are left to write off. Taking the full 10 would bring the stock to -3.
  expect(old.qty).toBe(7);
  books().adjustStock("rice", -old.qty, "wastage", "Expired, written off", old.no);
  expect(books().products[0]).toMatchObject({ stock: 0, batches: [{ no: "old", qty: 0 }] });
});

// In floating point 0.3 - 0.1 is 0.19999999999999998, so the exact comparison needs the rounding
// to the unit's precision.
it("logs the stock that the shelf then has, to the last gram", () => {
  shop.setState({ products: [{ ...rice, unit: "kg", stock: 0.3 }] });
  books().adjustStock("rice", -0.1);
  expect(books().auditLogs[0].diff).toEqual({ stock: { old: 0.3, new: 0.2 } });
});

it("gives up a godown only when it is empty", () => {
  books().saveGodown("  Shop ");
  const [{ id }] = books().godowns;
  shop.setState({ business: { ...books().business, counterGodownId: id } });
  expect(books().transferStock("rice", "", id, 11)).toBe(false);
  expect(books().transferStock("rice", "", id, 4)).toBe(true);
  expect(books().auditLogs[0].summary).toBe("Rice: Transfer 4 Main → Shop");
  expect(books().deleteGodown(id)).toBe(false);

  books().transferStock("rice", id, "", 4);
  expect(books().deleteGodown(id)).toBe(true);
  expect([books().godowns, books().products[0].stockAt]).toEqual([[], {}]);
  expect(books().business).not.toHaveProperty("counterGodownId");
});

it("keeps the history of an item that is edited", () => {
  books().updateProduct("rice", { stock: 7 });
  expect(books().products[0]).toMatchObject({
    stock: 7,
    stockLog: [{ delta: -3, reason: "adjust", note: "Edited in inventory", after: 7 }],
  });
  // Of the thirteen costs entered the newest 12 stay, so 51 drops out.
  for (let cost = 51; cost <= 63; cost++) books().updateProduct("rice", { cost });
  expect(books().products[0].costHistory?.map(({ cost }) => cost)).toEqual([
    52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62, 63,
  ]);
});

it("has no more in the batches than in stock, also when they were not kept for a while", () => {
  const batches = [
    { no: "late", exp: "2999-02", qty: 6 },
    { no: "early", exp: "2999-01", qty: 4 },
  ];
  shop.setState({ products: [{ ...rice, batches }] });
  // Without batchTrack a move leaves the batches alone, so they still hold 10 against a stock of
  // 5. Turning tracking on takes off the surplus by expiry: 4 from early, 1 from late.
  books().adjustStock("rice", -5);
  books().updateProduct("rice", { batchTrack: true });
  expect(books().products[0].batches).toEqual([
    { ...batches[0], qty: 5 },
    { ...batches[1], qty: 0 },
  ]);
});

it("starts the log of a new item with its opening stock", () => {
  books().addProduct({ name: "Salt", price: 20, stock: 5, kind: "product" });
  books().addProduct({ name: "Sugar", price: 45, stock: 0, kind: "product" });
  expect(
    books()
      .products.slice(2)
      .map((product) => product.stockLog?.map(({ reason, after }) => [reason, after])),
  ).toEqual([[["opening", 5]], []]);
  expect(books().auditLogs[1].summary).toBe('Added product "Salt" (stock: 5, price: ₹20)');
});
