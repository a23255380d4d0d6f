import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { reportInput } from "@/documents/xlsx/reportInput";
import { reportSheets } from "@/documents/xlsx/reportSheets";
import { t as translate } from "@/language/dictionary";
import { EMPTY_STATE } from "@/store/records/document";
import type { JewellerySale } from "@/store/records/jewellery";
import type { Asset } from "@/store/records/money";
import { paymentModes, profitReport } from "@/store/sales/profitReport";
import { aCreditNote, anInvoice, anItem, aPayment, aSale } from "@/test/builders";
import { firstChoice, type PeriodChoice, chosenPeriod } from "./period";
import { reportCsv, reportFileName, reportText } from "./reportFiles";
import { profitMargin, statementLines, type Translate } from "./statement";

const TODAY = "2026-07-17";
beforeEach(() => void vi.useFakeTimers({ now: new Date(`${TODAY}T12:00`) }));
afterEach(() => vi.useRealTimers());

const t: Translate = (key) => translate("en", key);
const period = (choice: Partial<PeriodChoice>) => chosenPeriod({ ...firstChoice(TODAY), ...choice }, TODAY);
const february = period({ month: "2026-02" });

const ring: JewellerySale = {
  id: "jsale_1",
  invoiceNo: "INV-7",
  date: "2026-02-14",
  customer: "Meera",
  taxType: "cgst-sgst",
  status: "partial",
  payments: [aPayment({ mode: "Cash", amount: 4000 }), aPayment({ mode: "Card", amount: 6000 })],
  lines: [
    {
      id: "1",
      name: "Ring",
      metal: "gold",
      purity: "22K",
      grossWt: 2.5,
      stoneWt: 0.5,
      pieces: 1,
      metalRate: 5000,
      makingCharge: 0,
      wastagePct: 0,
      stoneValue: 0,
      discount: 0,
      gstRate: 3,
    },
  ],
};
const bought = { category: "other", boughtOn: "2025-04-01" };
const assets: Asset[] = [
  // ₹10 a day
  { ...bought, id: "a1", name: "Rack", cost: 36_500, method: "wdv", rate: 10, status: "active" },
  {
    ...bought,
    id: "a2",
    name: "Plot",
    cost: 900,
    method: "none",
    status: "sold",
    disposedOn: "2026-02-10",
    saleAmount: 850,
  },
];
const returned = { date: "2026-02-20", items: [anItem({ rate: 200 })], total: 236, cost: 140 };
const shop = {
  ...EMPTY_STATE,
  sales: [
    aSale({ date: "2026-03-01" }),
    aSale({ date: "2026-02-28", amount: 1180, tax: 180, cost: 700, mode: "credit" }),
    aSale({ date: "2026-02-01", amount: 500.5, cost: 300, mode: "upi", customer: 'The "Corner"' }),
    aSale({ id: "january", date: "2026-01-31", amount: 1180, tax: 180 }),
  ],
  creditNotes: [
    aCreditNote({ ...returned, saleId: "january", refund: 236 }),
    aCreditNote({ ...returned, saleId: "deleted" }),
  ],
  expenses: [
    { id: "e1", date: "2026-02-05", category: "Rent", amount: 400, note: "Shop" },
    { id: "e2", date: "2026-02-06", category: "Stock", amount: 5000 },
  ],
  jewellerySales: [ring],
  assets,
};
const linesOf = (report: ReturnType<typeof profitReport>) =>
  statementLines(report, t).map(({ name, amount }) => `${name}: ${amount}`);

it.each([
  [{ kind: "week" }, { start: "2026-07-11", end: "2026-07-17", label: "Last 7 days" }],
  [{ month: "2026-02" }, { start: "2026-02-01", end: "2026-02-31", label: "February 2026" }],
  [
    { kind: "custom", from: "2026-04-01" },
    { start: "2026-04-01", end: TODAY, label: "1 Apr 2026 → 17 Jul 2026" },
  ],
] as const)("finds the days of %o", (choice, days) => expect(period(choice)).toEqual(days));

