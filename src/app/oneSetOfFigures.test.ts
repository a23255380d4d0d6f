import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { round2 } from "@/base/money";
import { topProducts } from "@/compliance/analytics/breakdowns";
import { countedBooks, pnlBuckets, windowFigures } from "@/compliance/analytics/buckets";
import { windowDays } from "@/compliance/analytics/windows";
import { gstSummary } from "@/compliance/reports/gst/gstPeriod";
import { profitReport } from "@/store/sales/profitReport";
import { reportInput } from "@/documents/xlsx/reportInput";
import { gstr1Json } from "@/compliance/shared/gstr1";
import { tallyXml } from "@/compliance/reports/gst/tallyXml";
import { reportSheets } from "@/documents/xlsx/reportSheets";
import { weekOf } from "@/home/dashboard/week";
import { salesBetween } from "@/home/insights/lookups/periods";
import { aProduct, aSale } from "@/test/builders";
import { firstSeed } from "@/test/dice";
import { vouchersIn } from "@/test/tallyVouchers";
import { PUNE_SELLER } from "@/test/taxMonth";
import { booksOf } from "@/test/smallBooks";
import { openDay } from "@/test/tradingDay/day";
import { STEPS } from "@/test/tradingDay/steps";

const TODAY = "2026-07-20";
const weighted = STEPS.flatMap(([, often, step]) => Array.from({ length: often }, () => step));
const sumOf = <T>(list: readonly T[], of: (each: T) => number) => list.reduce((sum, each) => sum + of(each), 0);

beforeEach(() => void vi.useFakeTimers({ now: new Date(`${TODAY}T11:30`) }));
afterEach(() => void vi.useRealTimers());

/** The books after a random day of trade; some bills are of the week before. One item gets its GST rate only then. */
function booksAfter(seed: number) {
  const day = openDay(seed);
  day.get().setBusiness(PUNE_SELLER);
  for (let step = 0; step < 120; step++) day.pick(weighted)(day);
  day.get().updateProduct("cartage", { gstRate: 18 });
  return day.get();
}

it.each([0, 1, 2, 3, 4].map((more) => firstSeed() + more))(
  "tells one set of figures on every page (SEED=%i)",
  (seed) => {
    const books = booksAfter(seed);
    const days = windowDays("7d", TODAY).current;
    const [start, end] = [days[0], TODAY];
    const ofDays = (from: string, to: string) => profitReport(books, { start: from, end: to, label: "" }, true);
    for (const report of [ofDays(start, end), ...days.map((date) => ofDays(date, date))]) {
      const [{ rows }] = reportSheets(reportInput(report, books));
      const cell = (wanted: string) => rows.find(([name]) => name === wanted)?.[1];
      expect([cell("Revenue"), cell("GST collected (not revenue)")]).toEqual([report.revenue, report.gst]);
      expect(cell("Net profit")).toBe(report.netProfit);
    }
    const { revenue, netProfit: profit } = ofDays(start, end);
    expect(weekOf(books, TODAY).totals).toMatchObject({ revenue, profit });
    expect(windowFigures(pnlBuckets(countedBooks(books), days, "7d"))).toMatchObject({ revenue, profit });
    expect(salesBetween(books, { from: start, to: end }).sales).toBe(Math.round(revenue));

    const month = gstSummary(books, { start: "2026-07-01", end: "2026-07-31" });
    const { json } = gstr1Json(books.invoices, books.creditNotes, books.business, "2026-07", books);
    const filed = [...json.hsn.hsn_b2b, ...json.hsn.hsn_b2c];
    for (const part of ["txval", "iamt", "camt", "samt", "csamt"] as const)
      expect(sumOf(filed, (row) => row[part])).toBeCloseTo(
        sumOf(month.rates, (row) => row[part]),
        0,
      );

    const vouchers = vouchersIn(tallyXml(month.invoices, month.notes, books.business, {}, month.counter));
    expect(vouchers.length).toBe(month.invoices.length + month.notes.length + month.counter.length);
    for (const voucher of vouchers)
      expect(round2(sumOf([...voucher.matchAll(/ (-?[\d.]+)(?=,|$)/g)], ([, amount]) => Number(amount))), voucher).toBe(
        0,
      );
    const ledgers = { Sales: "txval", IGST: "iamt", CGST: "camt", SGST: "samt", "GST Cess": "csamt" } as const;
    for (const [ledger, part] of Object.entries(ledgers)) {
      const booked = vouchers.flatMap((voucher) => [...voucher.matchAll(RegExp(`, ${ledger} (-?[\\d.]+)`, "g"))]);
      expect(
        sumOf(booked, ([, amount]) => Number(amount)),
        ledger,
      ).toBeCloseTo(
        sumOf(month.rates, (row) => row[part]),
        0,
      );
    }
  },
);

it("counts what was sold of an item in its unit of today on every page", () => {
  const dal = aProduct({ name: "Dal", hsn: "0713", unit: "g", recounts: [{ unit: "kg", by: 1000, stock: 0 }] });
  const sold = { productId: dal.id, name: "Dal" };
  const sales = [
    aSale({ amount: 200, lines: [{ ...sold, qty: 500, price: 0.4, formerUnits: 1 }] }),
    aSale({ amount: 1200, lines: [{ ...sold, qty: 3, price: 400 }] }),
  ];
  const books = booksOf({ products: [dal], sales });
  const july = { start: "2026-07-01", end: "2026-07-31", label: "" };
  const sheets = reportSheets(reportInput(profitReport(books, july, true), books));
  expect(sheets.find(({ name }) => name === "Products")?.rows[1]?.slice(0, 3)).toEqual(["Dal", 3500, 1400]);
  expect(topProducts(sales, books.products, new Map())).toMatchObject([{ qty: 3500 }]);
  expect(salesBetween(books, { from: july.start, to: july.end }).topItems).toMatchObject([{ qty: 3500 }]);
  expect(gstSummary(books, july).hsn).toMatchObject([{ hsn: "0713", qty: 3500 }]);
});
