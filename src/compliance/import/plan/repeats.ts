import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import type { Cells } from "@/documents/sheets/grid";
import { roundQty4 } from "@/store/sales/returns";
import type { ParsedItem } from "../rows/records";
import { normName } from "../rows/cells";
import type { Match } from "./matchExisting";

/** What counts of an item or a party that stands in several rows: all of them together, one alone, or each for itself. */
export type Repeats = "add" | "one" | "each";

const NO_FIGURES = {
  price: 0,
  cost: 0,
  stock: 0,
  given: {},
  unit: undefined,
  countedIn: undefined,
  mrp: undefined,
  wholesale: undefined,
  lowAt: undefined,
};

/** An item keeps the unit of its last row. Without their figures, rows in another one can't give a piece the price of a box. */
export function inOneUnit(items: readonly ParsedItem[], matches: readonly Match<object>[]): ParsedItem[] {
  const units = new Map(
    items.flatMap(({ countedIn }, place) => (countedIn ? [[recordOf(matches, place), countedIn]] : [])),
  );
  return items.map((item, place) =>
    !item.countedIn || item.countedIn === units.get(recordOf(matches, place)) ? item : { ...item, ...NO_FIGURES },
  );
}

/** Tells of a row which record it is about: a known one, or the place of the first row of a new one. */
const recordOf = (matches: readonly Match<object>[], place: number) =>
  matches[place]?.known ?? matches[place]?.earlier ?? place;

/** Asked row by row, it tells the first row of the sheet that was about the same record, if there was one. */
export function rowsOfRecords(rows: readonly number[]) {
  const firstRows = new Map<object, number>();
  return (match: Match<object>, place: number): number | undefined => {
    if (!match?.known) return match && rows[match.earlier];
    const first = firstRows.get(match.known);
    if (!first) firstRows.set(match.known, rows[place]);
    return first;
  };
}

/**
 * What a file says in all of each record, and the rows from which on it matters whether the others are added to them.
 * `figures` has the stock or the dues of each row.
 */
export function figuresOfRecords(
  matches: readonly Match<object>[],
  figures: readonly (number | undefined)[],
  repeats: Repeats,
  theOne: "first" | "last",
) {
  const figured = [...figures.keys()].filter((place) => figures[place] !== undefined);
  const records = groupBy(figured, (place) => recordOf(matches, place));
  const whole = new Map<object | number, number>();
  const unclear: number[] = [];
  for (const [record, places] of records) {
    const sum = roundQty4(sumOf(places, (place) => figures[place]));
    const one = figures[places.at(theOne === "first" ? 0 : -1)!]!;
    whole.set(record, repeats === "add" ? sum : one);
    if (sum !== one) unclear.push(places[0]);
  }
  return { figureAt: (place: number) => whole.get(recordOf(matches, place)), unclear };
}

/** What the stock of a record costs on average, where several rows of it are added up at different costs. */
export function averageCosts(matches: readonly Match<object>[], items: readonly ParsedItem[]) {
  const lots = [...items.keys()].filter((place) => items[place].given.cost && (items[place].given.stock ?? 0) > 0);
  const averages = new Map<object | number, number>();
  for (const [record, places] of groupBy(lots, (place) => recordOf(matches, place))) {
    const costs = places.map((place) => items[place].given);
    const stock = sumOf(costs, (given) => given.stock);
    if (new Set(costs.map(({ cost }) => cost)).size > 1)
      averages.set(record, roundPaise(sumOf(costs, (given) => given.cost! * given.stock!) / stock));
  }
  return (place: number) => averages.get(recordOf(matches, place));
}

/** The first rows of records that have several of these values in the file, as an item that has several MRPs. */
export function withSeveral(
  matches: readonly Match<object>[],
  values: readonly (string | number | undefined)[],
): number[] {
  const valued = [...values.keys()].filter((place) => values[place]);
  return [...groupBy(valued, (place) => recordOf(matches, place)).values()]
    .filter((places) => new Set(places.map((place) => values[place])).size > 1)
    .map(([first]) => first);
}

/** Those of items that stand there at several prices. What several lots of a stock cost may differ. */
export const withSeveralPrices = (matches: readonly Match<object>[], items: readonly ParsedItem[]): number[] =>
  [
    items.map(({ mrp }) => mrp),
    items.map(({ wholesale }) => wholesale),
    items.map(({ given }) => given.price),
    items.map(({ given }) => (given.stock === undefined ? given.cost : undefined)),
  ].flatMap((prices) => withSeveral(matches, prices));

/** A name with what else the file says of it. "Wafers 100g" behind "Wafers" has the name in it. */
function withText(name: string, text = ""): string {
  const isSaidAgain =
    text.toLowerCase().startsWith(name.toLowerCase()) && !/^[\p{L}\p{M}\p{N}]/u.test(text.slice(name.length));
  return isSaidAgain ? text : `${name} ${text}`.trim();
}

export const withVariant = (item: ParsedItem): ParsedItem => ({ ...item, name: withText(item.name, item.variant) });

/** Items of one name with what the file says beside it, as far as that tells them apart: the brand, or the pack. */
export function toldApart(items: readonly ParsedItem[], beside: readonly Cells[]): ParsedItem[] {
  const names = items.map(({ name }) => name);
  const namesakes = groupBy([...items.keys()], (place) => normName(names[place]));
  for (const places of namesakes.values())
    for (const column of beside[places[0]].keys()) {
      const longer = places.map((place) => withText(names[place], beside[place][column]));
      if (new Set(longer).size === new Set(places.map((place) => names[place])).size) continue;
      for (const [at, place] of places.entries()) names[place] = longer[at];
    }
  return items.map((item, place) => ({ ...item, name: names[place] }));
}

/** What the file says beside those who have one name, where it differs: they may be sons of different fathers. */
export function notesOnNamesakes(
  parties: readonly { name: string }[],
  columns: readonly Cells[],
): (string | undefined)[] {
  const beside = columns.map((texts) => texts.filter(Boolean).join(", "));
  const said = new Map<string, Set<string>>();
  for (const [place, { name }] of parties.entries())
    said.set(normName(name), (said.get(normName(name)) ?? new Set()).add(beside[place]));
  return parties.map(({ name }, place) => (said.get(normName(name))!.size > 1 ? beside[place] : undefined));
}
