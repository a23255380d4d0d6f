import { firstOf, joined } from "@/base/dotted";
import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { parseDate } from "@/documents/sheets/values";
import type { ColumnMap } from "../columns/fields";
import { type Asking, quoted } from "../questions";
import { normName } from "../rows/cells";
import { type ListRow, unreadColumns } from "../rows/listRows";
import type { ParsedItem, ParsedParty } from "../rows/records";
import { itemName, type Match } from "./matchRecords";

/** What counts of an item or a party that stands in several rows: all of them together, or one alone. */
export type Repeats = "add" | "first" | "last";

type Rows = readonly ListRow[];

/** More columns say nothing about a name. */
const MOST_COLUMNS = 12;

/** The columns that may say more about a name. "S.No" only counts the rows. */
function columnsBeside(all: Rows, map: ColumnMap): number[] {
  const isCount = (column: number) =>
    all.slice(0, 20).every(({ cells }, at) => Number(cells[column]) === Number(all[0].cells[column]) + at);
  const own = [map.category, map.address, map.unit, map.sku, map.mrp, map.price];
  return [...unreadColumns(all, map), ...own]
    .filter((column) => column !== undefined)
    .filter((column) => !isCount(column));
}

const textIn = (columns: readonly number[]) => (row: ListRow) =>
  joined(" ", ...columns.map((column) => row.cells[column]));

/**
 * The columns that tell apart the rows of one name: by a size, a brand, a town, or else a figure. Those that tell most of them
 * come first, be it two together. Of the others, one may be all that counts: the size, but not the batch.
 */
function tellingColumns(groups: readonly Rows[], all: Rows, { map, kind }: Pick<Context<never>, "map" | "kind">) {
  const rows = groups.flat();
  const toldBy = (columns: readonly number[]) =>
    sumOf(groups.slice(0, 200), (group) => new Set(group.map(textIn(columns))).size - 1);
  const has = (column: number, isSo: (text: string) => unknown) => rows.some(({ cells }) => isSo(cells[column] ?? ""));
  const telling = columnsBeside(all, map).filter((column) => toldBy([column]) > 0);
  const words = telling.filter((column) => has(column, (text) => /\p{L}|\d\/\d/u.test(text) && !parseDate(text)));
  const figures = telling.filter((column) => !has(column, parseDate));
  const used = (words.length > 0 || kind !== "items" ? words : figures).slice(0, MOST_COLUMNS);
  const singles = used.map((one) => [one]);
  const ways = [...singles, ...used.flatMap((one, at) => used.slice(at + 1).map((other) => [one, other]))];
  const told = ways.map(toldBy);
  const most = Math.max(...told);
  return [...ways.slice(told.indexOf(most)).slice(0, 1), ...singles.filter((_, at) => told[at] < most)];
}

/**
 * Those that were told apart before, by the names that they have since then. One of them may stand alone today, and under the
 * name of the file it would come in again.
 */
function asToldBefore<Rec extends ListRow>(
  recs: readonly Rec[],
  matches: readonly Match<unknown>[],
  { map, kind, existing }: Pick<Context<{ name: string }>, "map" | "kind" | "existing">,
): readonly Rec[] {
  const nameOf = kind === "items" ? itemName : normName;
  // An item called just so is the one that is meant.
  const open = [...new Set(matches)].filter(({ places, known }) => !known || places.length > 1);
  if (open.length === 0) return recs;
  const here = new Map(existing.map(({ name }) => [nameOf(name), name]));
  const beginnings = existing.flatMap(({ name }) =>
    name.split(" ").map((_, at, words) => words.slice(0, at).join(" ")),
  );
  const begun = new Set([...new Set(beginnings)].map(nameOf));
  const columns = columnsBeside(recs, map).slice(0, MOST_COLUMNS);
  const longest = (called: string, texts: readonly string[]): string | undefined =>
    (begun.has(called) ? texts : [])
      .map(
        (text) =>
          longest(
            called + text,
            texts.filter((one) => one !== text),
          ) ?? here.get(called + text),
      )
      .find(Boolean);
  function nameHere({ name, cells }: ListRow): string | undefined {
    const called = nameOf(name);
    if (!begun.has(called)) return undefined;
    return longest(called, columns.map((column) => nameOf(cells[column] ?? "")).filter(Boolean));
  }
  const names = new Map<ListRow, string>();
  for (const { places } of open) {
    const told = places.map((place) => nameHere(recs[place]));
    if (told.every(Boolean)) for (const [at, name] of told.entries()) names.set(recs[places[at]], name!);
  }
  return names.size > 0 ? recs.map((rec) => ({ ...rec, name: names.get(rec) ?? rec.name })) : recs;
}

