import { describe, expect, it } from "vitest";
import { t } from "@/language/dictionary";
import type { TextKey } from "@/language/texts";
import { pnl } from "@/store/sales/pnl";
import type { RecurringBill } from "@/store/records/money";
import { aCreditNote, anInvoice, anItem, anOrder, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { busyShop } from "@/test/busyShop/busyShop";
import { aJewellerySale } from "@/test/jewelleryBills";
import { booksOf } from "@/test/smallBooks";
import { attentionList, type Day } from "./attention";
import { jewelleryFigures } from "./jewelleryFigures";
import { duesWithin, partyDues, pendingOrders, recentSales, reorderList, saleTitle } from "./lists";
import { tilesOf } from "./tiles";
import { deltaPct, weekOf } from "./week";

const TODAY = "2026-07-17";
const english = (key: TextKey) => t("en", key);

describe("the week", () => {
  it("counts sales without GST, returns on their own day, and no stock among the expenses", () => {
    const soap = (rate: number) => ({ items: [anItem({ rate, gstRate: 0 })], total: rate });
    const week = weekOf(
      booksOf({
        invoices: [anInvoice({ id: "inv1", items: [anItem({ rate: 1000, gstRate: 18 })] })],
        sales: [
          aSale({ date: "2026-07-18", amount: 9000 }),
          aSale({ date: TODAY, amount: 1180, cost: 700, invoiceId: "inv1" }),
          aSale({
            date: "2026-07-11",
            amount: 2000,
            cost: 1500,
            mode: "credit",
            returned: 500,
            payments: [aPayment()],
          }),
          aSale({ id: "old", date: "2026-07-10", amount: 1050, tax: 50, cost: 600 }),
          aSale({ date: "2026-07-03", amount: 9000 }),
        ],
        creditNotes: [
          aCreditNote({ date: "2026-07-13", saleId: "old", cost: 120, ...soap(210) }),
          aCreditNote({ date: "2026-07-14", saleId: "deleted", cost: 10, ...soap(77) }),
        ],
        expenses: [
          { id: "e1", date: TODAY, category: "Rent", amount: 150 },
          { id: "e2", date: TODAY, category: " STOCK", amount: 5000 },
        ],
      }),
      TODAY,
    );
    expect(week.days.map(({ revenue }) => revenue)).toEqual([2000, 0, -200, 0, 0, 0, 1000]);
    expect(week.totals).toEqual({ revenue: 2800, cost: 2080, expense: 150, profit: 570, bills: 2 });
    expect(week.before).toEqual({ revenue: 1000, cost: 600, expense: 0, profit: 400, bills: 1 });
    // The ₹500 of goods that came back are neither received nor owed.
    expect(week.collections).toEqual({ received: 1280, credit: 1400, percent: 48 });
  });

  it("is that of the reports in a busy shop", () => {
    const shop = busyShop({ bills: 2000, today: TODAY });
    const { totals } = weekOf(shop, TODAY);
    expect(totals.bills).toBeGreaterThan(0);
    expect(pnl(shop, (date) => date >= "2026-07-11" && date <= TODAY)).toMatchObject(totals);
  });

  it.each([
    [112, 100, 12],
    [1005, 1000, 1],
    [985, 1000, -1],
    [996, 1000, null],
    [100, 0, null],
    [100, -50, null],
  ])("%d after %d is a change of %s per cent", (current, previous, change) => {
    expect(deltaPct(current, previous)).toBe(change);
  });
});

describe("the tiles", () => {
  const sums = (profit: number) => ({ revenue: 1000, cost: 600, expense: 400 - profit, profit, bills: 1 });
  const tiles = (profit: number, before: number, seesCosts = true) =>
    tilesOf({ week: { totals: sums(profit), before: sums(before) }, dues: [], orders: [], seesCosts }, english, false);

  it("compare a loss with the size of the loss before, and with no profit", () => {
    expect(tiles(-300, -200)[1]).toMatchObject({ label: "Loss", value: 300, change: 50, isInverted: true });
    expect(tiles(-300, 200)[1]).toMatchObject({ label: "Loss", change: null });
    expect(tiles(0, 200)[1]).toMatchObject({ label: "Profit", value: 0, change: -100 });
    expect(tiles(0, 200)[3]).toMatchObject({ label: "Expenses", value: 1000, change: 25, isInverted: true });
  });

  it("make up no profit and no expenses for staff", () => {
    const [, profit, , expenses] = tiles(-300, -200, false);
    expect(profit).toEqual({ label: "Profit", value: null, to: "/analytics" });
    expect(expenses).toEqual({ label: "Expenses", value: null, to: "/expenses" });
  });
});

describe("the lists", () => {
  it("join a buyer's bills by phone, else by name, and add what he owed before", () => {
    const owed = (customer: string, amount: number, custPhone?: string) =>
      aSale({ mode: "credit", customer, amount, custPhone });
    const sales = [
      owed("Sri & Sons", 100.1, "+91 98000 00147"),
      owed("Titli", 300),
      owed("", 50),
      owed("Sri Traders", 200.2, "9800000147"),
      owed(" TITLI ", 400),
      aSale({ customer: "Paid Up" }),
    ];
    const parties = [
      aParty({ name: "Sri", phone: "9800000147", openingBalance: 500, openingPayments: [aPayment({ amount: 100 })] }),
      aParty({ name: "Old Khata", phone: "", openingBalance: 700 }),
      aParty({ name: "Settled", phone: "", openingBalance: 100, openingPayments: [aPayment({ amount: 100 })] }),
    ];
    expect(partyDues(sales, parties)).toMatchObject([
      { name: "Sri", amount: 700.3, bills: 2 },
      { name: "Titli", amount: 700, bills: 2 },
      { name: "Old Khata", amount: 700, bills: 0 },
      { name: "", amount: 50, bills: 1 },
    ]);
  });

  it("have one due for a party whose bills name it with and without its phone", () => {
    const bill = (amount: number, custPhone?: string) =>
      aSale({ customer: "Meena", mode: "credit", amount, custPhone });
    const sales = [bill(2150), bill(8400, "9800000369"), bill(70, "9800000111")];
    expect(partyDues(sales, [aParty({ name: "Meena", phone: "9800000369", openingBalance: 500 })])).toMatchObject([
      { name: "Meena", amount: 11_050, bills: 2 },
      { name: "Meena", amount: 70, bills: 1 },
    ]);
  });

  it("have a due of its own for each party, though its bills name it like others, also for one that is gone", () => {
    const bill = (amount: number, custId?: string) =>
      aSale({ customer: "Gupta", custPhone: "9800000001", mode: "credit", amount, custId });
    const parties = ["9800000001", "9800000002"].map((phone) => aParty({ id: phone, name: "Gupta", phone }));
    const sales = [bill(1000, "9800000002"), bill(200, "gone"), bill(30), bill(5, "gone")];
    expect(partyDues(sales, parties).map(({ amount }) => amount)).toEqual([1000, 205, 30]);
  });

  it("value an order by what is still to be supplied", () => {
    const orders = [
      anOrder({ date: "2026-07-10" }),
      anOrder({ status: "part", items: [{ ...anItem({ qty: 5 }), supplied: 3 }] }),
      anOrder({ status: "done" }),
      anOrder({ status: "cancelled" }),
    ];
    expect(pendingOrders(orders).map(({ value }) => value)).toEqual([2360, 1180]);
  });

  it("reorder goods at their level, but no service, nothing archived and nothing without a level", () => {
    const products = [
      aProduct({ name: "Dal", stock: 5, lowAt: 5 }),
      aProduct({ name: "Tea", stock: -1, lowAt: 0 }),
      aProduct({ stock: 6, lowAt: 5 }),
      aProduct({ stock: 0, lowAt: undefined }),
      aProduct({ stock: 0, lowAt: 5, kind: "service" }),
      aProduct({ stock: 0, lowAt: 5, status: "archived" }),
    ];
    expect(reorderList(products).map(({ name }) => name)).toEqual(["Tea", "Dal"]);
  });

  it("have the latest five sales, wherever they stand, each with a title", () => {
    const line = { name: "Dal", qty: 1, price: 10 };
    const sales = [
      aSale({ date: "2026-07-01", note: "Too old" }),
      aSale({ time: undefined }),
      aSale({ time: "09:00", productId: "gone" }),
      aSale({ time: "09:00", productId: "tea" }),
      aSale({ time: "18:00", lines: [line, line] }),
      aSale({ date: "2026-07-16", time: "23:00", note: "Yesterday" }),
      aSale({ time: "12:00", lines: [line] }),
    ];
    const titles = recentSales(sales).map((sale) => saleTitle(sale, [aProduct({ id: "tea", name: "Tea" })]));
    expect(titles).toEqual(["2 items", "Dal", "Sale", "Tea", "Manual sale"]);
  });
});

describe("what needs attention", () => {
  const monthly = (label: string, day: number, active = true): RecurringBill => ({
    id: label,
    label,
    category: "Rent",
    amount: 1800,
    freq: "monthly",
    dayOfMonth: day,
    leadDays: 3,
    active,
    paidPeriods: [],
  });
  const day: Day = {
    today: TODAY,
    billsToday: 0,
    reorder: [aProduct({ name: "Tea", stock: 0 }), aProduct({ name: "Dal", stock: 2 }), aProduct()],
    roster: { size: 3, marked: 1, absent: 1 },
    deals: [
      { status: "open", total: 5000, advance: 1000, advancePaid: true },
      { status: "done", total: 900 },
    ] as never,
    recurring: [monthly("Water", 18), monthly("Power", 17), monthly("Rent", 15), monthly("Paused", 1, false)],
  };
  const told = (changes: Partial<Day>, isHatu = true) =>
    attentionList({ ...day, ...changes }, english, isHatu).map(({ tone, title, sub }) => `${tone}: ${title} | ${sub}`);

  it("is the day's first sale, who is absent, and the two earliest bills", () => {
    expect(told({})).toEqual([
      "amber: No sale recorded today | Not one entry yet today. Add the first bill and the day fills in.",
      "red: 1 person is absent today | Out of 3 on the roster. Mark or correct it before payroll.",
      "red: Rent · ₹1,800 | Overdue since 15 Jul 2026.",
      "amber: Power · ₹1,800 | Due today.",
    ]);
    expect(told({ billsToday: 1, roster: { size: 3, marked: 3, absent: 0 }, recurring: [] })).toEqual([]);
  });

  it("is also low stock and open deals in the other editions", () => {
    const changes = { billsToday: 1, roster: { size: 3, marked: 1, absent: 0 }, recurring: [monthly("Water", 18)] };
    expect(told(changes, false)).toEqual([
      "red: 3 items running low | Tea — 0, Dal — 2",
      "amber: 2 people are not marked today | Attendance is not done for everyone yet, so today's pay count is incomplete.",
      "amber: ₹4,000 stuck in open deals | Payments still to be collected on work that is already agreed.",
      "amber: Water · ₹1,800 | Due 18 Jul 2026.",
    ]);
  });
});

it("counts a jeweller's cancelled bill among the sales, but not among the dues", () => {
  const bill = (date: string, status: "unpaid" | "cancelled" | "returned") => aJewellerySale({ date, status });
  const bills = [
    bill(TODAY, "cancelled"),
    bill(TODAY, "unpaid"),
    bill("2026-07-01", "returned"),
    bill("2026-06-30", "unpaid"),
  ];
  expect(jewelleryFigures(bills, TODAY)).toEqual({
    billsToday: 2,
    soldToday: 124_300.4,
    soldInMonth: 186_450.6,
    weightInMonth: 28.5,
    due: 124_300.4,
  });
});

it("shows a salesman the dues of his own parties only", () => {
  const parties = [
    aParty({ name: "Titli", phone: "", salesmanId: "devu", openingBalance: 50 }),
    aParty({ name: "Jhilmil", phone: "", openingBalance: 70 }),
    // Another party has the bills that name him alone.
    aParty({ name: "Jhilmil", phone: "9800000148", salesmanId: "devu" }),
  ];
  const bill = (customer: string) => aSale({ customer, custPhone: "", mode: "credit", amount: 100 });
  const sales = ["Titli", "Jhilmil", "Stranger"].map(bill);
  expect(duesWithin(sales, parties, "devu")).toMatchObject([{ name: "Titli", amount: 150, bills: 1 }]);
});

it("follows long books through a new bill, and a payment, a new date and a deletion among the old ones", () => {
  const bill = aSale({ customer: "Titli", mode: "credit", date: "2026-01-05", amount: 10, tax: 0 });
  const shown = (sales: (typeof bill)[]) => [
    partyDues(sales, [])[0].amount,
    weekOf(booksOf({ sales }), TODAY).totals.revenue,
    recentSales(sales)[0].id,
  ];
  let sales = Array.from({ length: 1500 }, (_, place) => ({ ...bill, id: `s${place}` }));
  expect(shown(sales)).toEqual([15_000, 0, "s0"]);
  sales = [{ ...bill, id: "new", date: "2026-07-16" }, ...sales];
  expect(shown(sales)).toEqual([15_010, 10, "new"]);
  sales = sales.with(700, { ...sales[700], payments: [aPayment({ amount: 4 })] });
  sales = sales.with(1200, { ...bill, id: "moved", date: TODAY });
  expect(shown(sales)).toEqual([15_006, 20, "moved"]);
  expect(shown(sales.toSpliced(1200, 1))).toEqual([14_996, 10, "new"]);
});
