import { inr } from "@/base/money";
import type { Cells } from "@/documents/sheets/grid";
import { roundQty4 } from "@/store/sales/returns";
import { type ColumnMap, IMPORT_FIELDS, type ImportKind, nameColumn } from "../columns/fields";
import { matchColumns } from "../columns/matchColumns";
import { SUMMED } from "../columns/sumColumn";
import { isHeadingWord } from "../columns/words";
import { isNoCode } from "./cells";
import { likelyTitles, surelyTitles } from "./groupTitles";
import { HEADING_AGAIN, isBare } from "./nextList";
import { addedBelow, checkTotals, closingSum, doubtfulRows } from "./ownTotals";
import { summedIn } from "./records";
import { sheetRow } from "./sheetRow";
import { hasOwnCells, isUnnamedTotal, sumOfRows } from "./totalLines";

export interface ListCheck {
  /** The rows that are no records of the list, each with what to say of it. */
  others: ReadonlyMap<Cells, string>;
  /** The names of those that are the sums of groups. */
  sums: string[];
  /** The names of those that stand above groups, which nothing else in the file proves. */
  titles: string[];
  /** The rows that may be sums of others. Only the user knows. */
  doubtful: ReadonlySet<Cells>;
  /** The rows with nothing but a name, in a list that may have groups. */
  bare: ReadonlySet<Cells>;
  /** What to say where a total does not come out. */
  remarks: string[];
  /** Whether the rows with a name, and no others, make the file's own total. */
  isProven: boolean;
}

/** Holds a list against its own totals, all as the file has it, before anything is left out. */
export function checkList(
  rows: readonly Cells[],
  kind: ImportKind,
  map: ColumnMap,
  isTotalLine: (cells: Cells) => boolean,
): ListCheck {
  const nameAt = nameColumn(map, kind);
  const nameIn = (cells: Cells) => cells[nameAt ?? -1] ?? "";
  const totals = findTotals(rows, kind, map, isTotalLine);
  const { list, closing, isFoot, isOnTop, differences, isProven } = totals;

  const remarks = differences.map(({ place, total, sum }) => {
    const key = SUMMED[kind][place];
    const shown = key === "stock" ? roundQty4 : inr;
    const { label } = IMPORT_FIELDS[kind].find((field) => field.key === key)!;
    return `${label}: the file's own total is ${shown(total)}, but its rows come to ${shown(sum)}.`;
  });
  if (nameAt !== undefined && totals.needsUnnamed)
    remarks.push("Rows without a name are part of the file's own total, but are left out. Write the names in first.");

  const others = new Map<Cells, string>();
  const leaveOut = (those: readonly Cells[], as: string) => {
    for (const cells of those) others.set(cells, `"${nameIn(cells)}" taken for the ${as}, skipped`);
  };
  const groups = Array.from(totals.groups, ({ cells }) => cells);
  leaveOut(groups, "sum of its group");
  if (closing) leaveOut([closing], "sum of the list");
  const sums = [...others.keys()].map(nameIn).filter(Boolean);
  const foot = isOnTop ? -1 : rows.findLastIndex(isFoot);
  const titles = surelyTitles(rows.slice(0, foot + 1), (cells) => isFoot(cells) || others.has(cells));
  leaveOut(titles, "title of its group");
  // "Printed on 31-3-26", below the total or in a paragraph of its own.
  const last = rows.findLastIndex((cells) => cells.filter(Boolean).length > 1);
  const end = foot < 0 && last >= 0 && !rows[last + 1]?.some(Boolean) ? last : foot;
  const tail = end < 0 ? [] : rows.slice(end + 1);
  const isSigned = (cells: Cells) => !tail.includes(HEADING_AGAIN) && !cells.some((text) => /\p{Nd}/u.test(text));
  for (const cells of tail) if (isBare(cells) || isSigned(cells)) others.set(cells, "Below the list, skipped");

  const isNamed = (cells: Cells) => nameIn(cells) && !isTotalLine(cells) && !others.has(cells);
  const areas = likelyTitles(rows.filter(isNamed));
  leaveOut(areas, "title of its group");
  const named = rows.filter(isNamed);
  const likelySums = remarks.length > 0 ? [] : doubtfulRows(list, totals.groups).map(({ cells }) => cells);
  // "Total Receivable" may end a list, but "Total Gas Agency" is a name.
  const isNoTotal = (cells: Cells) => hasOwnCells(cells, map) || !isTotalOf(nameIn(cells), kind);
  const ending = isProven ? [] : named.slice(named.findLastIndex(isNoTotal) + 1);
  // "Total Items : 5"
  leaveOut(
    ending.filter((cells) => isBare(cells) && /\p{Nd}\W*$/u.test(nameIn(cells))),
    "count of the list",
  );
  // Nothing below the total is surely a record, unless the list goes on there on a new page.
  const added = addedBelow(list);
  const total = isOnTop ? -1 : rows.slice(0, added && rows.indexOf(added.cells)).findLastIndex(isFoot);
  const below = new Set(total < 0 ? [] : rows.slice(total + 1));
  const footer = below.has(HEADING_AGAIN) ? [] : named.filter((cells) => below.has(cells) && !hasOwnCells(cells, map));
  const doubtful = new Set(
    [...likelySums, ...ending, ...footer].filter((cells) => nameIn(cells) && !others.has(cells)),
  );

  const mayHoldTitles =
    groups.length + titles.length + areas.length + doubtful.size > 0 || named.slice(0, 1).some(isBare);
  const isEmpty = (cells: Cells) =>
    Object.values(map).every((column) => column === nameAt || isNoCode(cells[column] ?? ""));
  const bare = new Set(named.filter((cells) => mayHoldTitles && isEmpty(cells) && !doubtful.has(cells)));
  return { others, sums, titles: areas.map(nameIn), doubtful, bare, remarks, isProven };
}

