import { expect, it } from "vitest";
import { merge3, newRecordCounts, mergeMultiset } from "./merge3";

const list = (...ids: string[]) => ids.map((id) => ({ id }));

it.each([
  { what: "stock sold on both devices", key: "stock", base: 10, local: 12, remote: 11, merged: 13 },
  { what: "loose stock to the gram", key: "stock", base: 0, local: 0.1, remote: 0.2, merged: 0.3 },
  { what: "money paid back on both", key: "refunded", base: 100, local: 300, remote: 150, merged: 350 },
  {
    what: "pay by the month raised, and turned into pay by the day",
    key: "staff",
    base: { salary: 15_000, salaryType: "monthly" },
    local: { salary: 16_000, salaryType: "monthly" },
    remote: { salary: 600, salaryType: "daily" },
    merged: { salary: 16_000, salaryType: "monthly" },
  },
  {
    what: "an allergy noted on both",
    key: "clinicPatients",
    base: { allergies: "Dust" },
    local: { allergies: "Dust, Latex" },
    remote: { allergies: "Dust, Penicillin" },
    merged: { allergies: "Dust, Latex, Penicillin" },
  },
  { what: "a price changed on both", key: "price", base: 10, local: 12, remote: 11, merged: 12 },
  {
    what: "stock by godown",
    key: "stockAt",
    base: { g1: 5 },
    local: { g1: 3 },
    remote: { g1: 4, g2: 1 },
    merged: { g1: 2, g2: 1 },
  },
  {
    what: "invoice counters by series",
    key: "invoiceSeqBy",
    base: { A: 3 },
    local: { A: 4 },
    remote: { A: 4, B: 2 },
    merged: { A: 5, B: 2 },
  },
  {
    what: "new bills at the front",
    key: "sales",
    base: list("A", "B"),
    local: list("X", "A", "B"),
    remote: list("Y", "A", "B"),
    merged: list("Y", "X", "A", "B"),
  },
  {
    what: "new records in between",
    key: "staff",
    base: list("A", "B"),
    local: list("A", "B", "X"),
    remote: list("A", "Y", "B"),
    merged: list("A", "Y", "B", "X"),
  },
  {
    what: "a record deleted there and left alone here",
    key: "sales",
    base: list("A", "B"),
    local: list("A", "B"),
    remote: list("A"),
    merged: list("A"),
  },
  {
    what: "a record deleted there and edited here",
    key: "sales",
    base: [{ id: "A", note: "" }],
    local: [{ id: "A", note: "paid" }],
    remote: [],
    merged: [{ id: "A", note: "paid" }],
  },
  {
    what: "stock batches, which are known by their number",
    key: "batches",
    base: [{ no: "B1", qty: 10 }],
    local: [{ no: "B1", qty: 7 }],
    remote: [{ no: "B1", qty: 8 }],
    merged: [{ no: "B1", qty: 5 }],
  },
  {
    what: "two first returns on a sale",
    key: "sales",
    base: [{ id: "A" }],
    local: [{ id: "A", returned: 100 }],
    remote: [{ id: "A", returned: 100 }],
    merged: [{ id: "A", returned: 200 }],
  },
  {
    what: "two first deliveries into a godown and a batch",
    key: "products",
    base: [{ id: "P" }],
    local: [{ id: "P", stockAt: { g1: 5 }, batches: [{ no: "B1", qty: 5 }] }],
    remote: [{ id: "P", stockAt: { g1: 5 }, batches: [{ no: "B1", qty: 3 }] }],
    merged: [{ id: "P", stockAt: { g1: 10 }, batches: [{ no: "B1", qty: 8 }] }],
  },
  {
    what: "an item that both sides have and the base lacks, without doubling it",
    key: "products",
    base: [],
    local: [{ id: "P", price: 1, stock: 5, stockAt: { g1: 5 }, batches: [{ no: "B1", qty: 5 }] }],
    remote: [{ id: "P", price: 2, stock: 5, stockAt: { g1: 5 }, batches: [{ no: "B1", qty: 5, mrp: 9 }] }],
    merged: [{ id: "P", price: 1, stock: 5, stockAt: { g1: 5 }, batches: [{ no: "B1", qty: 5, mrp: 9 }] }],
  },
  {
    what: "a series begun on both, and the counter of debit notes",
    key: "invoiceSeqBy",
    base: {},
    local: { A: 3, "DN-A": 9 },
    remote: { A: 2, "DN-A": 8 },
    merged: { A: 4, "DN-A": 9 },
  },
  {
    what: "a clinic's stock, but not the quantity of a sale",
    key: "",
    base: { clinicInventory: [{ id: "A", qty: 10 }], sales: [{ id: "A", qty: 10 }] },
    local: { clinicInventory: [{ id: "A", qty: 7 }], sales: [{ id: "A", qty: 7 }] },
    remote: { clinicInventory: [{ id: "A", qty: 8 }], sales: [{ id: "A", qty: 8 }] },
    merged: { clinicInventory: [{ id: "A", qty: 5 }], sales: [{ id: "A", qty: 7 }] },
  },
  {
    what: "coaching groups, which have ids",
    key: "batches",
    base: list("A"),
    local: list("X", "A"),
    remote: list("Y", "A"),
    merged: list("Y", "X", "A"),
  },
  { what: "a stock log", key: "stockLog", base: ["a"], local: ["b", "a"], remote: ["c", "a"], merged: ["b", "a", "c"] },
  {
    what: "sale lines changed on both",
    key: "lines",
    base: [{ qty: 1 }],
    local: [{ qty: 2 }],
    remote: [{ qty: 3 }, { qty: 4 }],
    merged: [{ qty: 2 }],
  },
  {
    what: "a field deleted here, changed there, and one deleted here only",
    key: "",
    base: { a: 1, b: 1, c: 1 },
    local: { c: 2 },
    remote: { a: 2, b: 1, c: 1 },
    merged: { c: 2, a: 2 },
  },
])("merges $what", ({ key, base, local, remote, merged }) => {
  expect(merge3(base, local, remote, { prefer: "local" }, key)).toEqual(merged);
});

it("prefers the side asked for where both changed the same thing", () => {
  expect(merge3(10, 12, 11, { prefer: "remote" }, "price")).toBe(11);
});

it("counts new records for the note", () => {
  const after = { sales: list("A", "B", "C", "D"), invoices: list("I"), products: list("P") };
  expect(newRecordCounts({ sales: list("A"), products: list("P") }, after, ["sales", "invoices", "products"])).toEqual({
    sales: 3,
    invoices: 1,
  });
});

it("drops only the log line that went, among others of its day and lines alike", () => {
  const line = (date: string, delta: number) => ({ delta, date });
  const log = [line("2026-07-01", -1), line("2026-07-01", -1), line("2026-07-01", -2), line("2026-07-02", -1)];
  expect(mergeMultiset([line("2026-07-01", -1)], log, [line("2026-07-02", -1)])).toEqual([...log.slice(1), log[3]]);
});
