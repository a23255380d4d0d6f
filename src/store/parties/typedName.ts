import type { Product } from "../records/stock";
import { meantByCode } from "../stock/inventory";
import { nameKey } from "./matching";

type Entry = { id: string; name?: string } & Partial<Pick<Product, "barcode" | "sku" | "status">>;

/** Whether a list can show the entry: past the program, anything can be written for a name. */
export const hasName = ({ name }: Entry) => typeof name === "string";

/**
 * Where the entry stands that Enter means: the one whose whole name was typed, else the item whose whole code it was, else
 * the first. When several have that name, it is the one already chosen; of several with that code, the one that is scanned.
 */
export function meantPlace(entries: readonly Entry[], typed: string, chosenId?: string): number {
  const text = nameKey(typed);
  const having = (key: "name" | "barcode" | "sku") => entries.filter((entry) => nameKey(entry[key]) === text);
  const named = having("name");
  const coded = text ? [...meantByCode(having("barcode")), ...meantByCode(having("sku"))] : [];
  const meant = named.find(({ id }) => id === chosenId) ?? named[0] ?? coded[0];
  return Math.max(0, entries.indexOf(meant));
}

/** The first entries that match, in their order. When many do, the one that was typed in full is still the last. */
export function firstMatches<T extends Entry>(
  all: readonly T[],
  typed: string,
  limit: number,
  matches: (entry: T) => boolean,
): T[] {
  const found: T[] = [];
  for (const entry of all) {
    if (found.length === limit) break;
    if (matches(entry)) found.push(entry);
  }
  if (found.length < limit) return found;
  const key = nameKey(typed);
  // A key press must not work out the keys of all names.
  const isWhole = (text?: string) =>
    typeof text === "string" && text.trim().normalize().length === key.length && nameKey(text) === key;
  const whole = all.filter(({ name, barcode, sku }) => [name, barcode, sku].some(isWhole)).filter(matches);
  const meant = whole.at(meantPlace(whole, typed));
  return meant && !found.includes(meant) ? found.with(-1, meant) : found;
}
