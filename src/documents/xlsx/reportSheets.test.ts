import { afterEach, expect, it, vi } from "vitest";
import { EMPTY_BUSINESS } from "@/store/records/business";
import { EMPTY_STATE, type BusinessDocument } from "@/store/records/document";
import type { Asset, Expense } from "@/store/records/money";
import { profitReport } from "@/store/sales/profitReport";
import { aCreditNote, anInvoice, anItem, aProduct, aSale } from "@/test/builders";
import { reportInput } from "./reportInput";
import { reportSheets } from "./reportSheets";

afterEach(() => vi.useRealTimers());

const spent = (date: string, category: string, amount: number, note?: string): Expense => ({
  id: date,
  date,
  category,
  amount,
  note,
});
const shop: Partial<BusinessDocument> = {
  business: { ...EMPTY_BUSINESS, name: "Titli Traders" },
  products: [aProduct({ id: "p_dal", name: "Toor Dal" })],
  invoices: [anInvoice({ id: "inv_1", billGstin: "07AABCS1429B1Z5", items: [anItem({ cessRate: 12 })] })],
  sales: [
    aSale({
      date: "2026-07-18",
      invoiceId: "inv_1",
      mode: "credit",
      amount: 1300,
      cost: 800,
      lines: [{ productId: "p_dal", name: "Dal", qty: 1, price: 1000, cost: 800 }],
    }),
    aSale({
      customer: "",
      amount: 2100.75,
      tax: 100,
      cost: 1600,
      note: "Paid late",
      lines: [
        { name: "Bag", qty: 1.5, price: 0.5 },
        { productId: "p_dal", name: "Dal", qty: 2, price: 1050, cost: 800 },
      ],
    }),
    aSale({ mode: "bank", amount: 500 }),
    aSale({ id: "sale_june", date: "2026-06-30", amount: 1180, tax: 180, cost: 800 }),
  ],
  creditNotes: [
    aCreditNote({ date: "2026-07-02", saleId: "sale_june", items: [anItem({ rate: 100 })], total: 118, cost: 80 }),
  ],
  expenses: [
    spent("2026-07-17", "Tea", 50, "Guests"),
    spent("2026-07-20", " Stock ", 700),
    spent("2026-07-18", "Fuel", 50),
  ],
};

/** The sheets of July. */
function sheetsOf(some: Partial<BusinessDocument>) {
  const books = { ...EMPTY_STATE, ...some };
  const july = { label: "July", start: "2026-07-01", end: "2026-07-31" };
  return reportSheets(reportInput(profitReport(books, july, true), books));
}
const rowsOf = (books: Partial<BusinessDocument>) =>
  Object.fromEntries(sheetsOf(books).map(({ name, rows }) => [name, rows]));

it("sums up a month", () => {
  const { rows, boldRows, headerRows } = sheetsOf(shop)[0];
  expect(rows).toEqual([
    ["Hatu Vesk P&L report", "July"],
    ["Business", "Titli Traders"],
    ["Period", "2026-07-01 to 2026-07-31"],
    [],
    ["Metric", "Amount (INR)"],
    ["Revenue", 3400.75],
    ["Stock cost", 2320],
    ["Gross profit", 1080.75],
    ["Expenses", 100],
    ["Net profit", 980.75],
    ["GST collected (not revenue)", 382],
    ["Stock bought via Expenses (not subtracted)", 700],
    ["Margin %", 28.84],
    ["Sales count", 3],
    ["Expense count", 3],
    [],
    ["Revenue by payment mode"],
    ["Mode", "Amount (INR)"],
    ["Cash", 2100.75],
    ["UPI", 0],
    ["Credit (Udhar)", 1300],
    [],
    ["Expenses by category"],
    ["Category", "Amount (INR)"],
    [" Stock ", 700],
    ["Tea", 50],
    ["Fuel", 50],
  ]);
  expect([headerRows, boldRows]).toEqual([4, [16, 22]]);
});

it("does not count the GST inside a counter price as a product's profit", () => {
  const sales = [
    aSale({ amount: 354, tax: 54, lines: [{ name: "Soap", qty: 3, price: 118, cost: 80, gst: 18 }] }),
    aSale({ productId: "Oil", amount: 118, tax: 18, cost: 80 }),
  ];
  expect(rowsOf({ sales }).Products.slice(1)).toEqual([
    ["Soap", 3, 300, 240, 60],
    ["Oil", 1, 100, 80, 20],
  ]);
});

