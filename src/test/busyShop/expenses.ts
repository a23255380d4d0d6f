import { monthLabel } from "@/base/dates";
import type { RecurringBill } from "@/store/records/money";
import { anyOf, type Shop } from "./shop";

const SMALL_COSTS: [category: string, note: string, most: number][] = [
  ["Transport", "Tempo hire", 1200],
  ["Transport", "Diesel", 1500],
  ["Transport", "Hamali", 400],
  ["Other", "Tea and snacks", 150],
  ["Other", "Packing material", 600],
  ["Maintenance", "Repairs", 900],
  ["Marketing", "Handbills", 500],
  ["Utilities", "Mobile recharge", 300],
  ["Stock", "Gunny bags", 800],
];

/** Books one of the small costs of a day. */
export function spend(shop: Shop): void {
  const [category, note, most] = anyOf(shop, SMALL_COSTS);
  const amount = 10 * (2 + shop.roll(most / 10));
  const mode = anyOf(shop, ["cash", "cash", "upi"]);
  shop.books.expenses.push({ id: shop.id("exp"), date: shop.date, category, amount, note, mode });
}

/** What is to be paid every month. */
export const someRecurringBills = ({ date }: Shop) =>
  [
    { label: "Shop rent", amount: 24_000, category: "Rent", dayOfMonth: 1 },
    { label: "Electricity", amount: 3800, category: "Utilities", dayOfMonth: 12 },
    { label: "Watchman", amount: 6000, category: "Salaries", dayOfMonth: 28 },
  ].map((bill, at): RecurringBill => ({
    ...bill,
    id: `rec_${at}`,
    freq: "monthly",
    leadDays: 3,
    paidPeriods: [],
    active: true,
    createdDate: date,
  }));

/** Pays the monthly bills whose day has come. */
export function payRecurringBills(shop: Shop): void {
  const { recurring, expenses } = shop.books;
  const { date } = shop;
  const month = date.slice(0, 7);
  recurring.forEach((bill, at) => {
    const { label, category, amount, paidPeriods = [], dayOfMonth = 1 } = bill;
    if (paidPeriods.at(-1) === month || Number(date.slice(8)) < dayOfMonth) return;
    recurring[at] = { ...bill, paidPeriods: [...paidPeriods, month] };
    expenses.push({ id: shop.id("exp"), date, category, amount, note: `${label} (${monthLabel(month)})` });
  });
}
