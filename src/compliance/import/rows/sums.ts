import { counted } from "@/base/counted";
import { firstOf, joined } from "@/base/dotted";
import { groupBy, sumOf } from "@/base/lists";
import { roundPaise } from "@/base/money";
import { CALLED_TOTAL, saysTotal } from "../columns/rowKinds";
import { type ColumnMap, textsOfKind } from "../columns/fields";
import { type Asking, quoted } from "../questions";
import { isNoCode } from "./cells";
import { type ListRow, type ReadColumns, remark, type RowNote } from "./listRows";
import { sumShown } from "./records";

/** The rows of the list itself, and what its own total says of them. */
export interface Listed {
  rows: readonly ListRow[];
  /** The file's own total, where it has one. */
  total?: number;
}

interface Figured {
  figure: number;
  /** The row has a phone, a price or the like, which no sum has. */
  isOwn: boolean;
}

const OWN = ["phone", "gstin", "email", "sku", "barcode", "hsn"] as const;
const DETAILS = [...OWN, "price", "mrp", "billNo", "date"] as const;
/** The name of a total may itself stand in the column of the dates or the numbers. */
const hasDetails = ({ cells }: ListRow, map: ColumnMap) =>
  DETAILS.map((key) => cells[map[key] ?? -1]).some((text) => text && !saysTotal(text));
/**
 * Whoever has a phone or a code is no total, unless it is that of the row above: the total of a party may repeat its phone.
 * A total may also have a date, a price or the number of its bills.
 */
const isOwnRecord = ({ cells }: ListRow, map: ColumnMap, above?: ListRow) =>
  OWN.map((key) => map[key] ?? -1).some((at) => !isNoCode(cells[at] ?? "") && cells[at] !== above?.cells[at]);
/** The party of a bill may stand only above it. */
const isNamedAbove = ({ name, cells }: ListRow) => !cells.includes(name);

/** No sum is looked for over more rows. */
const LONGEST_GROUP = 500;

/**
 * The places of the figures that are the sum of `least` or more groups or rows below them, and how many figures these groups
 * have in all. A group may hold others.
 */
function sumsAbove(figured: readonly Figured[], least: number) {
  const figures = figured.map(({ figure }) => figure);
  const next = figures.map((_, place) => place + 1);
  const sums = new Set<number>();
  const canSink = figures.some((figure) => figure < 0);
  for (let place = figures.length - 2; place >= 0; place--) {
    if (!figures[place] || figured[place].isOwn) continue;
    let sum = 0;
    for (let at = place + 1, members = 1; at < figures.length && members <= LONGEST_GROUP; members++) {
      sum = roundPaise(sum + figures[at]);
      at = next[at];
      if (!canSink && sum > figures[place]) break;
      if (sum !== figures[place] || members < least) continue;
      next[place] = at;
      sums.add(place);
      break;
    }
  }
  let covered = 0;
  for (let place = 0; place < figures.length; place = next[place]) if (sums.has(place)) covered += next[place] - place;
  return { sums, covered };
}

/** All ways in which some figures may be the sums of others: above their rows or below them, also of a single row. */
function groupings(figures: readonly Figured[]) {
  const turned = figures.toReversed();
  return [2, 1].flatMap((least) => {
    const below = sumsAbove(turned, least);
    const sums = new Set([...below.sums].map((place) => figures.length - 1 - place));
    return [sumsAbove(figures, least), { sums, covered: below.covered }];
  });
}

interface Found extends Listed {
  /** Rows that may be none of the list, together with those that are doubtful for the same reason. */
  doubtful: (readonly ListRow[])[];
}

/** Leaves out what the file calls a total, and what says so and comes out as one. */
function withoutTotals(
  all: readonly ListRow[],
  figure: (row: ListRow) => number,
  map: ColumnMap,
  notes: RowNote[],
): Found {
  const rows: ListRow[] = [];
  const totals: ListRow[] = [];
  const doubtful: ListRow[] = [];
  let total: number | undefined;
  let [ofAll, ofGroup] = [0, 0];
  for (const row of all) {
    const { name, cells } = row;
    const own = figure(row);
    const called = (name || cells.find((text) => /\p{L}/u.test(text)) || "").normalize();
    const isSum = own !== 0 && [ofAll, ofGroup].includes(own);
    const isTotal = isSum && saysTotal(name);
    if (CALLED_TOTAL.test(called) || (isSum && !name) || (isTotal && !isOwnRecord(row, map, rows.at(-1)))) {
      // "कुल माल" may say how many items there are.
      const isCount = !isSum && /ग्राहक|पार्टी|माल|नग/.test(called);
      // Below each group it is that of the group.
      if (!isCount && !/balance|details/i.test(called))
        total = (own === ofAll || own !== ofGroup) && own ? own : undefined;
      ofGroup = 0;
      continue;
    }
    if (!name) {
      if (/\p{Nd}/u.test(cells.join("")))
        remark(notes, row, "No name, skipped", cells.filter(Boolean).length > 1 || undefined);
      continue;
    }
    // More rows below make it the total of a part.
    total = undefined;
    if (isTotal) totals.push(row);
    // Below a register, it may only have a date, or the number of its bills.
    else if (saysTotal(name) || (isSum && rows.length > 1 && isNamedAbove(row))) doubtful.push(row);
    rows.push(row);
    ofAll = roundPaise(ofAll + (isTotal ? 0 : own));
    ofGroup = isTotal ? 0 : roundPaise(ofGroup + own);
  }
  return { rows, total, doubtful: [totals, doubtful] };
}