it("draws up a month with jewellery, assets and the return of an earlier sale, but not that of a deleted one", () => {
  const report = profitReport(shop, february, true);
  expect(linesOf(report)).toEqual([
    "Sales returns (1 credit note): − ₹200",
    "Total revenue (3 sales, after returns): ₹11,300.50",
    "Less: stock cost: − ₹860",
    "Gross profit: ₹10,440.50",
    "Less: expenses (1): − ₹400",
    "Profit before depreciation: ₹10,040.50",
    "Less: depreciation (no cash): − ₹280",
    "Profit/loss on asset sold: − ₹50",
    "GST collected (not revenue, goes to the government): ₹444",
    "Stock bought via Expenses (counted as cost when sold, not here): ₹5,000",
  ]);
  expect([report.netProfit, profitMargin(report)]).toEqual([9710.5, "85.9%"]);
  expect(paymentModes(report).map(Object.values)).toEqual([
    ["Cash", 4000],
    ["UPI", 500.5],
    ["Udhar", 1480],
    ["Card", 6000],
  ]);
});

it("counts neither a cancelled jewellery bill, nor its invoice and credit note, nor the change that was handed back", () => {
  const jewellerySales: JewellerySale[] = [
    { ...ring, status: "paid", payments: [aPayment({ mode: "Cash", amount: 10500 })] },
    { ...ring, id: "jsale_2", invoiceId: "inv_2", status: "cancelled" },
  ];
  const creditNotes = [
    aCreditNote({
      date: "2026-02-15",
      saleId: undefined,
      invoiceId: "inv_2",
      items: [anItem({ qty: 1, rate: 10000 })],
    }),
  ];
  const invoices = [1, 2].map((at) => anInvoice({ id: `inv_${at}`, no: `INV-${at}`, date: "2026-02-14" }));
  const report = profitReport({ ...EMPTY_STATE, jewellerySales, invoices, creditNotes }, february, true);
  expect(report.invoices.map(({ no }) => no)).toEqual(["INV-1"]);
  expect(linesOf(report)[0]).toBe("Total revenue (1 sale): ₹10,000");
  expect(paymentModes(report).map(Object.values)).toEqual([
    ["Cash", 10300],
    ["UPI", 0],
    ["Udhar", 0],
  ]);
});

it("has no margin without revenue, and no depreciation in a month to come", () => {
  const expenses = [{ id: "e1", date: "2026-08-05", category: "Rent", amount: 400 }];
  const report = profitReport({ ...shop, expenses }, period({ month: "2026-08" }), true);
  expect([report.netProfit, profitMargin(report)]).toEqual([-400, "—"]);
  expect(linesOf(report).slice(-2)).toEqual([
    "Profit before depreciation: -₹400",
    "Less: depreciation (no cash): − ₹0",
  ]);
});

it("adds the cost of what came back where that is more than was sold", () => {
  const report = profitReport({ ...shop, sales: shop.sales.slice(3), jewellerySales: [], assets: [] }, february, true);
  expect(linesOf(report).slice(1, 4)).toEqual([
    "Total revenue (0 sales, after returns): -₹200",
    "Less: stock cost: + ₹140",
    "Gross profit: -₹60",
  ]);
});

