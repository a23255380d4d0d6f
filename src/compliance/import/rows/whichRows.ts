import { counted } from "@/base/counted";
import { groupBy, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { ColumnMap } from "../columns/fields";
import { kindOfRow } from "../columns/rowKinds";
import type { Asking } from "../questions";
import { type ListRow, unreadColumns } from "./listRows";

/** A column has a few words. */
const MOST_WORDS = 8;

/**
 * The rows that come in, where a column that is not read says of each what kind it is: due or paid, customer or supplier. No
 * heading tells what the user wants of them. Words without an amount change nothing.
 */
export function whichRows(
  rows: readonly ListRow[],
  map: ColumnMap,
  amountOf: (row: ListRow) => number | undefined,
  { ask }: Asking,
): readonly ListRow[] {
  // A part of a bill is all that is due where the file tells what is left.
  const tellsRest = (map.balance ?? map.bill) !== undefined;
  const kindOf = (word: string) => (tellsRest && kindOfRow(word) === "part" ? "due" : (kindOfRow(word) ?? word));
  let left = rows;
  for (const column of unreadColumns(rows, map)) {
    const words = new Set<string>();
    for (const { cells } of left) if (words.size <= MOST_WORDS) words.add(cells[column] ?? "");
    const known = [...words].filter(kindOfRow);
    if (words.size > MOST_WORDS || 2 * known.length < words.size) continue;

    const groups = groupBy(left, ({ cells }) => cells[column] ?? "");
    const sums = [...groups].map(([word, all]) => ({ word, all, sum: roundPaise(sumOf(all, amountOf)) }));
    const kinds = new Set(sums.filter(({ sum }) => sum).map(({ word }) => kindOf(word)));
    if (kinds.size < 2) continue;

    const picked = ask({
      text: "Which rows come in?",
      isMany: true,
      options: sums.map(({ word, all, sum }) => ({
        value: word,
        label: `${word || "All others"}: ${counted(all.length, "row")}, ${inr(sum)}`,
      })),
    });
    if (picked.length > 0) left = left.filter(({ cells }) => picked.includes(cells[column] ?? ""));
  }
  return left;
}
