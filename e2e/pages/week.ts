import type { Page } from "@playwright/test";
import { EMPTY_STATE } from "../../src/store/records/document";
import { anItem, anOrder, aParty, aProduct } from "../../src/test/builders";
import { openFilledShop } from "./shop";

const GOODS = [
  ["Hariyali Toor Dal 30 kg", 3600, 3200, 66, 25],
  ["Suraj Sona Rice 25 kg", 1400, 1200, 184, 40],
  ["Pahadi Tea Dust 1 kg", 400, 320, 112, 30],
  ["Chandni Sugar 50 kg", 2200, 2050, 20, 10],
] as const;
const [DAL, RICE, TEA, SUGAR] = GOODS.map(([name, price, cost, stock, lowAt], place) =>
  aProduct({ id: `p${place}`, name, price, cost, stock, lowAt, gstRate: 5 }),
);

const NAMES = ["Gulmohar Super Bazaar", "Jhilmil Kirana", "Titli Traders", "Motichoor Sweets", "Rangoli General Store"];
const PARTIES = NAMES.map((name, place) => aParty({ name, phone: `980000010${place}` }));
const [GULMOHAR, JHILMIL, TITLI, MOTICHOOR, RANGOLI] = PARTIES;

const lineOf = ({ id, name, price }: typeof DAL, qty: number) =>
  anItem({ productId: id, name, rate: price, qty, gstRate: 5 });

/** Without their 5% of GST: ₹2,12,000 in the week before, ₹2,47,400 from the 11th on. */
const BILLS = (
  [
    ["08", TITLI, DAL, 20, "cash"],
    ["09", JHILMIL, RICE, 100, "upi"],
    ["11", GULMOHAR, DAL, 10, "credit"],
    ["12", TITLI, TEA, 40, "cash"],
    ["13", JHILMIL, RICE, 30, "credit"],
    ["14", MOTICHOOR, SUGAR, 20, "credit"],
    ["15", TITLI, TEA, 60, "upi"],
    ["16", GULMOHAR, DAL, 14, "credit"],
    ["17", RANGOLI, RICE, 15, "upi"],
    ["17", TITLI, RICE, 10, "cash"],
  ] as const
).map(([day, { name, phone }, goods, qty, mode]) => ({
  mode,
  invoice: { date: `2026-07-${day}`, billTo: name, billPhone: phone, items: [lineOf(goods, qty)] },
}));

const ORDERS = [
  anOrder({ no: "SO-0088", date: "2026-07-16", customer: GULMOHAR.name, items: [lineOf(SUGAR, 20)] }),
  anOrder({
    no: "SO-0087",
    date: "2026-07-16",
    customer: JHILMIL.name,
    status: "part",
    items: [{ ...lineOf(RICE, 50), supplied: 30 }],
  }),
  anOrder({ no: "SO-0085", date: "2026-07-15", customer: TITLI.name, items: [lineOf(DAL, 10)] }),
  anOrder({ no: "SO-0084", date: "2026-07-14", customer: MOTICHOOR.name, items: [lineOf(TEA, 25)] }),
];

const TEAM = ["Bablu", "Chitra", "Devu", "Farida", "Gopal", "Hema"];
const MONTHLY = { freq: "monthly", category: "Rent", active: true } as const;

/**
 * Friday 17 July 2026, in the morning, after ten bills. Two bags of rice came back, ₹1,200 went on transport, Rangoli
 * owes ₹12,500 of old, Bablu is absent, and the rent and the electricity wait to be paid.
 */
export async function aWeekOfTrading(page: Page) {
  await page.clock.setFixedTime(new Date("2026-07-17T10:30+05:30"));
  const store = await openFilledShop(page, {
    ...EMPTY_STATE,
    business: { ...EMPTY_STATE.business, name: "Navrangi Traders", owner: "Asha Navrangi", type: "Wholesale" },
    products: [DAL, RICE, TEA, SUGAR],
    contacts: PARTIES.map((party) => (party === RANGOLI ? { ...party, openingBalance: 12_500 } : party)),
    salesOrders: ORDERS,
    expenses: [{ id: "exp_1", date: "2026-07-14", category: "Transport", amount: 1200 }],
    staff: TEAM.map((name) => ({ id: name, name, status: "active" })),
    attendance: [{ id: "att_1", staffId: "Bablu", date: "2026-07-17", status: "absent" }],
    recurring: [
      { ...MONTHLY, id: "rent", label: "Godown rent", amount: 18_000, dayOfMonth: 15 },
      { ...MONTHLY, id: "power", label: "Electricity", amount: 6240, dayOfMonth: 17 },
    ],
  });
  await store.evaluate((biz, bills) => {
    for (const { invoice, mode } of bills) biz.getState().addInvoice({ ...invoice, taxType: "cgst-sgst" }, { mode });
    const { id, items } = biz.getState().invoices.find(({ date }) => date === "2026-07-13")!;
    biz
      .getState()
      .addCreditNote({ date: "2026-07-15", invoiceId: id, items: [{ ...items[0], qty: 2 }], restock: true });
  }, BILLS);
  return store;
}
