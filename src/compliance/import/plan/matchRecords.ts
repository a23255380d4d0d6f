import { groupBy } from "@/base/lists";
import type { Contact } from "@/store/records/parties";
import type { Product } from "@/store/records/stock";
import { normName, normPhone, withoutZeros } from "../rows/cells";

/** One item or party of a file: the rows that are about it, by their places, and the record that the business has of it. */
export interface Match<Known> {
  places: number[];
  known?: Known;
}

type Named<Known> = Partial<Known> & { name: string };

/** The plus of "S9+ Cover", "3+1" or "Pro + 5G", but not of "Calcium + Vitamin D3", where it joins as "&" does. */
const TELLING_PLUS = /(?<=[\p{L}\p{M}\p{N}])\+(?!\p{L})|\+(?!\s*\p{L})/gu;

/** An item's name as it is compared: "S9+" is "S9 Plus", and no "S9". */
export const itemName = (name: string) => normName(name.replace(TELLING_PLUS, " plus "));

/** What an item is recognised by, the surest first. */
export function itemKeys({ name, barcode, sku, mrp }: Named<Product>): string[] {
  const called = itemName(name);
  const keys = [
    barcode && `barcode ${withoutZeros(barcode)}`,
    sku && `code ${withoutZeros(sku.toLowerCase())}`,
    called && mrp && `name and MRP ${called} ${mrp}`,
    called && `name ${called}`,
  ];
  return keys.flatMap((key) => key || []);
}

/** Without the 0 of a landline, which not all ways into the books keep. */
const phoneOf = ({ phone = "" }: Partial<Contact>) => normPhone(phone).replace(/^0/, "");

/**
 * What a customer or supplier is recognised by, the surest first. Where a file has a name with several phones, these are
 * several people: the name alone would lose what all but the first of them owe.
 */
export function partyKeysIn(file: readonly Named<Contact>[]): (party: Named<Contact>) => string[] {
  const told = file.filter(phoneOf);
  const namesakes = sharedKeys(
    told.map(phoneOf),
    told.map(({ name }) => [normName(name)]),
  );
  return (party) => {
    const [name, phone] = [normName(party.name), phoneOf(party)];
    const isTold = phone && namesakes.has(name);
    const keys = [phone && `phone ${phone}`, party.gstin && `GSTIN ${party.gstin}`, !isTold && name && `name ${name}`];
    return keys.flatMap((key) => key || []);
  };
}

/** The keys that several names of a file share, as a phone for all brothers. They tell none of them apart. */
export function sharedKeys(names: readonly string[], keys: readonly string[][]): Set<string> {
  const held = keys.flatMap((own, place) => own.map((key) => ({ key, place })));
  const shared = [...groupBy(held, ({ key }) => key)].filter(
    ([, all]) => all.length > 1 && new Set(all.map(({ place }) => normName(names[place]))).size > 1,
  );
  return new Set(shared.map(([key]) => key));
}

/** Says of each row which record it is about. Rows about the same one have the same match. */
export function matchRecords<Rec extends { name: string }, Known extends { name: string; status?: string }>(
  recs: readonly Rec[],
  existing: readonly Known[],
  keysOf: (record: Rec | Known) => string[],
  areItems = false,
): Match<Known>[] {
  const held = existing.flatMap((known) => keysOf(known).map((key) => ({ key, known })));
  const holders = groupBy(held, ({ key }) => key);
  const all = recs.map(keysOf);
  const shared = sharedKeys(
    recs.map(({ name }) => (areItems ? itemName(name) : name)),
    all,
  );
  const keys = all.map((own) => own.filter((key) => !shared.has(key)));

  const isCode = (key: string) => !key.startsWith("name ");
  const inCommon = (known: Known, own: readonly string[]) => keysOf(known).filter((key) => own.includes(key)).length;
  const isActive = ({ status }: Known) => status !== "archived";
  const byKnown = new Map<Known, Match<Known>>();
  /**
   * Of several that fit, the one that has most in common with the row, then one that no other row is about, and of items that
   * look alike the one that is written the same.
   */
  function knownBy(own: readonly string[], name: string): Known | undefined {
    const fitting = (own.map((key) => holders.get(key)).find(Boolean) ?? []).map(({ known }) => known);
    if (fitting.length < 2) return fitting[0];
    const fitOf = (known: Known) =>
      8 * inCommon(known, own) +
      (byKnown.has(known) ? 0 : 4) +
      (isActive(known) ? 2 : 0) +
      (areItems && known.name === name ? 1 : 0);
    return fitting.reduce((best, known) => (fitOf(known) > fitOf(best) ? known : best));
  }

  const inFile = new Map<string, Match<Known>>();
  const foundIn = (own: readonly string[]) => own.map((key) => inFile.get(key)).find(Boolean);
  function matchOf(own: readonly string[], name: string): Match<Known> {
    const known = knownBy(own, name);
    // A row that repeats the new phone of a namesake means the same one. But two packs may have one barcode.
    const before = foundIn(own.filter(isCode));
    const isOther = areItems && known && before?.known && inCommon(known, own) > inCommon(before.known, own);
    if (before && !isOther) return before;
    return (known ? byKnown.get(known) : foundIn(own)) ?? { places: [], known };
  }
  const matches: Match<Known>[] = [];
  const isSure = (place: number) => keys[place].some((key) => isCode(key) && holders.has(key));
  const written = new Set(areItems ? existing.filter(isActive).map(({ name }) => name) : []);
  // A row that has only the name gets what the others leave, and last of all one that is written in another way.
  const turns = recs.map(({ name }, place) => (isSure(place) ? 0 : written.has(name) ? 1 : 2));
  for (const place of [...recs.keys()].toSorted((a, b) => turns[a] - turns[b])) {
    const match = matchOf(keys[place], recs[place].name);
    match.places.push(place);
    matches[place] = match;
    if (match.known) byKnown.set(match.known, match);
    for (const key of keys[place]) if ((isCode(key) || !match.known) && !inFile.has(key)) inFile.set(key, match);
  }
  for (const match of new Set(matches)) match.places.sort((a, b) => a - b);
  return matches;
}