it("writes the CSV and the message, and gives the workbook the month's real last day", () => {
  const report = profitReport(shop, february, true);
  expect(reportFileName(report, "csv")).toBe("ravelkit-report-2026-02-01-to-2026-02-31.csv");
  expect(reportCsv(report, t)).toBe(`"Hatu Vesk P&L Report","February 2026"

"Metric","Amount (INR)"
"Revenue","11300.5"
"Stock cost","860"
"Expenses","400"
"Profit before depreciation","10040.5"
"Less: depreciation (no cash)","280"
"Profit/loss on asset sold","-50"
"Net profit","9710.5"

"Sales detail"
"Date","Customer","Amount","Cost","Mode"
"2026-02-28","Sri Traders","1180","700","credit"
"2026-02-01","The ""Corner""","500.5","300","upi"
"2026-02-20","Sri Traders (return CN-0001)","-236","-140","refund cash"

"Expense detail"
"Date","Category","Amount","Note"
"2026-02-05","Rent","400","Shop"
"2026-02-06","Stock","5000",""

"Jewellery Sales Detail"
"Date","Bill No","Customer","Gross wt (g)","Net wt (g)","Total (₹)","Paid (₹)","Due (₹)"
"2026-02-14","INV-7","Meera","2.5","2","10300","10000","300"`);
  expect(reportText(report)).toBe(
    "P&L February 2026\nRevenue: ₹11,300.50\nStock cost: ₹860\nExpenses: ₹400\nNet profit: ₹9,710.50",
  );
  const workbook = reportInput(report, shop);
  expect(workbook.end).toBe("2026-02-28");
  const [summary, daily, , , , , jewellery] = reportSheets(workbook);
  expect(summary.rows).toEqual(
    expect.arrayContaining([
      ["Revenue", report.revenue],
      ["Net profit", report.netProfit],
      ["GST collected (not revenue)", report.gst],
      ["Sales count", 3],
      ...paymentModes(report).map(({ label, value }) => [label === "Udhar" ? "Credit (Udhar)" : label, value]),
    ]),
  );
  expect(daily.rows).toContainEqual(["2026-02-14", 10_000, 0, 0, 10_000, 1]);
  expect(jewellery.rows[1]).toEqual(["2026-02-14", "INV-7", "Meera", 2.5, 2, 10_000, 10_300, 10_000, 300]);
});

it("takes the tax of a sale off the workbook too that was invoiced in a later month", () => {
  const books = {
    ...EMPTY_STATE,
    sales: [aSale({ date: "2026-02-27", amount: 1180, invoiceId: "march" })],
    invoices: [anInvoice({ id: "march", date: "2026-03-02" })],
  };
  const report = profitReport(books, february, true);
  expect([report.revenue, report.gst]).toEqual([1000, 180]);
  expect(reportSheets(reportInput(report, books))[0].rows).toEqual(
    expect.arrayContaining([
      ["Revenue", 1000],
      ["GST collected (not revenue)", 180],
    ]),
  );
});

it("shows staff no cost, profit or margin, on the page or in any file", () => {
  const report = profitReport(shop, february, false);
  expect(linesOf(report).filter((line) => line.endsWith("—"))).toEqual([
    "Less: stock cost: —",
    "Gross profit: —",
    "Profit before depreciation: —",
  ]);
  expect(profitMargin(report)).toBe("—");
  expect(reportText(report)).toBe("P&L February 2026\nRevenue: ₹11,300.50\nStock cost:\nExpenses: ₹400\nNet profit:");
  expect(reportCsv(report, t).split("\n")).toEqual(
    expect.arrayContaining([
      '"Stock cost",""',
      '"Profit before depreciation",""',
      '"Net profit",""',
      '"2026-02-28","Sri Traders","1180","","credit"',
      '"2026-02-20","Sri Traders (return CN-0001)","-236","","refund cash"',
    ]),
  );

  const [summary, ...lists] = reportSheets(reportInput(report, shop));
  const isSecret = (name: unknown) => /^stock cost|profit( before|$)|margin/i.test(String(name));
  const cells = [
    ...summary.rows.filter(([name]) => isSecret(name)).map((row) => row[1]),
    ...lists.flatMap(({ rows: [heads, ...rows] }) => rows.flatMap((row) => row.filter((_, at) => isSecret(heads[at])))),
  ];
  // Five of the summary, and two each of five days, two sales and two products.
  expect(cells).toEqual(Array.from({ length: 23 }));
});
