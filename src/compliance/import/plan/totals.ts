import { firstOf } from "@/base/dotted";
import { groupBy, sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { sumPaid } from "@/store/parties/dues";
import type { ImportBatch, ImportPart } from "@/store/records/stock";
import { quoted } from "../questions";
import type { ListRow, ReadColumns, RowNote } from "../rows/listRows";
import { quantityShown, sumShown } from "../rows/records";
import type { ImportPlan } from "./planImport";

const DUES = "Dues imported";

/** What comes in, to be compared with the former program, and with the total of the file where it has one. */
export function sumsOf(
  sheet: ReadColumns,
  { products, contacts, suppliers, sales }: ImportBatch,
  notes: readonly RowNote[],
  total: number | undefined,
): ImportPlan["sums"] {
  const { kind, map } = sheet;
  const sumWritten = <T>({ add, update }: ImportPart<T>, figureOf: (record: Partial<T>) => number | undefined) =>
    sumOf([...(add as Partial<T>[]), ...update.map(({ patch }) => patch)], figureOf);
  const dues =
    kind === "bills"
      ? sumOf(sales, ({ amount, payments }) => amount - sumPaid(payments))
      : sumWritten(kind === "parties" ? contacts : suppliers, (party) => party.openingBalance);
  const valueWritten = sumWritten(products, ({ stock = 0, cost = 0 }) => stock * cost);
  const advances = sumOf(notes.filter(isAdvance), ({ lost }) => Number(lost));
  const lines: [string, number | undefined, (figure: number) => string][] = [
    ["Stock imported", sumWritten(products, (item) => item.stock), quantityShown],
    ["Stock value imported", map.value === undefined ? 0 : valueWritten, inr],
    [DUES, dues, inr],
    ["Advances left out", total && -advances, inr],
    ["Total in the file", total && Math.abs(total), sumShown(sheet)],
  ];
  return lines.flatMap(([label, sum, shown]) => (sum ? [{ label, sum: shown(roundPaise(sum)) }] : []));
}

/** Says where the file's own total does not come out: it was misread, or is wrong itself. */
export function wrongTotal(
  rows: readonly ListRow[],
  amountOf: (row: ListRow) => number | undefined,
  total: number | undefined,
  sheet: ReadColumns,
): string[] {
  const sum = roundPaise(sumOf(rows, amountOf));
  const shown = sumShown(sheet);
  return total === undefined || Math.abs(sum - total) < 1
    ? []
    : [`The file's own total is ${shown(total)}, but its rows come to ${shown(sum)}.`];
}

const isAdvance = ({ msg, lost }: RowNote) => /advance/i.test(msg) && typeof lost === "number";

/** Where a list has nothing but advances, these may be the dues of another list. */
export function otherList(kind: ReadColumns["kind"], sums: ImportPlan["sums"], notes: readonly RowNote[]): string[] {
  if (!notes.some(isAdvance) || sums.some(({ label }) => label === DUES)) return [];
  return kind === "suppliers"
    ? ["If these are customers who owe you, choose Customers above."]
    : ["If you owe these to suppliers, choose Suppliers above."];
}

/** What the books lack of a file, one line for each reason: whose it is, and how much. */
export function lossesIn(notes: readonly RowNote[]): string[] {
  // "350 dena" and "2.5k" are not understood alike.
  const reasons = groupBy(
    notes.filter(({ lost }) => lost),
    ({ msg }) => msg.replace(/"[^"]*"/, ""),
  );
  return Array.from(reasons.values(), (same) => {
    const sum = roundPaise(sumOf(same, ({ lost }) => (lost === true ? 0 : lost)));
    const names = firstOf([...new Set(same.map(({ name, row }) => (name ? quoted(name) : `row ${row}`)))]);
    return `${same[0].msg}: ${names}${sum ? `, ${inr(sum)}` : ""}.`;
  });
}
