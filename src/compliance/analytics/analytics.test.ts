import { expect, it } from "vitest";
import { t } from "@/language/dictionary";
import { indexInvoices } from "@/store/gst/profit";
import { aCreditNote, anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { booksOf } from "@/test/smallBooks";
import { expenseBreakdown } from "../shared/amountsBy";
import { modeBreakdown, topProducts } from "./breakdowns";
import { countedBooks, pctChange, pnlBuckets, windowFigures } from "./buckets";
import { windowDays } from "./windows";

const spent = (category: string, amount: number, date = "2026-04-07") => ({ id: category, date, category, amount });

it.each([
  ["7d", ["2026-12-13", "2026-12-19", 7], ["2026-12-06", "2026-12-12", 7]],
  ["90d", ["2026-09-21", "2026-12-19", 90], ["2026-06-23", "2026-09-20", 90]],
  ["12m", ["2026-01-01", "2026-12-19", 353], ["2025-01-01", "2025-12-31", 365]],
] as const)("finds the window %s and the one before it", (span, now, before) => {
  const { current, previous } = windowDays(span, "2026-12-19");
  expect([current, previous].map((days) => [days[0], days.at(-1), days.length])).toEqual([now, before]);
});

it("books each record on its own day or month, and leaves out stock bought and the return of a deleted sale", () => {
  const returned = { date: "2026-04-08", items: [anItem({ rate: 200 })], total: 236, cost: 140 };
  const books = countedBooks(
    booksOf({
      invoices: [anInvoice({ id: "inv_1" })],
      sales: [
        aSale({ date: "2026-04-07", amount: 1180, tax: 180, cost: 700 }),
        aSale({ date: "2026-04-07", amount: 1180, invoiceId: "inv_1", cost: 650.5 }),
        aSale({ id: "earlier", date: "2026-04-06", amount: 1180, tax: 180 }),
      ],
      creditNotes: [aCreditNote({ ...returned, saleId: "earlier" }), aCreditNote({ ...returned, saleId: "deleted" })],
      expenses: [spent("Rent", 100), spent(" stock ", 5000)],
    }),
  );
  const days = ["2026-04-07", "2026-04-08"];
  const buckets = pnlBuckets(books, days, "7d");
  expect(buckets).toEqual([
    { key: "2026-04-07", label: "7", revenue: 2000, expense: 100, profit: 549.5, bills: 2 },
    { key: "2026-04-08", label: "8", revenue: -200, expense: 0, profit: -60, bills: 0 },
  ]);
  const april = { revenue: 1800, expense: 100, profit: 489.5, bills: 2 };
  expect(pnlBuckets(books, days, "12m")).toEqual([{ key: "2026-04", label: "04", ...april }]);
  expect(windowFigures(buckets)).toEqual({ ...april, margin: 27, averageBill: 900 });
  expect(windowFigures(buckets.slice(1))).toMatchObject({ margin: null, averageBill: 0 });
});

it.each([
  [0, 500, -100],
  [400, 300, 33],
  [999, 1000, 0],
  [500, 0, null],
  [500, -100, null],
])("%d against %d is a change of %s per cent", (now, before, change) => expect(pctChange(now, before)).toBe(change));

it("keeps the six largest kinds of expense and the rest as one, and every payment mode in the order met", () => {
  const expenses = ["Tea", "Rent", "", "Stock", "Fuel", "Wages", "Other", "Power"].map((kind, at) =>
    spent(kind, at + 2),
  );
  expect(expenseBreakdown(expenses, t.bind(null, "en")).map(({ label, value }) => `${label} ${value}`)).toEqual([
    "Other 12",
    "Power 9",
    "Wages 7",
    "Fuel 6",
    "Stock 5",
    "Rent 3",
    "Everything else 2",
  ]);
  expect(modeBreakdown([aSale({ mode: "upi" }), aSale({ amount: 5000 }), aSale({ mode: "upi" })])).toEqual([
    { label: "Upi", value: 2000 },
    { label: "Cash", value: 5000 },
  ]);
});

it("counts what each item brought in without its GST, under the name it has now or had then", () => {
  const dal = { productId: "dal", name: "Dal", qty: 2, price: 100 };
  const ghee = { productId: "gone", name: "Ghee", qty: 1, price: 300 };
  const billed = anInvoice({ id: "inv_1", items: [anItem({ ...dal, gstRate: 0 }), anItem({ ...ghee, gstRate: 18 })] });
  const sales = [
    aSale({ amount: 10, productId: "gone" }),
    aSale({ amount: 554, tax: 54, lines: [dal, ghee], invoiceId: "inv_1", madeWith: "inv_1" }),
    aSale({
      amount: 30,
      lines: [
        { name: "Tea", qty: 0.1, price: 100 },
        { name: "tea", qty: 0.2, price: 100 },
      ],
    }),
    aSale({ amount: 50, qty: 4 }),
    aSale({ amount: 5, lines: [{ ...dal, price: 0 }] }),
  ];
  expect(topProducts(sales, [aProduct({ id: "dal", name: "Toor Dal" })], indexInvoices([billed]))).toEqual([
    { name: "Ghee", revenue: 310, qty: 2 },
    { name: "Toor Dal", revenue: 200, qty: 2 },
    { name: undefined, revenue: 55, qty: 5 },
    { name: "Tea", revenue: 30, qty: 0.3 },
  ]);
});
