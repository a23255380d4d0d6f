import { comesOut, findGroups, likelySums } from "./groupRows";

/** What is added up in a row, each figure in the same place in all rows. */
type Figures = readonly (number | undefined)[];

interface SummedRow {
  figures: Figures;
  /** It says what rows above it come to. */
  isTotal: boolean;
  /** It has a code, a phone or the like, which no sum has. */
  isRecord: boolean;
}

/** A total of the file that its rows do not make. */
interface Difference {
  place: number;
  total: number;
  sum: number;
}

const sumsOf = (rows: readonly Figures[]): number[] =>
  (rows[0] ?? []).map((_, place) => rows.reduce((sum, figures) => sum + (figures[place] ?? 0), 0));

const compare = ({ figures }: SummedRow, sums: readonly number[]): Difference[] =>
  figures.flatMap((total, place) => {
    const sum = sums[place] ?? 0;
    return total && !comesOut(total, sum) ? [{ place, total, sum }] : [];
  });

const figuresAt = (rows: readonly SummedRow[], place: number) =>
  rows.map(({ figures, isRecord }) => ({ figure: figures[place] ?? 0, isRecord }));

/** The rows without which the others make a total, where they must be sums themselves. */
function groupsIn<Row extends SummedRow>(rows: readonly Row[], total: Row): Row[] | undefined {
  for (const [place, figure] of total.figures.entries()) {
    const found = figure && findGroups(figuresAt(rows, place), figure);
    if (!found) continue;
    const groups = rows.filter((_, row) => found.has(row));
    const others = rows.filter((_, row) => !found.has(row)).map(({ figures }) => figures);
    if (compare(total, sumsOf(others)).length === 0) return groups;
  }
  return undefined;
}

/**
 * Compares the totals of a list with its rows as they stand in the file. A total is the sum of the rows since the total
 * before it, or of all rows above it. Where it comes out only without the sums of groups, it tells which rows these are.
 * `isProven` says that every other row is a part of a total that comes out.
 */
export function checkTotals<Row extends SummedRow>(list: readonly Row[]) {
  const groups = new Set<Row>();
  let differences: Difference[] = [];
  const sections = sectionsOf(list);
  const sums = sections.map(({ rows }) => sumsOf(rows.map(({ figures }) => figures)));
  const sumsSoFar: number[][] = [];
  for (const own of sums) sumsSoFar.push(sumsOf([own, sumsSoFar.at(-1) ?? []]));

  const last = sections.findLastIndex(({ totals }) => totals.length > 0);
  for (let at = last; at >= 0; at--) {
    const { rows, totals } = sections[at];
    // Of several totals below each other, as the net below the gross, one that comes out is enough.
    const make = (those: readonly number[]) => totals.some((total) => compare(total, those).length === 0);
    const without = (those: readonly Row[]) => {
      const found = totals.map((total) => groupsIn(those, total)).find(Boolean);
      for (const group of found ?? []) groups.add(group);
      return found !== undefined;
    };
    if (make(sums[at]) || without(rows)) continue;
    if (make(sumsSoFar[at])) break;
    // Only for the last total: in a list of many pages, each of them would go through all rows again.
    if (at === last && at > 0 && without(sections.slice(0, at + 1).flatMap((section) => section.rows))) break;
    if (differences.length > 0) continue;
    const [ofSection, ofList] = [sums[at], sumsSoFar[at]].map((those) => compare(totals[0], those));
    const gap = ([{ total, sum }]: Difference[]) => Math.abs(Math.abs(total) - Math.abs(sum));
    differences = gap(ofSection) < gap(ofList) ? ofSection : ofList;
  }
  const isProven = differences.length === 0 && last >= 0 && last === sections.length - 1;
  return { groups, differences, isProven };
}

/** The rows that only the user can tell from sums: those that no total of the file speaks of. */
export function doubtfulRows<Row extends SummedRow>(list: readonly Row[], groups: ReadonlySet<Row>): readonly Row[] {
  const records = list.filter((row) => !row.isTotal && !groups.has(row));
  if (records.length === 0 || list.at(-1)!.isTotal) return [];
  // The value of a stock says more than its quantities, which may be in several units.
  const place = records[0].figures.findLastIndex((_, at) => records.some(({ figures }) => figures[at]));
  return likelySums(figuresAt(records, place), !list.some(({ isTotal }) => isTotal)).map((row) => records[row]);
}

/** So many different figures come to that of another row by no chance. */
const NO_CHANCE = 8;

/** In a list without a total, the row near its end that is the sum of all above it, whatever it is called: "Kul" or "Jod". */
export function closingSum<Row extends SummedRow>(list: readonly Row[]): Row | undefined {
  if (list.some(({ isTotal }) => isTotal)) return undefined;
  const parts = new Set<number | undefined>();
  let sums: number[] = [];
  return list.find((row, at) => {
    const isSum = 2 * at >= list.length && parts.size >= NO_CHANCE && !row.isRecord && compare(row, sums).length === 0;
    parts.add(row.figures.find(Boolean));
    sums = sumsOf([row.figures, sums]);
    return isSum;
  });
}

/** What stands between two totals, as "Cash in hand": the second only adds it to the list, which the first ends. */
export function addedBelow<Row extends SummedRow>(list: readonly Row[]): Row | undefined {
  const sections = sectionsOf(list);
  const isOwn = ({ rows, totals }: (typeof sections)[number]) =>
    totals.some((total) => compare(total, sumsOf(rows.map(({ figures }) => figures))).length === 0);
  const last = sections.pop();
  const isAdded = last?.totals[0] && sections.length > 0 && !isOwn(last) && sections.every(isOwn);
  return isAdded ? last.rows[0] : undefined;
}

/** The rows between the totals of a list, each time with the totals that follow them. */
function sectionsOf<Row extends SummedRow>(list: readonly Row[]) {
  const sections: { rows: Row[]; totals: Row[] }[] = [];
  for (const row of list) {
    if (sections.length === 0 || (!row.isTotal && sections.at(-1)!.totals.length > 0))
      sections.push({ rows: [], totals: [] });
    const { rows, totals } = sections.at(-1)!;
    (row.isTotal ? totals : rows).push(row);
  }
  return sections;
}