interface Context<Known> {
  map: ColumnMap;
  kind: "items" | "parties" | "suppliers";
  existing: readonly Known[];
  /** Whether the figure of a known record stays as it is, whatever the rows say. */
  isFixed?: (known: Known) => boolean;
}

/**
 * The records with what each is about. Where one name in several rows changes a figure, the user says what is meant; different
 * ones get behind their names what tells them apart.
 */
export function withRepeats<Rec extends ParsedItem | ParsedParty, Known extends { name: string }>(
  recs: readonly Rec[],
  matchAll: (recs: readonly Rec[]) => Match<Known>[],
  context: Context<Known>,
  asking: Asking,
): { recs: readonly Rec[]; matches: Match<Known>[]; repeats: Repeats } {
  const { kind, isFixed } = context;
  const matches = matchAll(recs);
  const before = asToldBefore(recs, matches, context);
  if (before !== recs) return withRepeats(before, matchAll, context, asking);
  const figureOf = (rec: Partial<ParsedItem & ParsedParty>) => rec.balance ?? rec.stock;
  const pricesOf = ({ price, wholesale, mrp, cost }: Partial<ParsedItem>) => [price, wholesale, mrp, cost].join();
  const repeated = [...new Set(matches)]
    .filter(({ places, known }) => places.length > 1 && !(known && isFixed?.(known)))
    .map(({ places, known }) => ({ known, group: places.map((place) => recs[place]) }))
    .filter(({ group }) => group.filter(figureOf).length > 1 || new Set(group.map(pricesOf)).size > 1);
  const open = repeated.map(({ group }) => group);
  const hasFigures = open.some((group) => group.some(figureOf));
  if (open.length === 0) return { recs, matches, repeats: "add" };

  // Nobody knows which of them that is.
  const here = repeated.flatMap(({ known }) => (known ? quoted(known.name) : []));
  const beside = here.length > 0 ? `, beside ${firstOf(here, 1)} in the app` : "";
  const ways = tellingColumns(open, recs, context).map((columns) => {
    const textOf = textIn(columns);
    const apart = open.filter((group) => new Set(group.map(textOf)).size > 1).flat();
    const names = new Map(apart.map((rec) => [rec, joined(" ", rec.name, textOf(rec))]));
    const label = `They are different: ${firstOf([...new Set(names.values())].map(quoted), 2)}${beside}`;
    return { names, value: label, label };
  });

  const [example] = open;
  const isItems = kind === "items";
  const say = (value: Repeats, text: string, figure = 0) => {
    const shown = hasFigures ? `: ${quoted(example[0].name)} ${isItems ? figure : inr(figure)}` : "";
    return { value, label: text + shown };
  };
  const figures = example.flatMap((rec) => figureOf(rec) ?? []);
  const sum = roundPaise(sumOf(figures, (figure) => figure));
  const options = [
    ...(hasFigures ? [say("add", `Add up the ${isItems ? "stock" : "dues"}`, sum)] : []),
    ...(isItems ? [] : [say("first", "Only the first row counts", figures[0])]),
    say("last", "Only the last row counts", figures.at(-1)),
    ...ways,
  ];
  const [answer] = asking.ask({ text: `In several rows: ${firstOf(open.map(([{ name }]) => quoted(name)))}`, options });
  const picked = ways.find(({ value }) => value === answer);
  if (!picked) return { recs, matches, repeats: (answer as Repeats | undefined) ?? "add" };
  // Some may be alike even so.
  const renamed = recs.map((rec) => ({ ...rec, name: picked.names.get(rec) ?? rec.name }));
  return withRepeats(renamed, matchAll, context, asking);
}
