import { joined } from "@/base/dotted";
import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { parseDate } from "@/documents/sheets/values";
import type { ColumnMap } from "../columns/fields";
import { type Asking, firstOf, quoted } from "../questions";
import { normName } from "../rows/cells";
import { type ListRow, unreadColumns } from "../rows/listRows";
import type { ParsedItem, ParsedParty } from "../rows/records";
import type { Match } from "./matchRecords";

/** What counts of an item or a party that stands in several rows: all of them together, one alone, or each for itself. */
export type Repeats = "add" | "first" | "last" | "each";

/** More columns of words are hardly those of a list. */
const MOST_COLUMNS = 12;

/** What stands in the columns that tell most names apart which several rows have: a size, a brand, a town; or else a price. */
function tellingTexts(groups: readonly (readonly ListRow[])[], map: ColumnMap): (row: ListRow) => string {
  const rows = groups.flat();
  const isText = (column: number) =>
    rows.some(({ cells }) => /\p{L}|\d\/\d/u.test(cells[column] ?? "") && !parseDate(cells[column]));
  const own = [map.category, map.address, map.unit, map.sku].filter((column) => column !== undefined);
  const words = [...unreadColumns(rows, map), ...own].filter(isText).slice(0, MOST_COLUMNS);
  const pairs = words.flatMap((one, at) => words.slice(at + 1).map((other) => [one, other]));
  const prices = [map.mrp, map.price].flatMap((column) => (column === undefined ? [] : [[column]]));
  const textIn = (columns: readonly number[]) => (row: ListRow) =>
    joined(" ", ...columns.map((column) => row.cells[column]));
  const isTold = (textOf: (row: ListRow) => string) => (group: readonly ListRow[]) =>
    new Set(group.map(textOf)).size === group.length;
  const ways = [...words.map((one) => [one]), ...pairs, ...prices].map(textIn);
  const told = ways.map((textOf) => groups.slice(0, 200).filter(isTold(textOf)).length);
  const best = ways[told.indexOf(Math.max(...told))];
  const isApart = new Set(best && groups.filter(isTold(best)).flat());
  return (row) => (isApart.has(row) ? best(row) : "");
}

/** "T-Shirt" has no "S" in it. */
const inWords = (text: string) => ["", ...(text.toLowerCase().match(/[\p{L}\p{M}\p{N}./-]+/gu) ?? []), ""].join(" ");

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
  matches = matchAll(recs),
): { recs: readonly Rec[]; matches: Match<Known>[]; repeats: Repeats } {
  const { map, kind, existing, isFixed } = context;
  const figureOf = (rec: ParsedItem | ParsedParty) => ("balance" in rec ? rec.balance : (rec as ParsedItem).stock);
  const pricesOf = ({ price, wholesale, mrp, cost }: ParsedItem) => [price, wholesale, mrp, cost].join();
  const groups = [...new Set(matches)]
    .filter(({ places, known }) => places.length > 1 && !(known && isFixed?.(known)))
    .map(({ places }) => places.map((place) => recs[place]));
  const open = groups.filter(
    (group) =>
      group.filter(figureOf).length > 1 ||
      (kind === "items" && new Set(group.map((rec) => pricesOf(rec as ParsedItem))).size > 1),
  );
  const hasFigures = groups.some((group) => group.some(figureOf));
  const usual = hasFigures ? "add" : kind === "items" ? "last" : "first";
  if (open.length === 0) return { recs, matches, repeats: usual };

  const textOf = tellingTexts(open, map);
  const names = new Map(
    open.flat().flatMap((rec) => {
      const text = textOf(rec);
      return inWords(rec.name).includes(inWords(text)) ? [] : [[rec, `${rec.name} ${text}`]];
    }),
  );
  const here = new Set(existing.map(({ name }) => normName(name)));
  const wereTold = names.size > 0 && [...names.values()].every((name) => here.has(normName(name)));

  const [example] = open;
  const shown = (figure = 0) =>
    hasFigures ? `: ${quoted(example[0].name)} ${kind === "items" ? figure : inr(figure)}` : "";
  const sum = roundPaise(sumOf(example, figureOf));
  const options: (false | { value: Repeats; label: string })[] = [
    hasFigures && { value: "add", label: `Add up the ${kind === "items" ? "stock" : "dues"}${shown(sum)}` },
    kind !== "items" && { value: "first", label: `Only the first row counts${shown(figureOf(example[0]))}` },
    { value: "last", label: `Only the last row counts${shown(figureOf(example.at(-1)!))}` },
    names.size > 0 && { value: "each", label: `They are different: ${firstOf([...names.values()].map(quoted), 2)}` },
  ];
  const question = {
    text: `In several rows: ${firstOf(open.map(([{ name }]) => quoted(name)))}`,
    options: options.filter((option) => option !== false),
  };
  const answer = wereTold ? "each" : asking.ask(question)[0];
  if (answer !== "each") return { recs, matches, repeats: answer ?? usual };
  // Some may be alike even so.
  const renamed = recs.map((rec) => ({ ...rec, name: names.get(rec) ?? rec.name }));
  return withRepeats(renamed, matchAll, context, asking);
}
