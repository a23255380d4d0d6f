import { differences, indexById } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import type { BusinessDocument } from "../records/document";
import type { JewellerySale } from "../records/jewellery";
import { billNumber } from "./lines";
import { deriveSaleTotals } from "./totals";

type Bills = Partial<Pick<BusinessDocument, "jewellerySales">>;

/** What was taken beyond the bill. The books have it as handed back. */
function beyond(bill: JewellerySale): number {
  const { change, nonCashOverpaid } = deriveSaleTotals(bill);
  return roundPaise(change + nonCashOverpaid);
}

/** What the owner has to hear when a merge brings money for a jewellery bill that was paid here already. */
export function jewelleryPaidTwice(before: object, after: object): string[] {
  const { jewellerySales: former = [] }: Bills = before;
  const { jewellerySales = [] }: Bills = after;
  const { gone, come } = differences(former, jewellerySales);
  const known = indexById(gone);
  return come.flatMap((bill) => {
    const was = known.get(bill.id);
    // Many counters take whole rupees, and leave the paise open.
    const isPaid = was?.status === "paid" || (was?.status === "partial" && deriveSaleTotals(was).due < 1);
    const more = isPaid ? roundPaise(beyond(bill) - beyond(was)) : 0;
    // Whoever pays for one more piece may get change, but never a ₹500 note.
    const hasNew = bill.lines.some(({ id }) => !was?.lines.some((line) => line.id === id));
    if (more < (hasNew ? 500 : 1) || bill.payments.length <= was!.payments.length) return [];
    return `Two devices took money for the jewellery bill ${billNumber(bill)} of ${bill.customer}: ${inr(more)} more than it came to. Check what was really taken, and give back what is too much.`;
  });
}
