import { addDays, daysBetween } from "@/base/dates";
import { roundPaise } from "@/base/money";
import type { Contact } from "../records/parties";
import type { Sale } from "../records/sales";
import { openingDue, saleBalance } from "./dues";
import { isPartySale } from "./matching";

/** Money owed, by the age of the bills in days. */
export interface Ageing {
  d0_30: number;
  d31_60: number;
  d61_90: number;
  d90p: number;
}

/** How old the unpaid bills of one party are. */
export function ageing(sales: readonly Sale[], asOf: string, openingDues = 0, openingDate = asOf): Ageing {
  const buckets: Ageing = { d0_30: 0, d31_60: 0, d61_90: 0, d90p: 0 };
  const add = (amount: number, date: string) => {
    if (!(amount > 0)) return;
    const age = daysBetween(date, asOf);
    const bucket = age > 90 ? "d90p" : age > 60 ? "d61_90" : age > 30 ? "d31_60" : "d0_30";
    buckets[bucket] = roundPaise(buckets[bucket] + amount);
  };

  add(openingDues, openingDate);
  for (const sale of sales) add(saleBalance(sale), sale.date);
  return buckets;
}

/** What is to be collected from a party, and when. */
export interface Collection {
  due: number;
  overdue: number;
  dueToday: number;
  /** Due within the next seven days. */
  dueWeek: number;
  /** Age of the oldest overdue amount. */
  lateDays: number;
  nextDue?: string;
}

/** What a party has to pay and by when, with its days of credit. */
export function collectionOf(party: Contact, sales: readonly Sale[], today: string): Collection {
  const collection: Collection = { due: 0, overdue: 0, dueToday: 0, dueWeek: 0, lateDays: 0 };
  const add = (field: "due" | "overdue" | "dueToday" | "dueWeek", amount: number) => {
    collection[field] = roundPaise(collection[field] + amount);
  };
  const collect = (amount: number, date: string | undefined) => {
    if (!(amount > 0)) return;
    // Days of credit counted from today would begin anew every day.
    const dueDate = date ? addDays(date, party.creditDays || 0) : today;
    const late = daysBetween(dueDate, today);
    add("due", amount);
    if (!collection.nextDue || dueDate < collection.nextDue) collection.nextDue = dueDate;
    if (late > 0) {
      add("overdue", amount);
      collection.lateDays = Math.max(collection.lateDays, late);
    } else if (late === 0) add("dueToday", amount);
    else if (late >= -7) add("dueWeek", amount);
  };

  collect(openingDue(party), party.createdDate);
  for (const sale of sales) if (isPartySale(party, sale)) collect(saleBalance(sale), sale.date);
  return collection;
}
