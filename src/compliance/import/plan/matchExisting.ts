import { normName, normPhone, withoutZeros } from "../rows/cells";

/** A record of the business, an earlier record of the same file by its place, or nothing: a new one. */
export type Match<Known> = { known: Known; earlier?: never } | { earlier: number; known?: never } | undefined;

const keys = (parts: Record<string, string | undefined>) =>
  Object.entries(parts).flatMap(([kind, text]) => (text ? `${kind}:${text}` : []));

/** What an item is recognised by, the surest first. */
export const itemKeys = (item: { name: string; barcode?: string; sku?: string }) =>
  keys({ b: item.barcode && withoutZeros(item.barcode), s: item.sku?.toLowerCase(), n: normName(item.name) });

interface Party {
  name: string;
  phone?: string;
  gstin?: string;
}

/**
 * What a customer or supplier is recognised by, the surest first. Where a file has a name with several phones, these are
 * several people: the name alone would lose what all but the first of them owe.
 */
export function partyKeysIn(file: readonly Party[]): (party: Party) => string[] {
  const phoneOf = ({ phone = "" }: Party) => normPhone(phone);
  const phones = new Map<string, string>();
  const namesakes = new Set<string>();
  for (const party of file.filter(phoneOf)) {
    const name = normName(party.name);
    if ((phones.get(name) ?? phoneOf(party)) !== phoneOf(party)) namesakes.add(name);
    phones.set(name, phoneOf(party));
  }
  return (party) => {
    const [name, phone] = [normName(party.name), phoneOf(party)];
    return keys({ p: phone, g: party.gstin, n: phone && namesakes.has(name) ? "" : name });
  };
}

/**
 * Says of each record of a file whether the business has it already, or the file had it before. Where several known
 * records fit and the file has fewer rows for them, it means those that are not `isPast`.
 */
export function matchExisting<Rec, Known>(
  recs: readonly Rec[],
  existing: readonly Known[],
  keysOf: (record: Rec | Known) => string[],
  isPast: (known: Known) => boolean = () => false,
): Match<Known>[] {
  const holders = new Map<string, { all: Known[]; next: number }>();
  for (const known of existing)
    for (const key of keysOf(known)) {
      if (!holders.has(key)) holders.set(key, { all: [], next: 0 });
      holders.get(key)!.all.push(known);
    }

  const rows = new Map<string, number>();
  for (const key of recs.flatMap(keysOf)) rows.set(key, (rows.get(key) ?? 0) + 1);
  for (const [key, group] of holders)
    if (group.all.length > (rows.get(key) ?? 0)) group.all.sort((a, b) => Number(isPast(a)) - Number(isPast(b)));

  // Two items of one name take two rows in turn. Else the list, exported and brought back, would give one the other's stock.
  const taken = new Set<Known>();
  function take(key: string): Known {
    const group = holders.get(key)!;
    while (taken.has(group.all[group.next])) group.next++;
    const known = group.all[group.next] ?? group.all[0];
    taken.add(known);
    return known;
  }

  /** The known records to which earlier rows gave a new phone or code: a row that repeats it means the same one. */
  const renewed = new Map<string, Known>();
  const inFile = new Map<string, number>();
  return recs.map((record, place) => {
    const own = keysOf(record);
    const foundBy = own.findIndex((key) => holders.has(key));
    if (foundBy >= 0) {
      const news = own.slice(0, foundBy + 1).join();
      const known = renewed.get(news) ?? take(own[foundBy]);
      if (foundBy > 0) renewed.set(news, known);
      return { known };
    }
    const fileKey = own.find((key) => inFile.has(key));
    if (fileKey) return { earlier: inFile.get(fileKey)! };
    for (const key of own) inFile.set(key, place);
    return undefined;
  });
}
