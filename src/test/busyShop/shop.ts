import { addDays } from "@/base/dates";
import { checkCharacter } from "@/base/gstin";
import type { BusinessDocument } from "@/store/records/document";

/** The books while they are written, day after day. Every list is still oldest first. */
export interface Shop {
  books: BusinessDocument;
  today: string;
  /** The day and hour at which the next record is made. */
  date: string;
  time: string;
  /** The next of a row of numbers from 0 to `count` - 1 that looks random and is the same in every run. */
  roll(count: number): number;
  /** An id as long as the store's; a later one sorts after an earlier one. */
  id(prefix: string): string;
  /** The date some days after the shop's own, but not after today. */
  later(days: number): string;
}

/** A shop on its first morning. */
export function newShop(books: BusinessDocument, today: string, days: number) {
  const dates = Array.from({ length: days }, (_, day) => addDays(today, day + 1 - days));
  let day = 0;
  let seed = 1;
  let serial = 0;
  const shop: Shop = {
    books,
    today,
    date: dates[0],
    time: "09:00",
    roll: (count) => Math.floor(((seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647) * count),
    id: (prefix) => `${prefix}_${(++serial).toString(36).padStart(14, "0")}`,
    later: (more) => dates[day + more] ?? today,
  };

  /** Sets the clock to a share of all opening hours, from 0 to just under 1. The shop is open from 9 to 20. */
  function moveOn(share: number) {
    day = Math.floor(share * days);
    const minutes = 9 * 60 + Math.floor((share * days - day) * 11 * 60);
    shop.date = dates[day];
    shop.time = `${digits(Math.floor(minutes / 60), 2)}:${digits(minutes % 60, 2)}`;
  }
  return { shop, moveOn };
}

/** A list of `count` records. */
export const listOf = <T>(count: number, make: (at: number) => T) => Array.from({ length: count }, (_, at) => make(at));

/** Goes round a list. */
export const inTurn = <T>(list: readonly T[], at: number) => list[Math.floor(at) % list.length];

/** Any one of a list. */
export const anyOf = <T>(shop: Shop, list: readonly T[]) => list[shop.roll(list.length)];

export const digits = (number: number, length: number) => String(number).padStart(length, "0");

/** A moment of the shop's day in India, as the store writes one. */
export const momentOf = ({ date, time }: { date: string; time: string }) =>
  new Date(`${date}T${time}+05:30`).toISOString();

/** A GSTIN that passes every check; `holder` is five letters. */
export function aGstin(state: string, holder: string, at: number): string {
  const start = `${state}${holder}${digits(at % 10_000, 4)}A1Z`;
  return start + checkCharacter(start);
}
