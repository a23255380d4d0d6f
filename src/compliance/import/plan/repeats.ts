import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { parseDate } from "@/documents/sheets/values";
import { type ColumnMap, type FieldKey, nameColumn } from "../columns/fields";
import { type Asking, firstOf, quoted } from "../questions";
import { normName } from "../rows/cells";
import type { ListRow } from "../rows/listRows";
import type { ParsedItem, ParsedParty } from "../rows/records";
import type { Match } from "./matchRecords";

/** What counts of an item or a party that stands in several rows: all of them together, one alone, or each for itself. */
export type Repeats = "add" | "first" | "last" | "each";

/** What changes with time tells nobody apart. */
const FIGURES: readonly FieldKey[] = [
  "stock",
  "value",
  "cost",
  "lowAt",
  "debit",
  "credit",
  "balance",
  "gstRate",
  "phone",
];

/** More columns are hardly those of a list. */
const MOST_COLUMNS = 20;

/**
 * What stands in the columns that tell all rows of one name apart: a size, a brand, a town; or else a price. There is nothing
 * where no column does.
 */
function tellingTexts(
  groups: readonly (readonly ListRow[])[],
  map: ColumnMap,
  nameAt?: number,
): ((row: ListRow) => string) | undefined {
  const rows = groups.flat();
  const figures = new Set([nameAt, ...FIGURES.map((key) => map[key])]);
  const width = rows.reduce((wide, { cells }) => Math.max(wide, cells.length), 0);
  const columns = [...Array(Math.min(width, MOST_COLUMNS)).keys()].filter((column) => !figures.has(column));
  const isText = (column: number) =>
    rows.some(({ cells }) => /\p{L}|\d\/\d/u.test(cells[column] ?? "") && !parseDate(cells[column]));
  const [texts, numbers] = [columns.filter(isText), [map.mrp, map.price].filter((column) => column !== undefined)];
  const pairs = texts.flatMap((one, at) => texts.slice(at + 1).map((other) => [one, other]));
  const textIn = (told: readonly number[]) => (row: ListRow) =>
    told
      .map((column) => row.cells[column])
      .filter(Boolean)
      .join(" ");
  return [...texts.map((one) => [one]), ...pairs, ...numbers.map((one) => [one])]
    .map(textIn)
    .find((textOf) =>
      groups.every((group) => new Set(group.map((row) => normName(textOf(row)))).size === group.length),
    );
}

/**
 * Asks what is meant by one name in several rows, wherever that changes a figure. Gives the answer, and with "each" the names
 * by which the rows are told apart.
 */
export function askRepeats<Rec extends ParsedItem | ParsedParty>(
  recs: readonly Rec[],
  matches: readonly Match<{ name: string }>[],
  { map, kind, known }: { map: ColumnMap; kind: "items" | "parties" | "suppliers"; known: readonly { name: string }[] },
  { ask }: Asking,
): { repeats: Repeats; names?: ReadonlyMap<Rec, string> } {
  const figureOf = (rec: ParsedItem | ParsedParty) => ("balance" in rec ? rec.balance : (rec as ParsedItem).stock);
  const pricesOf = ({ price, wholesale, mrp, cost }: ParsedItem) => [price, wholesale, mrp, cost];
  const groups = [...new Set(matches)].flatMap(({ places }) =>
    places.length > 1 ? [places.map((at) => recs[at])] : [],
  );
  const isOpen = (group: readonly Rec[]) =>
    group.filter(figureOf).length > 1 ||
    (kind === "items" && new Set(group.map((rec) => pricesOf(rec as ParsedItem).join())).size > 1);
  const open = groups.filter(isOpen);
  const usual = { repeats: kind === "items" ? "last" : "first" } as const;
  if (open.length === 0) return groups.some((group) => group.some(figureOf)) ? { repeats: "add" } : usual;

  const textOf = tellingTexts(open, map, nameColumn(map, kind));
  const names = new Map(
    open.flat().flatMap((rec) => {
      const text = textOf?.(rec) ?? "";
      return normName(rec.name).includes(normName(text)) ? [] : [[rec, `${rec.name} ${text}`]];
    }),
  );
  const here = new Set(known.map(({ name }) => normName(name)));
  // They were told apart before.
  if (names.size > 0 && [...names.values()].every((name) => here.has(normName(name))))
    return { repeats: "each", names };

  const [example] = open;
  const shown = (figure = 0) => `${quoted(example[0].name)} ${kind === "items" ? figure : inr(figure)}`;
  const hasFigures = open.some((group) => group.some(figureOf));
  const options: { value: Repeats; label: string }[] = [
    { value: "last", label: `Only the last row counts${hasFigures ? `: ${shown(figureOf(example.at(-1)!))}` : ""}` },
  ];
  if (kind !== "items")
    options.unshift({ value: "first", label: `Only the first row counts: ${shown(figureOf(example[0]))}` });
  if (hasFigures) {
    const sum = shown(roundPaise(sumOf(example, figureOf)));
    options.unshift({ value: "add", label: `Add up the ${kind === "items" ? "stock" : "dues"}: ${sum}` });
  }
  if (names.size > 0)
    options.push({ value: "each", label: `They are different: ${firstOf([...names.values()].map(quoted), 2)}` });
  const [answer] = ask({
    text: `In several rows: ${firstOf(open.map(([{ name }]) => quoted(name)))}`,
    options,
  });
  return { repeats: answer ?? (hasFigures ? "add" : "last"), ...(answer === "each" && { names }) };
}
