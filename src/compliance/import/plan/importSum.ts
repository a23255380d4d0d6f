import { sumOf } from "@/base/lists";
import { inr } from "@/base/money";
import { sumPaid } from "@/store/parties/dues";
import type { ImportBatch, ImportPart } from "@/store/records/stock";
import type { ImportKind } from "../columns/fields";

/** What an import writes in all, to be compared with the former program; empty where that is nothing. */
export function importSum(kind: ImportKind, { products, contacts, suppliers, sales }: ImportBatch): string {
  if (kind === "items") {
    const stock = sumWritten(products, (item) => item.stock);
    return stock ? `Stock imported: ${stock.toLocaleString("en-IN")}` : "";
  }
  const parties = kind === "parties" ? contacts : suppliers;
  const dues =
    kind === "bills"
      ? sumOf(sales, ({ amount, payments }) => amount - sumPaid(payments))
      : sumWritten(parties, (party) => party.openingBalance);
  return dues ? `Dues imported: ${inr(dues)}` : "";
}

/** Several rows may write the same record. */
function sumWritten<T>({ add, update }: ImportPart<T>, figureOf: (record: Partial<T>) => number | undefined): number {
  const figured = update.filter(({ patch }) => figureOf(patch) !== undefined);
  const updated = new Map(figured.map(({ id, patch }) => [id, figureOf(patch)]));
  return sumOf(add as Partial<T>[], figureOf) + sumOf([...updated.values()], (figure) => figure);
}
