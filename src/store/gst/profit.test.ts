import { expect, it } from "vitest";
import { aCreditNote, aSale, anInvoice, anItem } from "@/test/builders";
import { pnl } from "../sales/pnl";
import { counterSaleTax, noteNet, saleNet } from "./profit";

it("finds the tax inside a counter bill and spreads its discount", () => {
  const lines = [
    { qty: 2, price: 50, gst: 5 },
    { qty: 1, price: 118, gst: 18 },
  ];
  expect(counterSaleTax(lines, 210)).toBe(21.93);
  expect(counterSaleTax([{ qty: 3, price: 0, gst: 18 }], 100)).toBe(0);
});

it("takes the tax of a sale from the sale, else from its invoice", () => {
  const invoice = anInvoice({ id: "inv_1" });
  const index = new Map([["inv_1", invoice]]);
  const net = (tax?: number) => saleNet(aSale({ amount: 1180, invoiceId: "inv_1", tax }), index);
  expect([net(), net(0), net(100)]).toEqual([1000, 1180, 1080]);
  expect(saleNet(aSale({ amount: 1180, invoiceId: "inv_gone" }), index)).toBe(1180);
});

it("counts a bill of the former books only once it is invoiced in these", () => {
  const sales = [aSale({ id: "old", amount: 1180, broughtForward: true })];
  const books = { invoices: [anInvoice({ id: "inv_1" })], expenses: [] };
  const creditNotes = [aCreditNote({ saleId: "old", items: [anItem({ rate: 100 })], total: 118 })];
  expect(pnl({ ...books, sales, creditNotes }, () => true)).toMatchObject({ revenue: 0, profit: 0, bills: 0 });
  expect(saleNet(sales[0])).toBe(0);
  const invoiced = [{ ...sales[0], invoiceId: "inv_1" }];
  expect(pnl({ ...books, sales: invoiced }, () => true)).toMatchObject({ revenue: 1000, gst: 180, bills: 1 });
});

it("takes the tax out of goods that come back from the counter", () => {
  const line = anItem({ qty: 1, rate: 118, gstRate: 0 });
  expect(noteNet(aCreditNote({ items: [{ ...line, soldGst: 18 }] }))).toBe(100);
  expect(noteNet(aCreditNote({ items: [line] }))).toBe(118);
  expect(noteNet(aCreditNote({ items: [anItem({ rate: 100, gstRate: 18 })] }))).toBe(100);
});

it("brings profit back to nothing when everything comes back", () => {
  const books = {
    sales: [aSale({ date: "2026-07-17", amount: 118, tax: 18, cost: 60 })],
    creditNotes: [
      aCreditNote({ items: [{ ...anItem({ rate: 118, gstRate: 0 }), soldGst: 18 }], total: 118, cost: 60 }),
    ],
    expenses: [
      { id: "exp_1", date: "2026-07-17", category: " Stock ", amount: 5000 },
      { id: "exp_2", date: "2026-07-17", category: "Rent", amount: 30 },
    ],
    invoices: [],
  };
  const empty = { revenue: 0, gst: 0, cost: 0, expense: 30, stockBought: 5000, profit: -30, bills: 1 };
  expect(pnl(books, (date) => date.startsWith("2026-07"))).toEqual(empty);
  expect(pnl(books, (date) => date === "2026-07-17")).toEqual({
    ...empty,
    revenue: 100,
    gst: 18,
    cost: 60,
    profit: 10,
  });
});

it("counts what a damaged record lacks as 0, and all others as they are", () => {
  const damaged = { amount: undefined, cost: undefined } as unknown as { amount: number; cost: number };
  const books = {
    sales: [aSale({ amount: 500, cost: 300 }), aSale(damaged)],
    expenses: [{ id: "exp_1", date: "2026-07-17", category: "Rent", ...damaged }],
    invoices: [],
  };
  expect(pnl(books, () => true)).toMatchObject({ revenue: 500, cost: 300, expense: 0, profit: 200, bills: 2 });
  const unpriced = { qty: 1, price: NaN, gst: 18 };
  expect(counterSaleTax([{ qty: 1, price: 118, gst: 18 }, unpriced], 118)).toBe(18);
});
