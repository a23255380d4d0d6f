import type { Grid } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import { isPhone } from "../rows/cells";
import type { ColumnQuestion } from "./columnQuestions";
import { type ColumnMap, IMPORT_FIELDS, type ImportKind } from "./fields";
import { columnsIn, exampleIn, headingsOf } from "./headings";
import { type HeaderGuess, isKnownHeading, normHeader } from "./matchColumns";
import { isDesign, withItemCodes } from "./toldByCells";
import { inKnownWords } from "./words";

/** What a column says of each row, apart for each size and colour: those of one shirt share its name. */
function ownTexts(rows: Grid, column: number, { size = -1, colour = -1 }: ColumnMap): Set<string> {
  const named = rows.filter((cells) => cells[column]);
  return new Set(named.map((cells) => [column, size, colour].map((at) => cells[at] ?? "").join("\n")));
}

/** Names are texts of which nearly each is another. Those of people have no digits. */
export function nameQuestion(grid: Grid, headerRow: number, map: ColumnMap, kind: ImportKind): ColumnQuestion[] {
  const headings = headingsOf(grid, headerRow);
  // Where the names of items have no heading, the prices are still to be picked too.
  if (kind === "items" && headings.some((text) => /^\P{L}*\p{Nd}/u.test(text))) return [];
  const rows = grid.slice(headerRow + 1);
  const isName = (text: string) =>
    kind === "items"
      ? /[\p{L}\p{M}]{3}/u.test(text) && parseNum(text).n === undefined
      : /^[^\p{Nd}@]*\p{L}[^\p{Nd}@]*$/u.test(text);
  const holds = (column: number, is: (text: string) => boolean, sizes: ColumnMap = {}) => {
    const filled = rows.filter((cells) => cells[column]);
    const fitting = filled.filter((cells) => is(cells[column]));
    // A customer may have several bills.
    return (kind === "bills" ? 4 : 2) * ownTexts(fitting, column, sizes).size > filled.length;
  };
  const isKnown = kind !== "items" || headings.length > 0;
  const free = columnsIn(rows).filter((column) => isKnown && !Object.values(map).includes(column));
  const phone = map.phone ?? free.find((column) => !headings[column] && holds(column, isPhone));
  const columnsOf = (is: (text: string) => boolean, sizes?: ColumnMap) =>
    free.filter((column) => free.length + Object.keys(map).length > 1 && holds(column, is, sizes));
  const mayBeNames = [columnsOf(isName), columnsOf(isName, map), kind === "items" ? columnsOf(isDesign, map) : []];
  const named = mayBeNames.find(({ length }) => length > 0) ?? [];
  // Bearings are called by their numbers, which are longer than those of the rows.
  const numbered = free.filter(
    (column) =>
      rows.every((cells) => !cells[column] || cells[column].length > 2) &&
      holds(column, (text) => /^\p{Nd}+$/u.test(text)),
  );
  const withNames = (column: number): ColumnMap =>
    kind === "items"
      ? withItemCodes({ ...map, name: column }, headings.map(normHeader), rows)
      : { ...map, ...(phone !== undefined && { phone }), [IMPORT_FIELDS[kind][0].key]: column };
  const answers = (named.length > 0 || kind !== "items" ? named : numbered.slice(0, 1)).map((column) => ({
    label: headings[column] ? `“${headings[column]}”` : `The one with ${exampleIn(grid, headerRow, column)}`,
    map: withNames(column),
  }));
  if (answers.length === 0) return [];
  return [{ label: "Which column has the names?", answers: [...answers, { label: "None of these", map }] }];
}

/**
 * Where a single column can hold the names, or only the first of several is called a name, it does, and the page shows it.
 * That of bills may repeat them, and one that is known for something else, as a "Supplier" of items, is to be asked about.
 */
export function withOnlyNames<Guess extends HeaderGuess>(guess: Guess, grid: Grid, kind: ImportKind): Guess {
  const { headerRow, map } = guess;
  const key = IMPORT_FIELDS[kind][0].key;
  const { [key]: nameAt, ...others } = map;
  const isNumbered =
    nameAt !== undefined && !grid.some((cells, row) => row > headerRow && /\p{L}/u.test(cells[nameAt] ?? ""));
  // "#1088" below "Name", or "100234" below "Customer", is no name where another column has some.
  if (kind !== "items" && isNumbered && nameQuestion(grid, headerRow, others, kind).length > 0)
    return withOnlyNames({ ...guess, map: others }, grid, kind);
  const answers =
    map[key] === undefined && kind !== "bills" ? nameQuestion(grid, headerRow, map, kind)[0]?.answers : [];
  const headings = headingsOf(grid, headerRow);
  const isCalledName = ({ map: columns }: { map: ColumnMap }) =>
    /\b(?:name|title)\b/.test(inKnownWords(normHeader(headings[columns[key] ?? -1] ?? "")));
  if (!answers || (answers.length !== 2 && answers.findLastIndex(isCalledName) !== 0)) return guess;
  const column = answers[0].map[key]!;
  const records = grid.slice(headerRow + 1).filter((cells) => cells.filter(Boolean).length > 1);
  const names = ownTexts(
    records.filter((cells) => /\p{L}/u.test(cells[column] ?? "")),
    column,
    map,
  );
  // Sizes and colours may stand below the name that they share.
  const named = records.filter((cells) => cells[column] || map.sku !== undefined);
  const isSure = !isKnownHeading(headings[column] ?? "") && 10 * names.size >= 9 * named.length;
  return isSure ? { ...guess, map: answers[0].map } : guess;
}
