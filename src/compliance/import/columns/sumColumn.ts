import { monthNumber } from "@/base/dates";
import { groupBy } from "@/base/lists";
import { type Cells, type Grid, sampleOf } from "@/documents/sheets/grid";
import { parseNum } from "@/documents/sheets/values";
import { type ColumnMap, type FieldKey, type ImportKind, nameColumn } from "./fields";
import { monthCalled } from "./periods";
import { withBoth } from "./sides";
import { inKnownWords } from "./words";

/** What a list adds up, advances too: dues, or the stock and its value. Rates have no sum. */
export const SUMMED: Record<ImportKind, readonly FieldKey[]> = {
  items: ["stock", "value"],
  parties: ["balance"],
  suppliers: ["balance"],
  bills: ["amount"],
};

/** The stock by place or by size. */
export const PLACE = /\b(?:shop|dukan|godown|store|warehouse|branch)\b|^\d?x*[sml]$/;
/** What else a list may have for each place. */
const NO_STOCK_THERE =
  /\b(?:total|price|cost|mrp|value|amount|gst|no|name|code|min|max|low|reorder|opening|old|sold|sale|purchase|received|issued?|transfer\w*|order\w*|damaged?)\b| (?:in|out)$/;
export const isStockOfPlace = (heading: string) => PLACE.test(heading) && !NO_STOCK_THERE.test(inKnownWords(heading));
/** The dues by age: "Current", "31-60", "Above 90 days", "3-6 months". */
const AGE =
  /^(?:current|not due|at date|older|on account|(?:(?:up ?to|above|over|more than|below|under|less than|within) )?\d{1,3}(?: (?:to )?\d{1,3})?(?: (?:days|months?|din|दिन))?(?: and (?:over|above))?)$/;
const MONEY = /^(?:outstanding|balance|dues?|amount|amt) | (?:outstanding|balance|dues?|amount|amt|rs|inr)$/g;
export const isAge = (heading: string) => AGE.test(heading) || AGE.test(heading.replace(MONEY, ""));
/** Whether a part of the dues is that of an age or a month. */
export const isPeriod = (heading: string) => isAge(heading) || monthNumber(heading.slice(0, 3)) > 0;
/** Other numbers side by side may be months. */
const DAYS = /\b(?:30|45|60|90|days|months?)\b/;
/** "29" beside "30" are days of a month. */
const isDayOfMonth = (heading: string, column: number, headings: readonly string[]) =>
  AGE.test(heading) && Number(headings[column + 1]) === Number(heading) + 1;
const areAges = (headings: readonly string[]) =>
  headings.some((heading) => isAge(heading) && DAYS.test(heading)) && !headings.some(isDayOfMonth);

/** The first of such columns, with those side by side with it. */
function sideBySide(headings: readonly string[], isPart: (heading: string) => boolean): number[] {
  const first = headings.findIndex(isPart);
  const behind = headings.findIndex((heading, column) => column > first && !isPart(heading));
  return first < 0 ? [] : [...headings.keys()].slice(first, behind < 0 ? undefined : behind);
}

/** The columns that have the stock by place or by size, or the dues by age or by month. */
export const partsOfSum = (headings: readonly string[], kind: ImportKind) =>
  sideBySide(
    headings,
    kind === "items" ? isStockOfPlace : areAges(headings) ? isAge : (heading) => monthCalled(heading) > 0,
  );

/** What the column is called that adds them up where the file does not. */
export const titleOfTotal = (first: string, last: string) => `Total of ${first} to ${last}`;

const figureIn = (text = "") => (["", "-"].includes(text) ? 0 : (parseNum(text).n ?? NaN));

/** The columns that a running balance adds up from row to row: what was billed, and what was taken off. */
export function runningSumOf(
  rows: readonly Cells[],
  balance: number,
  nameAt = -1,
): [billed: number, paid?: number] | undefined {
  const lines = sampleOf(rows).filter((cells) => figureIn(cells[balance]));
  const columns = new Set(lines.slice(0, 9).flatMap((cells) => [...cells.keys()]));
  const others = [...columns].filter((column) => column !== balance && lines.some((cells) => figureIn(cells[column])));
  // Each party may have its own, and the latest entry may stand first.
  const byParty = [...groupBy(lines, (cells) => cells[nameAt]).values()].flat();
  const orders = [lines, byParty].flatMap((order) => [order, order.toReversed()]);
  function isAddedUp(billed: number, paid = -1) {
    return orders.some((order) => {
      let steps = 0;
      const fits = (cells: readonly string[], at: number) => {
        const move = figureIn(cells[billed]) - figureIn(cells[paid]);
        const before = figureIn(order[at - 1]?.[balance]);
        const isSum = (figure: number) => Math.abs(figure - figureIn(cells[balance])) < 0.005;
        const goesOn = Boolean(before) && isSum(before + move);
        if (goesOn && move) steps++;
        // It begins anew with each party, whose sum may stand below, and the total of the list may stand at an end.
        return goesOn || isSum(move) || [0, order.length - 1].includes(at);
      };
      return order.every(fits) && steps > 1;
    });
  }
  for (const billed of others) {
    if (isAddedUp(billed)) return [billed];
    const paid = others.find((other) => other !== billed && isAddedUp(billed, other));
    if (paid !== undefined) return [billed, paid];
  }
  return undefined;
}

/** A balance that runs down the page is that of all rows so far: each row owes only what it adds to it. */
function withoutRunningSum(map: ColumnMap, rows: Grid, kind: ImportKind): ColumnMap {
  const [key] = SUMMED[kind];
  const [billed, paid] =
    (kind !== "items" && map[key] !== undefined && runningSumOf(rows, map[key], nameColumn(map, kind))) || [];
  if (billed === undefined) return map;
  const own = { ...map, [key]: billed };
  return paid === undefined ? own : withBoth(own, paid, kind);
}

/** Where no heading names the dues or the stock, they are the column that is in every row the sum of its parts beside it. */
export function withSums(named: ColumnMap, headings: readonly string[], rows: Grid, kind: ImportKind): ColumnMap {
  const map = withoutRunningSum(named, rows, kind);
  const [key] = SUMMED[kind];
  if (kind !== "items" && !areAges(headings)) return map;
  const parts = partsOfSum(headings, kind);
  if (parts.length === 0) return map;
  const [first, last] = [parts[0], parts.at(-1)!];
  const added = headings.indexOf(titleOfTotal(headings[first], headings[last]).toLowerCase());
  if (added >= 0) {
    const { paid: _, debit: __, credit: ___, ...others } = map;
    return { ...others, [key]: added };
  }
  if ((map[key] ?? map.debit ?? map.credit) !== undefined) return map;

  const partsIn = (cells: readonly string[]) => parts.map((column) => figureIn(cells[column]));
  const isSum = (column: number) =>
    !Object.values(map).includes(column) &&
    rows.every((cells) => {
      const sum = partsIn(cells).reduce((so, part) => so + part, 0);
      return Math.abs(sum - figureIn(cells[column])) < 0.005;
    });
  // One part alone proves nothing.
  const total = rows.some((cells) => partsIn(cells).filter(Boolean).length > 1)
    ? [last + 1, first - 1].find(isSum)
    : undefined;
  return total === undefined ? map : { ...map, [key]: total };
}
