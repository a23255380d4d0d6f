import { joined } from "@/base/dotted";
import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { wordsOf } from "../columns/words";
import { type ImportKind, textsOfKind } from "../columns/fields";
import { type Asking, firstOf, quoted } from "../questions";
import type { ListRow, RowNote } from "./listRows";

const CALLED_TOTAL =
  /^\W*(?:(?:grand |sub ?|g\W*)?total|(?:opening|closing) balance|as per details|कुल|योग|जोड़|kul|jod)\W*$/i;
const saysTotal = (name: string) => wordsOf(name).includes("total") || /\b(?:totals|sum|gtotal)\b|योग/i.test(name);

/** The rows of the list itself, and what its own total says of them. */
export interface Listed {
  rows: readonly ListRow[];
  /** The file's own total, where it has one. */
  total?: number;
}

/** No sum is looked for over more rows. */
const LONGEST_GROUP = 500;

/**
 * The places of the figures that are the sum of `least` or more groups or rows below them, and how many figures these groups
 * have in all. A group may hold others.
 */
function sumsAbove(figures: readonly number[], least: number) {
  const next = figures.map((_, place) => place + 1);
  const sums = new Set<number>();
  const canSink = figures.some((figure) => figure < 0);
  for (let place = figures.length - 2; place >= 0; place--) {
    if (!figures[place]) continue;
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
function groupings(figures: readonly number[]) {
  const turned = figures.toReversed();
  return [2, 1].flatMap((least) => {
    const below = sumsAbove(turned, least);
    const sums = new Set([...below.sums].map((place) => figures.length - 1 - place));
    return [sumsAbove(figures, least), { sums, covered: below.covered }];
  });
}

/**
 * Leaves out what the file calls a total and what comes out as one, and asks about all else that may be a total, the sum of a
 * group or a title. `figureOf` is what the list would add up.
 */
export function withoutSums(
  all: readonly ListRow[],
  kind: ImportKind,
  figureOf: (row: ListRow) => number | undefined,
  { ask }: Asking,
  notes: RowNote[],
): Listed {
  const figure = (row: ListRow) => roundPaise(figureOf(row) ?? 0);
  const skip = (row: ListRow, msg: string) => void notes.push({ row: row.row, msg: `${quoted(row.name)} ${msg}` });
  const sumUp = (rows: readonly ListRow[]) => roundPaise(sumOf(rows, figure));
  let rows: ListRow[] = [];
  let start = 0;
  let [total, totalAt] = [undefined as number | undefined, 0];
  const doubtful = new Set<ListRow>();
  for (const row of all) {
    const isCalled = CALLED_TOTAL.test(row.name);
    if (isCalled || saysTotal(row.name)) {
      const [ofGroup, ofAll] = [sumUp(rows.slice(start)), sumUp(rows)];
      const isOfGroup = figure(row) === ofGroup && ofGroup !== ofAll;
      if (isCalled || (rows.length > start && [ofGroup, ofAll].includes(figure(row)))) {
        if (!isOfGroup && figure(row) && /total|कुल|योग|जोड़|kul|jod/i.test(row.name))
          [total, totalAt] = [figure(row), rows.length];
        if (!isCalled) skip(row, "is the sum of the rows above it, skipped");
        start = rows.length;
        continue;
      }
      doubtful.add(row);
    }
    rows.push(row);
  }

  // More rows below make it the total of a part.
  if (totalAt < rows.length) total = undefined;
  const sum = sumUp(rows);
  if (sum !== total) {
    const figures = rows.map(figure);
    const filled = figures.filter(Boolean).length;
    const ways = groupings(figures);
    const proven = ways.find(({ sums }) => sumUp(rows.filter((_, place) => !sums.has(place))) === total);
    // Chance makes some figures the sum of their neighbours, but not most of a list.
    const likely = ways.find(({ sums, covered }) => covered > 2 && 2 * covered > filled && 2 * sums.size < covered);
    for (const place of (proven ?? likely)?.sums ?? [])
      if (proven) skip(rows[place], "is the sum of its group, skipped");
      else doubtful.add(rows[place]);
    if (proven) rows = rows.filter((_, place) => !proven.sums.has(place));
  }

  const isBare = ({ cells }: ListRow) => cells.filter(Boolean).length === 1;
  const bare = rows.filter((row) => isBare(row) && !doubtful.has(row));
  if (3 * bare.length < rows.length) for (const row of bare) doubtful.add(row);
  if (doubtful.size === 0) return { rows, total };

  const shown = kind === "items" ? String : inr;
  const named = [...doubtful].map((row) => joined(" ", quoted(row.name), figure(row) && shown(figure(row))));
  const [answer] = ask({
    text: "Do these belong to the list?",
    options: [
      { value: "leave", label: `Leave out ${firstOf(named, 6)}` },
      { value: "import", label: `Import them as ${textsOfKind(kind).label.toLowerCase()}` },
    ],
  });
  if (answer !== "leave") return { rows, total };
  for (const row of doubtful) skip(row, "is no part of the list, skipped");
  return { rows: rows.filter((row) => !doubtful.has(row)), total };
}
