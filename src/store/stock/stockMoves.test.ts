/*
 * Checks the calculations behind stock moves directly on products, without a store. The functions
 * return changed fields or new lists and leave the product they are given as it was, so several
 * cases can start from the same one. Moves that build on each other have to be chained, by
 * spreading the result into the product or by passing a whole bill.
 */
import { describe, expect, it } from "vitest";
import { aProduct } from "@/test/builders";
import { applyMove, applyMoveTaken, moveProducts, transferMove } from "./stockMoves";

/**
 * The batches hold 14 of the 16, so 2 lie loose. On the date of the sales below, A has expired and
 * B has not.
 */
const medicine = aProduct({
  stock: 16,
  batchTrack: true,
  batches: [
    { no: "N", qty: 0 },
    { no: "A", exp: "2025-03", qty: 4 },
    { no: "B", exp: "2025-06", qty: 10 },
  ],
});
/**
 * The date is fixed, as expiry is judged by the date of the move; with today's date B would count
 * as expired too.
 */
const sold = (qty: number, batch?: string) =>
  applyMoveTaken(medicine, { delta: -qty, reason: "sale", date: "2025-04-10", time: "10:00", batch });

describe("goods in batches", () => {
  it("leave from what lies loose, then by expiry, never from expired batches", () => {
    // The 2 loose ones go first and B gives 3. Loose goods are not listed in taken.
    const { taken, stock, batches } = sold(5);
    expect(taken).toEqual([{ no: "B", qty: 3 }]);
    expect(stock).toBe(11);
    expect(batches?.map((batch) => [batch.no, batch.qty])).toEqual([
      ["A", 4],
      ["B", 7],
      ["N", 0],
    ]);
  });

  it("leave from the named batch first, even when it expired", () => {
    // A gives its 4, the loose goods 2 and B the last 1.
    expect(sold(7, "A").taken).toEqual([
      { no: "A", qty: 4 },
      { no: "B", qty: 1 },
    ]);
  });

  it("can be oversold: the total falls below nothing, the batches do not", () => {
    // Loose goods and B cover 12 of the 20. The other 8 lower only the total, and the expired A
    // keeps its 4.
    const { stock, batches, taken } = sold(20);
    expect(stock).toBe(-4);
    expect(taken).toEqual([{ no: "B", qty: 10 }]);
    expect(batches?.find((batch) => batch.no === "B")?.qty).toBe(0);
  });

  it("come in with their new expiry, and without a batch lie loose", () => {
    const bought = { delta: 10, reason: "purchase" };
    expect(applyMove(medicine, { ...bought, batch: "A", exp: "2026-01" }).batches?.[0]).toEqual({
      no: "A",
      exp: "2026-01",
      qty: 14,
    });
    expect(applyMove(medicine, bought).batches?.map((batch) => batch.qty)).toEqual([4, 10, 0]);
  });
});

it("keeps the newest 40 entries of the stock log", () => {
  let product = aProduct({ stock: 0 });
  for (let count = 0; count < 41; count++)
    product = { ...product, ...applyMove(product, { delta: 1, reason: "adjust" }) };
  expect(product.stockLog).toHaveLength(40);
  // The first entry, with 1 after it, has dropped out; the log runs from oldest to newest.
  expect(product.stockLog?.[0].after).toBe(2);
});

it("never lets a godown fall below nothing, though the total takes the whole move", () => {
  const product = aProduct({ stock: 10, stockAt: { gd_1: 3 } });
  expect(applyMove(product, { delta: -5, reason: "sale", godown: "gd_1" })).toMatchObject({
    stock: 5,
    stockAt: { gd_1: 0 },
  });
});

it("moves goods between godowns, never more than lie there", () => {
  const product = aProduct({ stock: 10, stockAt: { gd_1: 4 }, unit: "kg" });
  const names = new Map([["gd_1", "Shop"]]);
  expect(transferMove(product, "", "gd_1", 6, names)?.stockAt).toEqual({ gd_1: 10 });
  expect(transferMove(product, "gd_1", "", 4, names)?.stockAt).toEqual({ gd_1: 0 });
  expect(transferMove(product, "", "gd_1", 5, names)?.stockLog[0]).toMatchObject({
    delta: 0,
    note: "Transfer 5 Main → Shop",
    after: 10,
  });
  // The main stock holds 10 - 4 = 6. The unit matters here: with fewer than three decimals 6.001
  // would be rounded to 6 and accepted.
  const refused = [transferMove(product, "", "gd_1", 6.001, names), transferMove(product, "", "", 1, names)];
  expect(refused).toEqual([undefined, undefined]);
});

it("moves a whole bill: one product after the other, services not at all, goods of a lost godown from the main stock", () => {
  const rice = aProduct({ id: "rice", stock: 10, stockAt: { gd_1: 6 } });
  const repair = aProduct({ id: "repair", kind: "service" });
  const untouched = aProduct({ stock: 1 });
  const { products } = moveProducts({ products: [rice, repair, untouched], godowns: [] }, [
    { productId: "rice", delta: -2, reason: "sale", godown: "gd_1" },
    { productId: "repair", delta: -1, reason: "sale" },
    { productId: "rice", delta: -3, reason: "sale" },
  ]);
  // The list of godowns is empty, so gd_1 is unknown and keeps its 6, while both rice lines lower
  // the total: 10 - 2 - 3 = 5.
  expect(products[0]).toMatchObject({ stock: 5, stockAt: { gd_1: 6 } });
  expect(products[1]).toBe(repair);
  expect(products[2]).toBe(untouched);
});
