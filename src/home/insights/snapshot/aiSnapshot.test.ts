import { expect, it } from "vitest";
import type { Staff } from "@/store/records/staff";
import { aCreditNote, anEntry, anItem, anOrder, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { aPurchase, booksOf, byCheque, lineOf, NOW, onCredit, registered } from "@/test/smallBooks";
import { aiSnapshot } from "./aiSnapshot";

const madeOn = (day: string) => `biz_${new Date(`${day}T09:00`).getTime().toString(36)}abc123`;

it("shows no days from before the business began to use the app", () => {
  const snapshot = aiSnapshot({ ...booksOf({}), activeBizId: madeOn("2026-07-17") }, NOW);
  expect(snapshot).toMatchObject({
    asOf: "2026-07-17 10:05",
    business: { accountCreated: "2026-07-17", daysUsingApp: 1 },
    pnl: { lastMonth: "app not in use yet" },
    dailyLast14: [{ day: "2026-07-17" }],
    monthlyLast6: [{ month: "2026-07" }],
  });
  for (const activeBizId of [madeOn("2019-12-01"), madeOn("2026-07-19"), "default"])
    expect(aiSnapshot({ ...booksOf({}), activeBizId }, NOW).business.accountCreated).toBeUndefined();
});

it("sums up a small shop", () => {
  const batches = [
    // One of these has expired and was sold all the same.
    { no: "B1", exp: "2026-06", qty: 3 },
    { no: "B2", exp: "2026-10", qty: 2 },
  ];
  const sugar = aProduct({ name: "Sugar", price: 50, cost: 45, stock: 4, lowAt: 4, batchTrack: true, batches });
  // Sold by the bag of two packets, and since then by the packet.
  const bag = { ...lineOf(sugar, 1), price: 100, cost: 90 };
  const tea = aProduct({ name: "Tea", stock: -1, cost: 70 });
  const cheque = (amount: number) => byCheque(amount, { date: "2026-08-20" }, "g1");
  const state = booksOf({
    business: registered,
    products: [{ ...sugar, recounts: [{ by: 2, stock: 0 }] }, tea, aProduct({ name: "Idle", stock: 3, cost: 10 })],
    contacts: [
      aParty({ creditLimit: 100 }),
      aParty({
        name: "Old",
        phone: "",
        openingBalance: 90,
        openingPayments: [aPayment({ date: "2026-05-01", amount: 20 })],
      }),
    ],
    sales: [
      onCredit("Sri Traders", "2026-07-17", 100, { cost: 90, lines: [bag], payments: [cheque(10)] }),
      aSale({
        customer: "",
        date: "2026-07-16",
        amount: 50,
        cost: 45,
        lines: [{ ...lineOf(sugar, 1), name: " sugar ", formerUnits: 1 }],
      }),
      onCredit("sri traders ", "2026-06-18", 300, { cost: 210, productId: tea.id, qty: 3, payments: [cheque(30)] }),
      onCredit("Stranger", "2026-03-31", 11),
    ],
    suppliers: [{ id: "s1", name: "Shah" }],
    purchaseBills: [aPurchase({ supplierId: "s1", total: 500, paidNow: 100 })],
    expenses: [
      { id: "e1", date: "2026-07-03", category: "", amount: 4 },
      { id: "e2", date: "2026-07-03", category: "Stock", amount: 900 },
    ],
    salesOrders: [anOrder({ status: "part" }), anOrder({ status: "done" })],
    staff: [{ id: "st1", status: "active" } as Staff],
    attendance: ["st1", "left"].map((staffId) => ({ id: staffId, staffId, date: "2026-07-17", status: "present" })),
    auditLogs: [anEntry()],
  });
  const { pnl, dailyLast14, monthlyLast6, ...rest } = aiSnapshot(state, NOW);

  expect(Object.values(pnl).map((period) => Object.values(period))).toEqual([
    [100, 10, 90, 0, 0, 1],
    [50, 5, 45, 0, 0, 1],
    [150, 15, 135, 0, 0, 2],
    [150, 11, 135, 4, 0, 2],
    [300, 90, 210, 0, 0, 1],
    [450, 101, 345, 4, 0, 3],
  ]);
  expect([dailyLast14.length, dailyLast14[12]]).toEqual([14, { day: "2026-07-16", sales: 50, profit: 5, bills: 1 }]);
  expect(monthlyLast6.map(({ sales }) => sales)).toEqual([11, 0, 0, 300, 150]);
  const teaRow = { name: "Tea", qty: 3, sales: 300, profit: 90 };
  const sugarRow = { name: "Sugar", qty: 3, sales: 150, profit: 15 };
  expect(rest).toEqual({
    asOf: "2026-07-17 10:05",
    currency: "INR",
    business: {
      name: "Navrangi Traders",
      gstRegistered: true,
      firstRecord: "2026-03-31",
      daysUsingApp: 109,
      activityLogEntries: 1,
      activityLogFrom: "2026-07-17",
    },
    thisMonthByPayMode: { credit: 100, cash: 50 },
    productsLast30Days: {
      topBySales: [teaRow, sugarRow],
      topByProfit: [teaRow, sugarRow],
      lowestMargin: [sugarRow, teaRow],
    },
    customersLast30Days: [
      { name: "Sri Traders", sales: 400, profit: 100, bills: 2 },
      { name: "Walk-in", sales: 50, profit: 5, bills: 1 },
    ],
    udharToCollect: {
      total: 430,
      parties: 2,
      ageingDays: { "0-30": 430, "31-60": 0, "61-90": 0, "90+": 11 },
      top: [
        { name: "Sri Traders", due: 360, oldestBillDays: 29, creditLimit: 100, lastPaid: "2026-07-17" },
        { name: "Old", due: 70, oldestBillDays: 0, lastPaid: "2026-05-01" },
      ],
      overCreditLimit: ["Sri Traders"],
    },
    weOweSuppliers: { total: 400, top: [{ name: "Shah", due: 400 }] },
    purchasesThisMonth: { bills: 1, total: 500 },
    stock: {
      items: 3,
      valueAtCost: 210,
      outOfStock: ["Tea"],
      outOfStockCount: 1,
      low: [{ name: "Sugar", stock: 4, lowAt: 4 }],
      notSoldIn60DaysButInStock: [{ name: "Idle", stock: 3, valueAtCost: 30 }],
      expiringIn60Days: [{ name: "Sugar", batch: "B1", exp: "2026-06", qty: 2 }],
    },
    pendingOrders: { count: 1, oldest: [{ no: "SO-0001", party: "Sri Traders", date: "2026-07-17", status: "part" }] },
    cheques: {
      receivedNotCleared: { count: 1, amount: 40 },
      givenNotCleared: { count: 0, amount: 0 },
      bouncedLast90Days: 0,
    },
    expensesThisMonthByCategory: { Other: 4 },
    stockBoughtViaExpensesThisMonth_notAnExpense: 900,
    staff: { active: 1, today: { present: 2, half: 0, absent: 0, leave: 0, notMarked: 0 } },
    recentActivity: [{ at: "2026-07-17 10:00", by: "Asha", what: "Recorded a sale" }],
  });
});

it("takes off the return of an old sale, but not that of a deleted one", () => {
  const old = aSale({ date: "2025-01-01" });
  const returnOf = (saleId: string) =>
    aCreditNote({ saleId, date: "2026-07-17", total: 100, items: [anItem({ rate: 100, gstRate: 0 })] });
  const { pnl } = aiSnapshot(booksOf({ sales: [old], creditNotes: [returnOf(old.id), returnOf("gone")] }), NOW);
  expect([pnl.today.sales, pnl.thisMonth.sales]).toEqual([-100, -100]);
});
