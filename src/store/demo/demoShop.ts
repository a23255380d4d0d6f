import { lastNDays } from "@/base/dates";
import { uid } from "@/base/ids";
import { byText } from "@/base/lists";
import { partyFinder } from "../parties/matching";
import { newPartiesFrom } from "../parties/merge";
import type { Business } from "../records/business";
import { type BusinessDocument, EMPTY_STATE } from "../records/document";
import type { Expense, RecurringBill } from "../records/money";
import type { Sale } from "../records/sales";
import { FIRST_RECEIPT_TITLE } from "../records/settings";
import type { Attendance, Staff } from "../records/staff";
import type { Product } from "../records/stock";
import type { Deal } from "../records/workspace";
import { withoutLogin } from "./demoStaff";

// No Indian mobile number begins with 5 and nobody can own ".example", so nothing sent or paid in play arrives.
const PROFILE: Business = {
  name: "Tulsi General Store",
  owner: "Mahesh Tandon",
  type: "Kirana & Retail",
  sells: "products",
  mode: "offline",
  dialCode: "+91",
  phone: "5550100200",
  email: "shop@tulsistore.example",
  address: "14 Sabzi Mandi Road, Kanpur, Uttar Pradesh 208001",
  gstin: "09ZZZPZ0000Z1Z8",
  upiId: "tulsistore@upi.example",
  upiName: "Tulsi General Store",
  qrImage: "",
  currency: "INR",
};

const PRODUCTS = (
  [
    ["GR-001", "Wheat Atta 10 kg", 485, 430, 42, 10, "1101", 5],
    ["GR-002", "Sunflower Oil 5 L", 720, 655, 8, 10, "1512", 5],
    ["GR-003", "Sugar 5 kg", 240, 205, 60, 15, "1701", 5],
    ["GR-004", "Assam Tea 1 kg", 560, 498, 5, 8, "0902", 5],
    ["HM-001", "Detergent Powder 4 kg", 520, 462, 25, 6, "3402", 18],
  ] as const
).map(([sku, name, price, cost, stock, lowAt, hsn, gstRate], at) => {
  return { id: `dprd_${at}`, kind: "product", sku, name, price, cost, stock, lowAt, hsn, gstRate } satisfies Product;
});

const STAFF = [
  { name: "Ritu Saini", post: "Cashier", salaryType: "monthly", salary: 15_000, joined: 0 },
  { name: "Imtiaz Ali", post: "Sales Assistant", salaryType: "monthly", salary: 12_000, joined: 0 },
  { name: "Sonu Pal", post: "Delivery", salaryType: "daily", salary: 500, joined: 5 },
] as const;

const PARTIES = ["Lakshmi Tiffin Service", "Chauraha Tea Stall", "Green Park Hostel"];

const COSTS = [
  ["Stock", 8500],
  ["Transport", 600],
  ["Utilities", 1200],
  ["Rent", 5000],
] as const;

const staffFrom = (days: string[]): Staff[] =>
  STAFF.map(({ joined, ...member }, at) => ({
    ...member,
    ...withoutLogin(at),
    id: `dstf_${at}`,
    phone: `555010020${at + 1}`,
    joiningDate: days[joined],
    status: "active",
  }));

const attendanceOn = (date: string, day: number, staff: Staff[]): Attendance[] =>
  staff.map(({ id }, at) => ({
    id: uid("att"),
    staffId: id,
    date,
    status: (day + at) % 17 === 5 ? "absent" : (day + at) % 23 === 7 ? "half" : "present",
  }));

const demoSales = (date: string, day: number): Sale[] =>
  Array.from({ length: 3 + ((7 * day) % 4) }, (_, at) => {
    const turn = day + at;
    const { id, price, cost } = PRODUCTS[turn % 5];
    const qty = 1 + ((day + 3 * at) % 3);
    const isCredit = turn % 9 === 0;
    return {
      id: uid("sale"),
      date,
      time: `${10 + (turn % 9)}:${at % 2 ? "05" : "30"}`,
      customer: isCredit ? PARTIES[turn % 3] : "Walk-in",
      productId: id,
      qty,
      amount: price * qty,
      cost: cost * qty,
      mode: isCredit ? "credit" : turn % 2 ? "cash" : "upi",
    };
  });

const expensesOf = (days: string[]): Expense[] =>
  days
    .filter((_, day) => day % 3 === 0)
    .map((date, at) => ({ id: uid("exp"), date, category: COSTS[at % 4][0], amount: COSTS[at % 4][1] }));

const recurringFrom = (createdDate: string): RecurringBill[] =>
  (
    [
      { label: "Shop Rent", amount: 5000, category: "Rent", freq: "monthly", dayOfMonth: 5, leadDays: 3 },
      { label: "Weekly Stock", amount: 8500, category: "Stock", freq: "weekly", weekday: 1, leadDays: 1 },
    ] as const
  ).map((bill) => ({ ...bill, id: uid("rec"), active: true, paidPeriods: [], createdDate }));

const demoDeal = (days: string[]): Deal => ({
  id: uid("deal"),
  title: "Website Designing",
  client: "Kesar Sweets",
  phone: "5550100205",
  total: 30_000,
  advance: 10_000,
  advancePaid: true,
  advanceDate: days[10],
  note: "50% advance, rest on delivery",
  status: "open",
  createdDate: days[10],
  milestones: [
    {
      id: uid("ms"),
      label: "Design ready",
      amount: 10_000,
      dueDate: days[20],
      paid: true,
      paidDate: days[20],
      paidMode: "UPI",
    },
    { id: uid("ms"), label: "Final delivery", amount: 10_000, dueDate: days[29], paid: false },
  ],
});

/** A general store with the last 30 days of its trade: a whole business. */
export function demoShop(): BusinessDocument {
  const days = lastNDays(30);
  const today = days[29];
  const staff = staffFrom(days);
  const sales = days.flatMap(demoSales);
  const visit = { client: "Green Park Hostel", phone: "5550100204", serviceName: "Monthly stock supply", amount: 5000 };
  const contacts = newPartiesFrom([], sales).map((party) => ({ ...party, id: uid("con") }));
  const partyOf = partyFinder(contacts);
  return {
    ...EMPTY_STATE,
    business: PROFILE,
    staff,
    attendance: days.flatMap((date, day) => attendanceOn(date, day, staff)),
    products: PRODUCTS,
    // Newest first, as the shop itself would have entered them.
    sales: sales
      .map((sale) => ({ ...sale, custId: partyOf(sale)?.id }))
      .toSorted((a, b) => byText(b.date + b.time, a.date + a.time)),
    contacts,
    expenses: expensesOf(days).toReversed(),
    advances: [
      { id: uid("adv"), staffId: staff[2].id, date: today, amount: 2000, note: "Festival advance", adjusted: false },
    ],
    recurring: recurringFrom(days[0]),
    appointments: [{ ...visit, id: uid("apt"), date: today, time: "11:00", kind: "visit", status: "upcoming" }],
    deals: [demoDeal(days)],
    receiptPrefs: { title: FIRST_RECEIPT_TITLE, showQR: true, footer: "Thank you for your business! Visit again." },
  };
}
