import { expect, it } from "vitest";
import { applyOps } from "./applyOps";
import { findChanges } from "./changes";

const [A, B, C] = ["A", "B", "C"].map((id) => ({ id }));

it("notes a new bill as that one bill", () => {
  const S = { id: "S", amount: 1180 };
  expect(findChanges({ sales: [A, B] }, { sales: [S, A, B] })).toEqual([{ k: "sales", id: "S", i: 0, v: S }]);
});

it.each([
  { what: "a deleted record", before: [A, B, C], after: [A, C], ops: [{ k: "l", id: "B", d: 1 }] },
  {
    what: "an emptied list",
    before: [A, B],
    after: [],
    ops: [
      { k: "l", id: "A", d: 1 },
      { k: "l", id: "B", d: 1 },
    ],
  },
  { what: "a record moved to the front", before: [A, B, C], after: [C, A, B], ops: [{ k: "l", o: ["C", "A", "B"] }] },
  { what: "a list of texts", before: ["x"], after: ["y", "x"], ops: [{ k: "l", v: ["y", "x"] }] },
  {
    what: "a list with an id twice",
    before: [A, B],
    after: [A, B, { id: "A" }],
    ops: [{ k: "l", v: [A, B, { id: "A" }] }],
  },
  {
    what: "changes at both ends",
    before: [A, B, C],
    after: [{ id: "A", n: 1 }, B, { id: "C", n: 2 }],
    ops: [
      { k: "l", id: "A", i: 0, v: { id: "A", n: 1 }, f: ["n"] },
      { k: "l", id: "C", i: 2, v: { id: "C", n: 2 }, f: ["n"] },
    ],
  },
  {
    what: "a change to one of two records with one id",
    before: [A, B, A],
    after: [A, B, { id: "A", n: 1 }],
    ops: [{ k: "l", v: [A, B, { id: "A", n: 1 }] }],
  },
  { what: "nothing", before: [A], after: [A], ops: [] },
])("finds $what, and repeats it", ({ before, after, ops }) => {
  expect(findChanges({ l: before }, { l: after })).toEqual(ops);
  expect(applyOps({ l: before }, ops as never)).toEqual({ l: after });
});

it("adds up stock sold on two devices, but not a change that the copy holds already", () => {
  const rice = { id: "p", stock: 5, price: 40 };
  const ops = findChanges({ products: [rice] }, { products: [{ ...rice, stock: 3 }] });
  expect(ops).toEqual([{ k: "products", id: "p", i: 0, v: { ...rice, stock: 3 }, f: ["stock"], was: { stock: 5 } }]);
  const copy = { products: [{ id: "p", stock: 4, price: 42 }] };
  expect(applyOps(copy, ops, "new").products).toEqual([{ id: "p", stock: 2, price: 42 }]);
  expect(applyOps(copy, ops, "had").products).toEqual([{ id: "p", stock: 4, price: 42 }]);
});

it.each([
  { was: ["old"], one: ["new", "old"], other: ["export"], joined: ["new", "export"] },
  { was: null, one: ["new"], other: ["export"], joined: ["new", "export"] },
  { was: [A, B], one: [{ id: "A", n: 1 }, B], other: [A, C], joined: [{ id: "A", n: 1 }, C] },
  { was: { a: 1 }, one: { a: 2 }, other: { a: 1, b: 1 }, joined: { a: 2, b: 1 } },
])("joins what two devices of a later release made of $was, whoever came first", ({ was, one, other, joined }) => {
  const changes = [one, other].map((marks) => ({
    k: "l",
    id: "p",
    f: ["marks"],
    v: { id: "p", marks },
    was: { marks: was },
  }));
  const inAnyOrder = (marks: unknown) => (Array.isArray(marks) ? new Set(marks) : marks);
  for (const ops of [changes, changes.toReversed()]) {
    const met = applyOps({ l: [{ id: "p", marks: was }] }, ops, "new");
    for (const { l } of [met, applyOps(met, ops.slice(0, 1), "had")])
      expect(inAnyOrder(l[0].marks)).toEqual(inAnyOrder(joined));
  }
});

it("gives a bill back to its former buyer whole, though a change tells who that was", () => {
  const [was, now] = ["a", "b"].map((custId) => ({ id: "s", beforeInvoice: { custId } }));
  const op = { k: "sales", id: "s", f: ["beforeInvoice"], v: was, was };
  expect(applyOps({ sales: [now] }, [op], "had")).toEqual({ sales: [was] });
});

it("adds up invoice counters", () => {
  const ops = findChanges({ invoiceSeq: 4 }, { invoiceSeq: 5 });
  expect(ops).toEqual([{ k: "invoiceSeq", v: 5, was: 4 }]);
  expect(applyOps({ invoiceSeq: 7 }, ops, "new")).toEqual({ invoiceSeq: 8 });
  expect(applyOps({ invoiceSeq: 7 }, ops, "had")).toEqual({ invoiceSeq: 7 });
});

it("takes over fields that were set and removed, and puts a far record at the end", () => {
  const ops = findChanges({ l: [{ id: "A", due: 1 }] }, { l: [{ id: "A", paid: 2 }] });
  expect(applyOps({ l: [{ id: "A", due: 1, note: "x" }] }, ops, "new")).toEqual({
    l: [{ id: "A", note: "x", paid: 2 }],
  });
  expect(applyOps({ l: [A, B] }, [{ k: "l", id: "C", i: 10, v: C }])).toEqual({ l: [A, B, C] });
});
