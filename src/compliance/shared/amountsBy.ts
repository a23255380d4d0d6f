import { groupBy } from "@/base/lists";
import { round2 } from "@/base/money";

/** Amounts added up under their labels, in the order in which these first come. */
export function amountsBy<T extends { amount: number }>(records: readonly T[], labelOf: (record: T) => string) {
  return [...groupBy(records, labelOf)].map(([label, group]) => ({
    label,
    value: round2(group.reduce((sum, { amount }) => sum + (amount || 0), 0)),
  }));
}
