import { inr, roundPaise } from "@/base/money";
import { groupBy, sumOf } from "@/base/lists";
import type { RowNote } from "../rows/parseRows";
import { firstOf } from "../firstOf";

/** Said of a list whose dues are all on the other side: it may be one of the other kind. */
export const OTHER_LIST = {
  parties: "If you owe these to suppliers, choose Suppliers above.",
  suppliers: "If these are customers who owe you, choose Customers above.",
};

/** What the books lack of a file, one line for each reason: whose it is, and how much. */
export function losses(notes: readonly RowNote[]): string[] {
  // "350 dena" and "2.5k" are not understood alike.
  const reasons = groupBy(
    notes.filter(({ lost }) => lost),
    ({ msg }) => msg.replace(/"[^"]*"/, ""),
  );
  return Array.from(reasons.values(), (same) => {
    const sum = roundPaise(sumOf(same, ({ lost }) => (lost === true ? 0 : lost)));
    const names = firstOf([...new Set(same.map(({ name, row }) => name || `row ${row}`))]);
    return `${same[0].msg}: ${names}${sum ? `, ${inr(sum)}` : ""}.`;
  });
}