it("lists the records behind the sums", () => {
  const { Summary: _, ...sheets } = rowsOf(shop);
  expect(Object.keys(sheets)).toEqual(["Daily", "Sales", "Expenses", "Products", "Invoices"]);
  expect(sheets).toEqual({
    Daily: [
      ["Date", "Revenue", "Stock cost", "Expenses", "Net profit", "Sales"],
      ["2026-07-02", -100, -80, 0, -20, 0],
      ["2026-07-17", 2500.75, 1600, 50, 850.75, 2],
      ["2026-07-18", 1000, 800, 50, 150, 1],
    ],
    Sales: [
      ["Date", "Time", "Customer", "Qty", "Amount", "Stock cost", "Profit", "Payment mode", "Note"],
      ["2026-07-18", "11:30", "Sri Traders", 1, 1300, 800, 200, "Credit (Udhar)", undefined],
      ["2026-07-17", "11:30", "Walk-in", 3.5, 2100.75, 1600, 400.75, "Cash", "Paid late"],
      ["2026-07-17", "11:30", "Sri Traders", 1, 500, 0, 500, "bank", undefined],
    ],
    Expenses: [
      ["Date", "Category", "Amount (INR)", "Note"],
      ["2026-07-17", "Tea", 50, "Guests"],
      ["2026-07-20", " Stock ", 700, undefined],
      ["2026-07-18", "Fuel", 50, undefined],
    ],
    Products: [
      ["Product / service", "Qty sold", "Revenue", "Stock cost", "Profit"],
      ["Toor Dal", 3, 3100, 2400, 700],
      ["Sri Traders", 1, 500, 0, 500],
      ["Bag", 1.5, 0.75, 0, 0.75],
    ],
    Invoices: [
      ["Invoice no", "Date", "Party", "Party GSTIN", "Taxable", "Tax", "Total"],
      ["INV-0001", "2026-07-17", "Sri Traders", "07AABCS1429B1Z5", 1000, 180, 1300],
    ],
  });
});

it("takes depreciation off up to today, and counts what the sale of an asset brought", () => {
  vi.setSystemTime(new Date("2026-07-10T12:00"));
  // ₹100 a day.
  const van: Asset = {
    id: "van",
    name: "Van",
    category: "vehicle",
    cost: 365_000,
    boughtOn: "2026-04-01",
    rate: 10,
    status: "active",
  };
  const plot: Asset = {
    ...van,
    name: "Plot",
    method: "none",
    status: "sold",
    disposedOn: "2026-07-05",
    saleAmount: 365_400,
  };

  const { Summary, Assets } = rowsOf({ ...shop, assets: [van, plot] });
  expect(Summary.slice(9, 13)).toEqual([
    ["Profit before depreciation", 980.75],
    ["Depreciation (non-cash)", 1000],
    ["Profit/loss on asset sale", 400],
    ["Net profit", 380.75],
  ]);
  expect(Assets).toEqual([
    [
      "Asset",
      "Category",
      "Bought on",
      "Cost",
      "Method",
      "Depreciation in period",
      "Book value on 2026-07-31",
      "Status",
    ],
    ["Van", "vehicle", "2026-04-01", 365_000, "WDV", 1000, 352_800, "active"],
    ["Plot", "vehicle", "2026-04-01", 365_000, "NONE", 0, 365_000, "sold"],
  ]);
  expect(rowsOf({ ...shop, assets: [van] }).Summary[11]).toEqual(["Net profit", -19.25]);
});

it("gives an empty period its headings and no margin", () => {
  const { Summary, ...lists } = rowsOf({});
  expect([Summary[1], Summary[12]]).toEqual([
    ["Business", "-"],
    ["Margin %", 0],
  ]);
  expect(Object.values(lists).map((rows) => rows.length)).toEqual([1, 1, 1, 1, 1]);
});

it("lifts no amount that the computer holds just below a half", () => {
  expect(rowsOf({ expenses: [spent("2026-07-01", "Tea", 1.005)] }).Expenses[1][2]).toBe(1);
});
