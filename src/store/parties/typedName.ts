import { cleanPhone } from "@/base/phones";
import { oncePer } from "@/base/remembered";
import { latinDigits } from "@/base/typed";
import type { Contact } from "../records/parties";
import type { Product } from "../records/stock";
import { meantByCode } from "../stock/inventory";
import { nameKey } from "./matching";

type Entry = { id: string; name?: string } & Partial<Pick<Contact, "gstin" | "phone">> &
  Partial<Pick<Product, "barcode" | "sku" | "status">>;

/** Whether a list can show the entry: past the program, anything can be written for a name. */
export const hasName = ({ name }: Entry) => typeof name === "string";

// A key press must not work out the keys of all names.
const keysOf = oncePer(({ name, barcode, sku, gstin }: Entry) => ({
  name: nameKey(name),
  barcode: nameKey(barcode),
  sku: nameKey(sku),
  gstin: nameKey(gstin),
}));

/**
 * Where the entry stands that Enter means: the one whose whole name or code was typed, else the first whose name begins so,
 * else the first with a word that does, else the one whose phone begins or ends so; -1 if there is none. Of several with
 * that code, it is the one that is scanned. An archived item is meant only when no other is called so.
 */
export function meantPlace(entries: readonly Entry[], typed: string): number {
  const text = nameKey(typed);
  const having = (key: "name" | "barcode" | "sku" | "gstin") => entries.filter((entry) => keysOf(entry)[key] === text);
  const named = having("name");
  const coded = text ? [...meantByCode(having("barcode")), ...meantByCode(having("sku")), ...having("gstin")] : [];
  const meant = meantByCode(named)[0] ?? coded[0];
  if (meant) return entries.indexOf(meant);

  const wordAt = wordFinder(text);
  for (const isMeant of [
    (entry: Entry) => wordAt(entry) === 0,
    (entry: Entry) => wordAt(entry) > 0,
    phoneFinder(text),
  ]) {
    const [first] = meantByCode(entries.filter(isMeant));
    if (first) return entries.indexOf(first);
  }
  return -1;
}

/** Where in a name a word begins with a text; -1 if none does. A figure must be whole: "1" is neither 12 nor 1 1/2. */
function wordFinder(text: string): (entry: Entry) => number {
  const literal = text.replace(/[$()*+.?[\\\]^{|}]/g, "\\$&");
  const word = String.raw`(?<![\p{L}\p{M}\p{N}]|\p{N}[.,/](?=\p{N}))${literal}(?!(?<=\p{N})(?:[.,/]?|[\s\p{Pd}]+\p{N}/)\p{N})`;
  const pattern = new RegExp(word, "u");
  return (entry) => keysOf(entry).name.search(pattern);
}

/** Tells who has a phone that begins or ends as typed, from 4 digits on. "Ram 98765" is a name and a phone. */
function phoneFinder(text: string): (entry: Entry) => boolean {
  // One that is copied from WhatsApp comes with marks that nobody sees.
  const seen = latinDigits(text).replace(/\p{Cf}/gu, "");
  const name = seen.replace(/[\d\s()+.-]+$/, "");
  const digits = cleanPhone(seen.slice(name.length));
  if (digits.length < 4) return () => false;
  const wordAt = wordFinder(name);
  const phone = new RegExp(`^0*(?:91)?${digits}|${digits}$`);
  return (entry) => phone.test(latinDigits(`${entry.phone}`).replace(/\D/g, "")) && wordAt(entry) >= 0;
}

/** The first entries that match, in their order. When many do, the one that Enter means is still the last. */
export function firstMatches<T extends Entry>(
  all: readonly T[],
  typed: string,
  limit: number,
  matches: (entry: T) => boolean,
): T[] {
  const found = all.filter(matches);
  const first = found.slice(0, limit);
  const meant = found[meantPlace(found, typed)];
  return !meant || first.includes(meant) ? first : first.with(-1, meant);
}