/** Whether a name says what it is the total of, in a word that a heading may have. */
const isTotalOf = (name: string, kind: ImportKind) =>
  /\btotal\b/i.test(name) &&
  (name.split(/\W+/).some((word) => !/^total$/i.test(word) && isHeadingWord(word)) ||
    Object.keys(matchColumns([name], kind)).length > 0);

/**
 * Finds the totals of a list, whatever they are called and wherever they stand, and compares its rows with them. `closing`
 * is the sum of the list where only its figure tells it. `needsUnnamed` says that a total comes out only with the rows that
 * have no name.
 */
function findTotals(rows: readonly Cells[], kind: ImportKind, map: ColumnMap, isTotalLine: (cells: Cells) => boolean) {
  const nameIn = (cells: Cells) => cells[nameColumn(map, kind) ?? -1] ?? "";
  const isCalledTotal = (cells: Cells) =>
    nameIn(cells) ? sumOfRows(nameIn(cells)) === "above" && isTotalLine(cells) : isUnnamedTotal(cells);
  const figures = new Map(rows.map((cells) => [cells, summedIn(sheetRow(cells, kind, map), kind)]));
  const isWordless = (cells: Cells) => !nameIn(cells) && !hasOwnCells(cells, map) && figures.get(cells)!.some(Boolean);
  const isHead = (cells: Cells) => sumOfRows(nameIn(cells)) === "below" && isTotalLine(cells);
  const listWith = (isTotal: (cells: Cells) => boolean) =>
    rows
      .filter((cells) => isTotal(cells) || !isTotalLine(cells))
      .map((cells) => ({
        cells,
        figures: figures.get(cells)!,
        isTotal: isTotal(cells),
        // An MRP has no sum.
        isRecord: hasOwnCells(cells, map) || !isNoCode(cells[map.mrp ?? -1] ?? ""),
      }))
      .filter((row) => row.figures.some(Boolean));

  const closing = closingSum(listWith(isCalledTotal))?.cells;
  const isNamedTotal = (cells: Cells) => cells === closing || isCalledTotal(cells);
  // Many write the sum of a list below it without a word.
  const isTotal = (cells: Cells) => isNamedTotal(cells) || isWordless(cells);
  const isFoot = checkTotals(listWith(isTotal)).differences.length > 0 ? isNamedTotal : isTotal;
  // Without a total, the "Sundry Debtors" above the customers is that of the list.
  const footed = listWith(isFoot);
  const list = footed.some((row) => row.isTotal) ? footed : listWith(isHead);
  const isOnTop = list[0]?.isTotal && !list.at(-1)?.isTotal;
  const ordered = isOnTop ? list.toReversed() : list;
  // Rows without a name may be the parts of those with one, or belong to the list.
  const ofNamed = checkTotals(ordered.filter((row) => row.isTotal || nameIn(row.cells)));
  const { groups, differences } = ofNamed.differences.length > 0 ? checkTotals(ordered) : ofNamed;
  const needsUnnamed = ofNamed.differences.length > 0 && differences.length === 0;
  return { list, groups, closing, isFoot, isOnTop, differences, needsUnnamed, isProven: ofNamed.isProven };
}
