import { counted } from "@/base/counted";
import { groupBy, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { sideOf } from "@/documents/sheets/values";
import type { ColumnMap } from "../columns/fields";
import { kindOfRow } from "../columns/rowKinds";
import type { Asking } from "../questions";
import { type ListRow, unreadColumns } from "./listRows";

/**
 * The rows that come in, where a column that is not read says of each what kind it is: due or paid, customer or supplier. No
 * heading tells what the user wants of them. Words without an amount change nothing, but no supplier is a customer.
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
  const isParty = (word: string) => ["customer", "supplier"].includes(kindOfRow(word) ?? "");
  let left = rows;
  for (const column of unreadColumns(rows, map)) {
    const areSides = left.every(({ cells }) => !cells[column] || sideOf(cells[column]));
    if (map.side !== undefined && areSides) continue;
    // Among other letters, a C is a grade or a route.
    const isKind = (text: string) => (text.length > 1 || areSides) && kindOfRow(text) !== undefined;
    const wordOf = ({ cells }: ListRow) => (isKind(cells[column] ?? "") ? cells[column].toLowerCase() : "");
    const groups = groupBy(left, wordOf);
    const sums = [...groups].map(([word, all]) => ({ word, all, sum: roundPaise(sumOf(all, amountOf)) }));
    const kinds = new Set(sums.filter(({ word, sum }) => sum || isParty(word)).map(({ word }) => kindOf(word)));
    if (kinds.size < 2) continue;

    const picked = ask({
      text: "Which rows come in?",
      isMany: true,
      options: sums.map(({ word, all, sum }) => ({
        value: word,
        label: `${word ? all[0].cells[column] : "All others"}: ${counted(all.length, "row")}, ${inr(sum)}`,
      })),
    });
    if (picked.length > 0) left = left.filter((row) => picked.includes(wordOf(row)));
  }
  return left;
}
