import { describe, expect, it } from "vitest";
import { t } from "@/language/dictionary";
import type { Asset } from "@/store/records/money";
import { aCreditNote, anEntry, anInvoice, anItem, aParty, aPayment, aProduct, aSale } from "@/test/builders";
import { aPurchase, booksOf, byCheque, lineOf, NOW, onCredit, registered } from "@/test/smallBooks";
import { briefLine } from "./briefLine";
import { collectionPlan } from "./collectionPlan";
import { dailyBrief } from "./dailyBrief";
import { gstDue } from "./gstDue";
import { gstStatus } from "./gstStatus";
import { reorderPlan } from "./reorderPlan";
import { unusualActivity } from "./unusualActivity";

const paid = (date: string, amount: number) => ({ payments: [aPayment({ date, amount })] });

describe("whom to call", () => {
  it("weighs what is owed by how late it is and how slowly the party pays", () => {
    const contacts = [
      aParty({ name: "Prompt", creditDays: 5, creditLimit: 1200 }),
      aParty({ name: "Slow", creditDays: 5, remindedAt: "2026-07-17" }),
      aParty({ name: "Late", openingBalance: 600, createdDate: "2026-06-17" }),
      aParty({ name: "Clear" }),
    ];
    const sales = [
      onCredit("Prompt", "2026-07-15", 1200.4),
      onCredit("Prompt", "2026-06-01", 50, paid("2026-06-01", 50)),
      onCredit("Slow", "2026-07-17", 1000),
      onCredit("Slow", "2026-06-01", 50, paid("2026-06-11", 50)),
      onCredit("Slow", "2026-06-01", 50, paid("2026-06-12", 50)),
    ];
    // Scores: 600 × 2 × 1.2 = 1440, 1000 × 1.25 = 1250, and 1200.4.
    expect(JSON.stringify(collectionPlan(booksOf({ contacts, sales }), NOW))).toBe(
      JSON.stringify({
        totalDue: 2800,
        totalOverdue: 600,
        parties: 3,
        callFirst: [
          { rank: 1, party: "Late", due: 600, overdue: 600, daysLate: 30 },
          {
            rank: 2,
            party: "Slow",
            due: 1000,
            overdue: 0,
            daysLate: 0,
            dueThisWeek: 1000,
            usuallyPaysInDays: 11,
            lastPaid: "2026-06-12",
            lastReminder: "2026-07-17",
            remindedToday: true,
          },
          {
            rank: 3,
            party: "Prompt",
            due: 1200,
            overdue: 0,
            daysLate: 0,
            dueThisWeek: 1200,
            usuallyPaysInDays: 0,
            lastPaid: "2026-06-01",
            overCreditLimit: true,
          },
        ],
      }),
    );
  });

  it("counts all and lists twelve, equal ones in the order of the khata", () => {
    const contacts = "ABCDEFGHIJKLM".split("").map((name) => aParty({ name, openingBalance: 10 }));
    const { totalDue, callFirst } = collectionPlan(booksOf({ contacts }), NOW);
    expect([totalDue, callFirst.map((row) => row.party).join("")]).toEqual([130, "ABCDEFGHIJKL"]);

    const slow = aParty({ name: "Z", openingBalance: 9 });
    const sales = [onCredit("Z", "2026-06-01", 50, paid("2026-06-17", 50))];
    expect(collectionPlan(booksOf({ contacts: [...contacts, slow], sales }), NOW).callFirst[0].party).toBe("Z");
  });
});

