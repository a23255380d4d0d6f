import { isUnreadable, numberOf, type Typed, type Unreadable } from "@/base/figures";
import type { Product } from "@/store/records/stock";
import type { NewProduct } from "@/store/stock/productActions";
import { meantByCode } from "@/store/stock/inventory";
import { holdsStock } from "@/store/stock/stockMoves";
import { precisionOf, roundQty } from "@/store/stock/units";
import type { Seen } from "./goneSince";

interface Count {
  qty: number;
  seen?: Seen;
  /** What stands in its field while that is no number. */
  mistyped?: Unreadable;
}

/** A count under way. Maps, since a record would put codes of digits in the order of their value. */
export interface Tally {
  /** By item id, in the order first counted. */
  counts: ReadonlyMap<string, Count>;
  /** How often each code was read that no item has. */
  unknown: ReadonlyMap<string, number>;
}

export const EMPTY_TALLY: Tally = { counts: new Map(), unknown: new Map() };
export const isBegun = ({ counts, unknown }: Tally = EMPTY_TALLY): boolean => counts.size + unknown.size > 0;

/** Finer than any unit: it only takes the noise out of 1.1 − 1. */
const TALLY_DECIMALS = 6;

const plain = (code = "") => code.trim().toLowerCase();

/** The first item with this barcode, else the first with this SKU, whatever the case. Archived ones come last. */
export function findItemByCode(products: readonly Product[], code: string): Product | undefined {
  const wanted = plain(code);
  if (!wanted) return undefined;
  const items = meantByCode(products.filter(({ barcode, sku }) => [barcode, sku].map(plain).includes(wanted)));
  return items.find((item) => plain(item.barcode) === wanted) ?? items[0];
}

/** The tally with more or fewer of an item, never below 0. It is a new count only once it is down to the books. */
export function countMore(tally: Tally, id: string, more: number, now?: Seen): Tally {
  const { qty: former = 0, seen = now } = tally.counts.get(id) ?? {};
  const qty = Math.max(0, roundQty(former + more, TALLY_DECIMALS));
  return typeCount(tally, id, qty, more < 0 && qty === now?.stock ? now : seen);
}

/** The tally after typing into the field of an item. A text that is no number leaves its count as it was. */
export function typeCount(tally: Tally, id: string, typed: Typed, seen?: Seen): Tally {
  const count = isUnreadable(typed)
    ? { qty: 0, ...tally.counts.get(id), mistyped: typed }
    : { qty: numberOf(typed), seen };
  return { ...tally, counts: new Map(tally.counts).set(id, count) };
}

/** The tally after one more read of a code that no item has. */
export function countUnknown(tally: Tally, code: string): Tally {
  return { ...tally, unknown: new Map(tally.unknown).set(code, (tally.unknown.get(code) ?? 0) + 1) };
}

/** The tally once an unknown code belongs to an item: its reads count for that item. */
export function claimCode(tally: Tally, code: string, id: string): Tally {
  const unknown = new Map(tally.unknown);
  unknown.delete(code);
  return countMore({ ...tally, unknown }, id, tally.unknown.get(code) ?? 0);
}

/** The item that is made on the spot for an unknown code. Its stock comes with the saved count. */
export function itemForCode(barcode: string, name: string, price: number): NewProduct {
  const blank = { sku: "", cost: 0, stock: 0, lowAt: 0, duration: "" };
  return { ...blank, kind: "product", status: "active", name: name.trim(), barcode, price };
}

export interface CountedItem extends Count {
  item: Product;
  /** The stock of all godowns, as the books have it. */
  inBooks: number;
  /** Above 0 a surplus, below 0 a shortage. */
  difference: number;
}

/** What was counted, against the books. Items deleted meanwhile, and services, are left out. */
export function countedItems(tally: Tally, itemsById: ReadonlyMap<string, Product>): CountedItem[] {
  return [...tally.counts].flatMap(([id, count]) => {
    const item = itemsById.get(id);
    if (!item || !holdsStock(item)) return [];
    const round = (qty: number) => roundQty(qty, precisionOf(item));
    const inBooks = round(item.stock);
    // Both are rounded first, so that the corrected stock is the count also where the books hold half a piece.
    return { ...count, item, inBooks, difference: round(round(count.qty) - inBooks) };
  });
}
