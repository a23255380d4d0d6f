import { nameKey } from "./matching";

interface Entry {
  id: string;
  name?: string;
}

/** Whether a list can show the entry: past the program, anything can be written for a name. */
export const hasName = ({ name }: Entry) => typeof name === "string";

/**
 * Where the entry stands that Enter means: the one whose whole name was typed, else the first. When several have that
 * name, it is the one already chosen.
 */
export function meantPlace(entries: readonly Entry[], typed: string, chosenId?: string): number {
  const name = nameKey(typed);
  const places = entries.flatMap((entry, at) => (nameKey(entry.name) === name ? [at] : []));
  return places.find((at) => entries[at].id === chosenId) ?? places[0] ?? 0;
}

/** The first entries that match, in their order. When many do, the one whose whole name was typed is still the last. */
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
  const name = nameKey(typed);
  // A key press must not work out the keys of all names.
  const isNamed = (entry: T) =>
    hasName(entry) && entry.name?.normalize().length === name.length && nameKey(entry.name) === name;
  if (found.length < limit || found.some(isNamed)) return found;
  const named = all.find((entry) => isNamed(entry) && matches(entry));
  return named ? found.with(-1, named) : found;
}
