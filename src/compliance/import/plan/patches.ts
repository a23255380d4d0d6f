import { inr } from "@/base/money";
import type { Contact } from "@/store/records/parties";
import type { Product } from "@/store/records/stock";
import { UNIT_BY_ID } from "@/store/stock/units";
import { IMPORT_FIELDS } from "../columns/fields";
import { isNoCode, withoutZeros } from "../rows/cells";
import type { ParsedItem, ParsedParty } from "../rows/records";

/** An update never blanks a stored field. */
function filled<T extends object>(fields: T): Partial<T> {
  const told: Partial<T> = {};
  for (const key of Object.keys(fields) as (keyof T)[])
    if (fields[key] !== undefined && fields[key] !== "") told[key] = fields[key];
  return told;
}

/**
 * The code or phone of a row, or the known one where that only has zeros in front of it: Excel drops these, and a scanner
 * would not find the item again.
 */
const withZeros = (code: string | undefined, known = "") => (code && withoutZeros(known) === code ? known : code);

/** Whether a row counts in strips or quintals, for which the app has no unit. "500 gm" is the size of what is sold. */
const isInOtherUnit = ({ unit, countedIn = "" }: ParsedItem) =>
  !unit && !isNoCode(countedIn) && !/\p{Nd}/u.test(countedIn);

/** Whether a row costs about what an item does: a tonne is no quintal. Up to ₹1 a price only fills its place. */
const costsAlike = (known: Partial<Product>, row: ParsedItem) =>
  (["price", "cost", "mrp"] as const).every((key) => {
    const [here = 0, there = here] = [known[key], row[key]];
    return here <= 1 || (there <= 6 * here && here <= 6 * there);
  });

/**
 * What an item is counted in. One that names no unit may get any, until it is sold or bought: then it has pieces. What came
 * in with a unit that the app lacks has three decimals, and a row in such a unit still fits it.
 */
export function unitHere(known: Partial<Product>, row: ParsedItem): string | undefined {
  const { unit, unitPrecision, stockLog } = known;
  const isOpen = unitPrecision === 3 && isInOtherUnit(row) && costsAlike(known, row);
  const isMoved = stockLog?.some(({ reason }) => reason === "sale" || reason === "purchase");
  return unit ?? (isMoved && !isOpen ? "pcs" : undefined);
}

/** Whether a row counts a known item in another unit: grams that stay in stock, or were sold, would become kilograms. */
export function isCountedOtherwise(item: ParsedItem, known: Partial<Product> = {}): boolean {
  const unit = unitHere(known, item);
  // Many call a packet a piece.
  return unit !== undefined && ![undefined, unit, unit === "packet" && "pcs"].includes(item.countedIn);
}

/** What a row says about an item. The other tiers of its prices stay. */
export function productPatch(item: ParsedItem, known?: Product): Partial<Product> {
  const { name, category, hsn, gstRate, mrp, lowAt, price, cost, stock, wholesale } = item;
  // A distributor says pieces of all he has. The shop's own list by the strip must fit after that, too.
  const unit = item.unit === "pcs" && !known?.unit && known?.unitPrecision === 3 ? undefined : item.unit;
  const sku = withZeros(item.sku, known?.sku);
  const barcode = withZeros(item.barcode, known?.barcode);
  const texts = { name, sku, barcode, category, hsn, gstRate };
  if (isCountedOtherwise(item, known)) return filled(texts);
  const prices = wholesale ? { ...known?.prices, wholesale } : undefined;
  // In the decimals of its former unit, what was counted in pieces would be sold by the whole kilogram.
  const decimals = unit && known && unit !== known.unit ? UNIT_BY_ID[unit]?.precision : undefined;
  const unitPrecision = isInOtherUnit(item) ? (known?.unitPrecision ?? 3) : decimals;
  return filled({ ...texts, unit, unitPrecision, mrp, lowAt, price, cost, stock, prices });
}

/** What a row says about a customer or a supplier. The name is never changed. */
export function partyPatch(party: ParsedParty, known?: Contact): Partial<Contact> {
  const { gstin, address, balance, email, creditLimit, creditDays } = party;
  const phone = withZeros(party.phone, known?.phone);
  return filled({ phone, gstin, address, openingBalance: balance, email, creditLimit, creditDays });
}

const DIFF_LABELS: Partial<Record<string, string>> = {
  ...Object.fromEntries([...IMPORT_FIELDS.items, ...IMPORT_FIELDS.parties].map(({ key, label }) => [key, label])),
  name: "Name",
  prices: "Wholesale price",
  openingBalance: "Opening balance",
};
const MONEY_FIELDS = ["price", "cost", "mrp", "prices", "openingBalance", "creditLimit"];

/** A known record, and what the file writes over it. */
export interface Update {
  before: object;
  patch: object;
}

/** What an update really changes, in words. The decimals of a new unit go without saying. */
export function changesOf({ before, patch }: Update): { label: string; from: string; to: string }[] {
  return Object.keys(patch)
    .filter((key) => key !== "unitPrecision")
    .map((key) => ({ label: DIFF_LABELS[key] ?? key, from: valueShown(before, key), to: valueShown(patch, key) }))
    .filter(({ from, to }) => from !== to);
}

function valueShown(record: Partial<Product>, key: string): string {
  const value =
    key === "prices" ? record.prices?.wholesale : (record as Record<string, string | number | undefined>)[key];
  if ((value ?? "") === "") return "—";
  return typeof value === "number" && MONEY_FIELDS.includes(key) ? inr(value) : String(value);
}