describe("what to order", () => {
  const soap = aProduct({ name: "Soap", stock: 20, cost: 9, unit: "pcs", pack: { unit: "box", size: 12 } });
  const salt = aProduct({ name: "Salt", stock: -3, lowAt: 5, cost: 8 });
  const state = booksOf({
    products: [soap, salt, aProduct({ name: "Idle" }), aProduct({ name: "Old", lowAt: 5, status: "archived" })],
    sales: [
      aSale({ date: "2026-06-18", lines: [lineOf(soap, 50)] }),
      aSale({ productId: soap.id, qty: 10 }),
      aSale({ date: "2026-06-17", lines: [lineOf(soap, 999)] }),
    ],
    suppliers: [{ id: "s1", name: "Shah Agency" }],
    purchaseBills: [
      aPurchase({ date: "2026-06-01", items: [anItem({ productId: soap.id, rate: 7 })] }),
      aPurchase({ supplierId: "s1", items: [anItem({ productId: soap.id, rate: 100, packSize: 12 })] }),
      aPurchase({ items: [anItem({ productId: soap.id, rate: 5 })] }),
    ],
  });

  it("orders whole packs for thirty days, priced by the piece", () => {
    expect(reorderPlan(state, NOW)).toEqual({
      withinDays: 14,
      count: 2,
      items: [
        { item: "Salt", stock: 0, soldPerDay: 0, lowStockAt: 5, suggestOrder: 10, lastRate: 8, estCost: 80 },
        {
          item: "Soap",
          stock: 20,
          unit: "pcs",
          soldPerDay: 2,
          daysLeft: 10,
          suggestOrder: 48,
          packOf: "box of 12",
          supplier: "Shah Agency",
          lastRate: 8.33,
          estCost: 400,
        },
      ],
      bySupplier: { "Supplier not known": { items: 1, estCost: 80 }, "Shah Agency": { items: 1, estCost: 400 } },
    });
    expect(reorderPlan(state, NOW, 10).count).toBe(1);
  });

  it("keeps the parts of a paisa that a gram costs", () => {
    const dal = aProduct({ unit: "g", lowAt: 1500, recounts: [{ unit: "kg", by: 1000, stock: 0 }] });
    const bill = aPurchase({ items: [anItem({ productId: dal.id, rate: 45.5 })] });
    const plan = reorderPlan(booksOf({ products: [dal], purchaseBills: [bill] }), NOW);
    expect(plan.items).toMatchObject([{ suggestOrder: 3000, lastRate: 0.0455, estCost: 137 }]);
  });

  it("orders no piece too many where a thirtieth has no exact figure", () => {
    const tea = aProduct({ stock: 0 });
    const plan = reorderPlan(booksOf({ products: [tea], sales: [aSale({ lines: [lineOf(tea, 31)] })] }), NOW);
    expect(plan.items[0].suggestOrder).toBe(31);
  });
});

describe("the day's list", () => {
  const linesOf = (records: Parameters<typeof booksOf>[0], now = NOW) =>
    dailyBrief(booksOf(records), now).map((item) => briefLine((key) => t("en", key), item));

  it("is empty for a new business", () => expect(linesOf({})).toEqual([]));

  it("has each kind of point, in order", () => {
    const bike: Asset = {
      id: "a",
      name: "Bike",
      category: "vehicle",
      cost: 1,
      boughtOn: "2025-01-01",
      status: "active",
    };
    const spread = (amount: number) =>
      onCredit("Ram", "2026-05-01", amount, { payments: [byCheque(amount, {}, "g1")] });
    const lines = linesOf({
      business: registered,
      contacts: [
        aParty({ name: "Late", openingBalance: 900, openingPayments: [byCheque(400, { date: "2026-07-17" })] }),
        aParty({ name: "Soon", creditDays: 30 }),
        aParty({ name: "Not yet", creditDays: 30 }),
      ],
      sales: [
        onCredit("Soon", "2026-06-20", 200),
        onCredit("Soon", "2026-07-15", 100),
        onCredit("Not yet", "2026-07-15", 9000),
        ...[100, 200, 300].map(spread),
        onCredit("Ram", "2026-05-01", 70, { payments: [byCheque(70, { date: "2026-07-18" })] }),
        aSale({ date: "2026-07-16", amount: 1150 }),
        aSale({ date: "2026-07-09", amount: 1000 }),
      ],
      products: [aProduct({ name: "Salt", lowAt: 5 })],
      auditLogs: [
        anEntry({ action: "sale.delete", timestamp: "2026-07-15T18:30:00.000Z" }),
        anEntry({ action: "sale.delete", timestamp: "2026-07-16T18:30:00.000Z" }),
        anEntry({ action: "leave.cancel", timestamp: "2026-07-16T08:00:00.000Z" }),
      ],
      assets: [{ ...bike, due: { insurance: "2026-07-22", puc: "2026-06-07", service: "2026-07-25" } }],
    });
    expect(lines).toEqual([
      "Collect ₹800 · Late, Soon",
      "1 items running low · Salt",
      "2 cheques to deposit · ₹1,000",
      "Yesterday's sales ₹1,150, 15% more than the same day last week",
      "1 bills or sales were deleted yesterday",
      "GSTR-3B due in 3 days (20 Jul 2026)",
      "Bike: PUC renewal overdue by 40 days",
      "Bike: Insurance renewal in 5 days (22 Jul 2026)",
    ]);
  });

  it.each([
    [854, ["Yesterday's sales ₹854, 15% less than the same day last week"]],
    [855, []],
    [0, []],
  ])("compares ₹%i with the ₹1,000 of a week before", (amount, lines) => {
    const sales = [aSale({ date: "2026-07-16", amount }), aSale({ date: "2026-07-09", amount: 1000 })];
    expect(linesOf({ sales })).toEqual(lines);
  });

  it("names a return from three days before it is due", () => {
    const on = (day: number) => linesOf({ business: registered }, new Date(2026, 6, day));
    const days = Array.from({ length: 31 }, (_, place) => place + 1);
    expect(days.filter((day) => on(day).length > 0)).toEqual([8, 9, 10, 11, 17, 18, 19, 20]);
    expect(on(11)).toEqual(["GSTR-1 is due today"]);
    const composition = { ...registered, gstStatus: "composition" } as const;
    expect(linesOf({ business: composition }, new Date(2026, 6, 11))).toEqual([]);
  });
});

