import { groupBy } from "@/base/lists";
import { type ColumnMap, IMPORT_FIELDS, IMPORT_KINDS, type ImportKind, OTHER_FIGURES } from "./fields";
import { normHeader, wordsOf } from "./words";

/** A wrong file can be one line with a hundred thousand commas. */
export const MOST_COLUMNS = 700;

interface Alias {
  words: string[];
  wholes: string[];
  /** "Rate" may be a part of anything, but "purchase rate" and "quantity" say what they mean also among other words. */
  isClear: boolean;
}

/** What two headings have alike that say the same. Old programs write PARTYNAME and SALERATE. */
const wholesOf = (text: string) => [wordsOf(text).join(" "), normHeader(text).replaceAll(" ", "")];

const ALIASES = new Map(
  IMPORT_KINDS.flatMap(({ value }) =>
    IMPORT_FIELDS[value].map((field) => [
      field,
      field.aliases.map((text): Alias => ({
        words: wordsOf(text),
        wholes: wholesOf(text),
        isClear: /.{5}|^(?:mrp|hsn|cost)$/.test(text),
      })),
    ]),
  ),
);

const OTHERS = new Set(wordsOf(OTHER_FIGURES));

/** "Closing Balance Quantity" has the closing quantity, but "Inwards Quantity" is another one than the quantity. */
const holds = (heading: readonly string[], { words, isClear }: Alias) =>
  isClear &&
  words.every((word) => heading.includes(word)) &&
  !heading.some((word) => OTHERS.has(word) && !words.includes(word));

/** Gives each field its column: first those whose headings say just that, then those that say it among other words. */
export function matchColumns(headings: readonly string[], kind: ImportKind): ColumnMap {
  const named = headings.slice(0, MOST_COLUMNS).map(wordsOf);
  const called = groupBy(
    [...named.keys()].flatMap((column) => wholesOf(headings[column]).map((whole) => ({ whole, column }))),
    ({ whole }) => whole,
  );
  const free = new Set([...named.keys()].filter((column) => named[column].length > 0));
  const map: ColumnMap = {};
  const ways = [
    ({ wholes }: Alias) =>
      wholes.flatMap((whole) => called.get(whole) ?? []).find(({ column }) => free.has(column))?.column,
    (alias: Alias) => [...free].find((column) => holds(named[column], alias)),
  ];
  for (const columnOf of ways)
    for (const field of IMPORT_FIELDS[kind])
      for (const alias of ALIASES.get(field)!) {
        const column = map[field.key] === undefined ? columnOf(alias) : undefined;
        if (column === undefined) continue;
        map[field.key] = column;
        free.delete(column);
      }
  // What goods were worth at the start tells nothing of the number that is left today.
  if (named[map.stock ?? -1]?.includes("opening"))
    map.value ??= [...free].find((column) => named[column].join(" ") === "opening value");
  return withoutParts(map, named);
}

/** Leaves out the columns that another one has in it already. */
function withoutParts(map: ColumnMap, named: readonly string[][]): ColumnMap {
  const { debit, credit, balance, amount, bill, paid, ...others } = map;
  // "You'll get" is what is left today, too.
  const areClosing = named[debit ?? credit ?? -1]?.some((word) => word === "closing" || word === "ll");
  const isTotal = balance !== undefined && !areClosing;
  const parts: ColumnMap = {
    ...others,
    ...(isTotal ? { balance } : { debit, credit }),
    ...(amount === undefined ? { amount: bill, paid } : { amount, bill }),
  };
  return Object.fromEntries(Object.entries(parts).filter(([, column]) => column !== undefined));
}
