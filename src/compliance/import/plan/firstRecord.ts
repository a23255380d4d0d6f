import { fmtDate } from "@/base/dates";
import { joined } from "@/base/dotted";
import { inr, roundPaise, inrRate } from "@/base/money";
import type { Question } from "../questions";
import type { ListRow, ReadColumns } from "../rows/listRows";
import { billReader, readItem, readParty } from "../rows/records";

/** What the user finds in his file: what was read, or the same dues the other way round. */
const READINGS = ["asRead", "turned"] as const;
export type Reading = (typeof READINGS)[number];

const owes = (name: string, amount: number) =>
  amount < 0 ? `You owe ${name} ${inr(-amount)}` : `${name} owes you ${inr(amount)}`;

/**
 * The row with most to show, and what it says in words. No heading proves what stands below it, but whoever has the file sees
 * at once whether its first record is right.
 */
export function firstRecord(
  rows: readonly ListRow[],
  { map, kind, headings }: Pick<ReadColumns, "map" | "kind" | "headings">,
  today: string,
): { row: ListRow; question: Question<Reading> } | undefined {
  const columns = [...new Set(Object.values(map))];
  const isTold = (text = "") => text !== "" && !/^[-0.,]+$/.test(text);
  const toldIn = ({ cells }: ListRow) =>
    columns.filter((column) => isTold(cells[column])).length +
    cells.slice(0, headings.length).filter(isTold).length / 1000;
  const [row] = rows.slice(0, 200).toSorted((a, b) => toldIn(b) - toldIn(a));
  if (!row) return undefined;

  const asked = (...labels: string[]) => ({
    row,
    question: { text: "Is this right?", options: labels.map((label, at) => ({ value: READINGS[at], label })) },
  });
  const { name } = row;
  if (kind === "items") {
    const item = readItem(row, { headings, map }, []);
    const { price, cost, wholesale, mrp, stock, unit = "" } = item ?? {};
    const figures = joined(
      ", ",
      price !== undefined && `sale price ${inrRate(price)}`,
      cost !== undefined && `purchase price ${inrRate(cost)}`,
      wholesale && `wholesale price ${inr(wholesale)}`,
      mrp && `MRP ${inr(mrp)}`,
      stock !== undefined && `stock ${stock} ${unit}`.trim(),
    );
    return asked(figures ? `${name}: ${figures}` : `${name}, and nothing else`);
  }
  const owed = (due: number, forWhat = "") =>
    due ? asked(owes(name, due) + forWhat, owes(name, -due) + forWhat) : asked(`${name} owes nothing`);
  if (kind === "bills") {
    const { amount, paid = 0, date } = billReader(rows, map, today)(row, []);
    return owed(roundPaise(amount - paid), ` for a bill of ${fmtDate(date)}`);
  }
  const { balance = 0 } = readParty(row, kind, map, []);
  return owed(kind === "suppliers" ? -balance : balance);
}
