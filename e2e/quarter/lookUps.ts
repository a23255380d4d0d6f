import type { Page } from "@playwright/test";
import { expect } from "../pages/app";
import { type Bot, type LookUp, lookUp } from "../pages/assistant";
import * as hand from "./figures";

const { CN1, INV2, QUARTER, SPENT, STOCK, VAN, WAGE } = hand;
const DAYS = { from: "2025-04-01", to: "2025-06-30" };
// The assistant is told whole rupees, except of one invoice.
const whole = Math.round;

const ANSWERS: [LookUp, object][] = [
  [
    ["sales_between", DAYS],
    {
      sales: whole(QUARTER.revenue),
      gst: whole(QUARTER.gst),
      cost: whole(QUARTER.cost),
      expense: whole(QUARTER.expense),
      profit: whole(hand.TRADING_PROFIT),
      bills: 5,
      // Only what was paid on bills: Surat's two payments, and what Rangoli's left over after the old debt.
      collectedAgainstUdhar: 20_000 + 30_000 + (15_000 - 12_500),
    },
  ],
  [
    ["expenses_between", DAYS],
    {
      total: whole(QUARTER.expense),
      byCategory: { Rent: SPENT.rent, Salaries: WAGE.earned, Transport: whole(SPENT.fuel) },
      stockBought_notAnExpense: SPENT.looseGoods,
    },
  ],
  [["party_ledger", { name: "Rangoli" }], { udharDue: whole(hand.RANGOLI.due) }],
  [["party_ledger", { name: "Surat" }], { udharDue: whole(hand.SURAT.due) }],
  [["party_ledger", { name: "Meena" }], { udharDue: whole(hand.MEENA.due) }],
  [["supplier_ledger", { name: "Kesar" }], { weOwe: whole(hand.OWED_TO_KESAR) }],
  [["product", { name: "Rice" }], { stock: STOCK.rice, cost: 1850 }],
  [["product", { name: "Powder" }], { stock: STOCK.powder, cost: 82.45 }],
  [
    ["invoice", { number: "2" }],
    { taxable: INV2.taxable, gst: INV2.gst, total: INV2.total, returned: CN1.total, balanceDue: whole(hand.SURAT.due) },
  ],
  [
    ["gst_status"],
    {
      // Of the mill's goods, two bags went back in May.
      lastMonth: { gstOnSales: whole(hand.MAY.gst), itcFromPurchases: -hand.DN1.igst },
      thisMonthSoFar: { gstOnSales: whole(hand.JUNE.gst), itcFromPurchases: 0 },
    },
  ],
  [["collection_plan"], { totalDue: 16_556 + 17_745 + 10_550, parties: 3 }],
  [
    ["unusual_activity", { days: "60" }],
    {
      bouncedCheques: [{ party: "Rangoli General Store", amount: 25_000, on: "2025-05-19" }],
      sales: { last7Days: whole(hand.LAST_WEEK.revenue), previous7Days: whole(hand.UDHAR_SALE.taxable) },
    },
  ],
  [["staff_attendance", { month: "2025-05" }], { staff: [{ present: 2, half: 1, daysMarked: 3 }] }],
  [
    ["assets"],
    { assets: [{ valueToday: whole(VAN.price - QUARTER.wear), depreciationSoFarThisYear: whole(QUARTER.wear) }] },
  ],
];

const trade = ({ revenue, cost, expense, gst }: typeof QUARTER) => ({
  sales: whole(revenue),
  profit: whole(hand.sum(revenue, -cost, -expense)),
  gst: whole(gst),
});

/** What the device sends along with a question. */
const SUMMARY = {
  pnl: { thisMonth: trade(hand.JUNE), lastMonth: trade(hand.MAY), thisFinancialYear: trade(QUARTER) },
  udharToCollect: { total: 16_556 + 17_745 + 10_550 },
  weOweSuppliers: { total: whole(hand.TO_PAY) },
  stock: { valueAtCost: whole(STOCK.rice * 1850 + STOCK.powder * 82.45) },
  cheques: { receivedNotCleared: { count: 1, amount: 30_000 }, givenNotCleared: { count: 0 }, bouncedLast90Days: 1 },
};

/** What the device tells the assistant when it asks. */
export async function expectLookUps(page: Page, bot: Bot) {
  const found = await lookUp(
    page,
    bot,
    ANSWERS.map(([asked]) => asked),
  );
  expect(found).toMatchObject(ANSWERS.map(([, answer]) => answer));
  const { data } = JSON.parse(bot.received.at(-1)!) as { data: string };
  expect(JSON.parse(data)).toMatchObject(SUMMARY);
}
