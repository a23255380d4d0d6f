import type { KeyValues } from "@/platform/platform";
import { placeName } from "./mapServices";

const KEY = "ravelkit.lfRecent";
const KEPT = 5;

/** What is searched for, and where. */
export interface Wish {
  area: string;
  city: string;
  /** The ids of the categories, in the order in which they were chosen. */
  cats: readonly string[];
  /** In kilometres, as the text of the chosen option. */
  radius: string;
}

export interface RecentSearch extends Wish {
  place: string;
  at: number;
}

/** The last searches of this device, newest first. What cannot be read counts as none. */
export function readRecent(storage: KeyValues): RecentSearch[] {
  try {
    const stored: (Partial<RecentSearch> | null)[] = JSON.parse(storage.get(KEY) ?? "[]");
    return stored.slice(0, KEPT).flatMap((entry) => (entry ? completed(entry) : []));
  } catch {
    return [];
  }
}

function completed({ place, area, city, cats, radius, at }: Partial<RecentSearch>): RecentSearch {
  const where = { area: String(area ?? place ?? ""), city: String(city ?? "") };
  return {
    place: String(place || placeName(where.area, where.city)),
    ...where,
    cats: Array.isArray(cats) ? cats : [],
    radius: String(radius ?? "5"),
    at: Number(at) || 0,
  };
}

/** Two searches with the same text here are the same search. */
export const searchKey = ({ place, radius, cats }: RecentSearch) => JSON.stringify([place, radius, cats]);

/** Puts a search first among the recent ones, and gives them; none when the device does not take the list. */
export function recordRecent(storage: KeyValues, { area, city, cats, radius }: Wish, at: number): RecentSearch[] {
  const latest = { place: placeName(area, city), area: area.trim(), city: city.trim(), cats, radius, at };
  const others = readRecent(storage).filter((search) => searchKey(search) !== searchKey(latest));
  const recent = [latest, ...others].slice(0, KEPT);
  return storage.set(KEY, JSON.stringify(recent)) === "ok" ? recent : [];
}