/** Leaves out the sums of groups where the list's own total proves them, and finds those that are likely. */
function withoutGroups(
  { rows, total, doubtful }: Found,
  figure: (row: ListRow) => number,
  { kind, map, asking }: Pick<ReadColumns, "kind" | "map"> & { asking: Asking },
): Found {
  const sumUp = (some: readonly ListRow[]) => roundPaise(sumOf(some, figure));
  if (sumUp(rows) === total) return { rows, total, doubtful };
  if (kind === "items" && total !== undefined) {
    const [again, single] = [true, false].map((isAgain) =>
      [...groupBy(rows, ({ name }) => name).values()].filter((same) => same.length > 1 === isAgain).flat(),
    );
    // Godowns stand below each item, or the items below each godown.
    if (sumUp(single) === total) {
      const named = firstOf([...new Set(again.map(({ name }) => quoted(name)))]);
      const options = [
        { value: "leave", label: `Leave out ${named}` },
        { value: "import", label: "Import them as items" },
      ];
      const [answer] = asking.ask({ text: "Do these belong to the list?", options });
      if (answer !== "import") return { rows: single, total, doubtful };
    }
  }
  // Where there is a total, it proves more than such details.
  const isOwn = (row: ListRow) => total === undefined && hasDetails(row, map);
  const ways = groupings(rows.map((row) => ({ figure: figure(row), isOwn: isOwn(row) })));
  const without = (sums: ReadonlySet<number>) => rows.filter((_, place) => !sums.has(place));
  const proven = ways.find(({ sums }) => sumUp(without(sums)) === total);
  if (proven) return { rows: without(proven.sums), total, doubtful };
  // Chance makes some figures the sum of their neighbours, but not most of a list.
  const filled = rows.filter(figure).length;
  const likely = ways.find(({ sums, covered }) => covered > 2 && 2 * covered > filled && 2 * sums.size < covered);
  return { rows, total, doubtful: [...doubtful, rows.filter((_, place) => likely?.sums.has(place))] };
}

/**
 * The rows of the list, without its totals. What else may be a total, the sum of a group or a title, the user is asked about.
 * `figureOf` is what the list would add up.
 */
export function withoutSums(
  all: readonly ListRow[],
  figureOf: (row: ListRow) => number | undefined,
  { kind, map, asking, notes }: Pick<ReadColumns, "kind" | "map"> & { asking: Asking; notes: RowNote[] },
): Listed {
  const figures = new Map(all.map((row) => [row, roundPaise(figureOf(row) ?? 0)]));
  const figure = (row: ListRow) => figures.get(row)!;
  const found = withoutTotals(all, figure, map, notes);
  const { rows, total, doubtful } = withoutGroups(found, figure, { kind, map, asking });
  const asked = new Set(doubtful.flat());
  const bare = rows.filter((row) => row.cells.filter(Boolean).length === 1 && !asked.has(row));
  const isLeft = new Set(rows);
  const titles = new Set(bare);
  /** What stands below a title, up to the next one. */
  function rowsBelow(title: ListRow): readonly ListRow[] {
    const below = titles.has(title) ? rows.slice(rows.indexOf(title) + 1) : [];
    const next = below.findIndex((row) => titles.has(row));
    return next < 0 ? below : below.slice(0, next);
  }
  const groups = [...doubtful, 2 * bare.length < rows.length ? bare : []];
  const shown = sumShown({ kind, map });
  // The first ones come out as totals, whatever stands beside them.
  const open = groups.map((some, at) => some.filter((row) => at === 0 || isNamedAbove(row) || !hasDetails(row, map)));
  for (const some of open) {
    const named = some
      .filter((row) => isLeft.has(row))
      .map((row) => joined(" ", quoted(row.name), figure(row) && shown(figure(row))));
    if (named.length === 0) continue;
    // Those of towns or brands are more.
    const parts = (some.length > 3 ? [] : some).flatMap((title) => {
      const below = rowsBelow(title);
      const label = `The same, and the ${counted(below.length, "row")} below ${quoted(title.name)}`;
      return below.length > 0 ? { value: label, label, below } : [];
    });
    const [answer] = asking.ask({
      text: "Do these belong to the list?",
      options: [
        { value: "leave", label: `Leave out ${firstOf(named, 6)}` },
        ...parts,
        { value: "import", label: `Import them as ${textsOfKind(kind).label.toLowerCase()}` },
        ...(named.length > 1 ? [{ value: "some", label: "Only some of them" }] : []),
      ],
    });
    const part = parts.find(({ value }) => value === answer);
    if (answer === "leave" || part) for (const row of [...some, ...(part?.below ?? [])]) isLeft.delete(row);
    if (answer === "some") open.push(...some.map((row) => [row]));
  }
  for (const row of all)
    if (row.name && !isLeft.has(row) && !CALLED_TOTAL.test(row.name))
      remark(notes, row, `${quoted(row.name)} is a sum, a part of one or a title, skipped`);
  return { rows: rows.filter((row) => isLeft.has(row)), total };
}