describe("GST", () => {
  it("moves a due date on when its day has passed, also into the next year", () => {
    expect(gstDue(new Date(2026, 11, 12))).toEqual([
      { ret: "GSTR-1", period: "2026-12", due: "2027-01-11", daysLeft: 30 },
      { ret: "GSTR-3B", period: "2026-11", due: "2026-12-20", daysLeft: 8 },
    ]);
  });

  it("is not tracked without a GSTIN", () => {
    expect(Object.keys(gstStatus(booksOf({}), NOW))).toEqual(["gstRegistered", "note"]);
    const composition = booksOf({ business: { ...registered, gstStatus: "composition" } });
    expect(gstStatus(composition, NOW).note).toContain("file neither GSTR-1 nor GSTR-3B");
  });

  it("sets the tax on sales, less returns, against that on purchases", () => {
    const atCounter = (date: string) =>
      aSale({ date, amount: 118, lines: [{ name: "Soap", qty: 1, price: 118, gst: 18 }] });
    const state = booksOf({
      business: registered,
      invoices: [anInvoice({ date: "2026-06-30", billGstin: "27 wrong/1", items: [anItem({ hsn: "0713" })] })],
      creditNotes: [aCreditNote({ date: "2026-06-30", items: [anItem({ rate: 500 })] })],
      sales: [atCounter("2026-06-02"), atCounter("2026-07-02")],
      suppliers: [
        { id: "s1", name: "Shah", gstin: registered.gstin },
        { id: "s2", name: "Mandi" },
      ],
      purchaseBills: [
        aPurchase({ supplierId: "s1", items: [anItem({ rate: 100 }), anItem({ free: true })] }),
        ...["s2", "gone", "s2"].map((supplierId) => aPurchase({ supplierId, date: "2026-06-01" })),
      ],
      debitNotes: [{ id: "d", no: "DN-0001", date: "2026-07-02", total: 59, refund: 0, items: [anItem({ rate: 50 })] }],
    });
    const status = gstStatus(state, NOW);
    expect(status).toMatchObject({
      lastMonth: { period: "2026-06", gstOnSales: 108, itcFromPurchases: 0 },
      thisMonthSoFar: { period: "2026-07", gstOnSales: 18, itcFromPurchases: 9 },
      suppliersWithoutGstin: ["Mandi", "?"],
    });
    expect(status.gstr1WarningsLastMonth).toContain("INV-0001: buyer GSTIN [GSTIN] is not valid.");
  });
});

it("lists what deserves a second look", () => {
  const at = (time: string, more = {}) => anEntry({ timestamp: new Date(time).toISOString(), summary: "x", ...more });
  const bounced = (amount: number) => byCheque(amount, { status: "bounced", on: "2026-07-12" }, "g1");
  const state = booksOf({
    auditLogs: [
      at("2026-07-11T05:59"),
      at("2026-07-11T06:00", { action: "sale.payment_remove" }),
      at("2026-07-12T22:00", { outcome: "denied", actorName: "" }),
      at("2026-07-10T23:59", { action: "sale.delete" }),
    ],
    invoices: [150, 149].map((discount) => anInvoice({ items: [anItem({ discount })] })),
    contacts: [aParty({ openingPayments: [bounced(50)] })],
    sales: [
      aSale({ date: "2026-07-11", amount: 300, payments: [bounced(100)] }),
      aSale({ date: "2026-07-10", amount: 400, payments: [bounced(250)] }),
    ],
  });
  const row = (time: string, by = "Asha") => ({ at: time, by, what: "x" });
  expect(unusualActivity(state, NOW)).toEqual({
    lastDays: 7,
    from: "2026-07-11",
    deletes: [row("2026-07-11 06:00")],
    failedActions: [row("2026-07-12 22:00", "")],
    lateNightActivity: [row("2026-07-12 22:00", ""), row("2026-07-11 05:59")],
    invoicesWithDiscountOver15Pct: [
      { no: "INV-0001", date: "2026-07-17", party: "Sri Traders", discountPct: 15, discount: 150 },
    ],
    bouncedCheques: [{ party: "Sri Traders", amount: 400, on: "2026-07-12" }],
    sales: { last7Days: 300, previous7Days: 400, changePct: -25 },
    actionsByPerson: { Asha: 2, "?": 1 },
  });
});
