import { sumOf } from "@/base/lists";
import { inr, roundPaise } from "@/base/money";
import { paidTogether } from "./jewellery/paidTogether";
import { billedParties } from "./parties/billedParties";
import { countedOnce, crossedReceipts } from "./parties/crossedReceipts";
import { withHeirs } from "./parties/mergedBuyers";
import { withParties } from "./parties/owners";
import { withBilledSuppliers } from "./purchases/billedSuppliers";
import type { BusinessDocument } from "./records/document";
import { costSoldGoods } from "./sales/firstCosts";
import type { Slice } from "./slice";
import { wagesPaidTwice } from "./staff/wages";

/** Puts one thing right in the open business; `before` are its books as they were until the merge. */
type Step = (slice: Slice, before: BusinessDocument) => void;

/** Money that two devices placed on different dues stays where one of them did. */
const countReceiptsOnce: Step = ({ get, set }, before) => {
  const receipts = crossedReceipts(get(), before);
  if (receipts.size === 0) return;
  set((state) => countedOnce(state, receipts));
  for (const [group, { gone }] of receipts) {
    // Every device finds this out, and one line is enough.
    const id = `aud_${group}`;
    if (get().auditLogs.some((entry) => entry.id === id)) continue;
    const amount = roundPaise(sumOf(gone, (payment) => payment.amount));
    get().addAuditLog({
      id,
      actorType: "system",
      action: "sale.payment_remove",
      module: "sales",
      entityType: "payment",
      entityId: group,
      summary: `Two devices added one collection: removed the second booking of ${inr(amount)}`,
    });
  }
};

/** Bills of a party that was merged into another one are that one's. */
const handOnBills: Step = ({ set }, before) => set((state) => withHeirs(before, state));

/** Suppliers and parties who were removed while money came to hang on them are back. */
const bringBackBilled: Step = (slice, before) => {
  const suppliers = withBilledSuppliers(before, slice.get());
  if (suppliers) slice.set({ suppliers });
  const parties = billedParties(before, slice.get());
  if (parties.length > 0) slice.set((state) => withParties(state, [...parties, ...state.contacts]));
};

/** Jewellery bills are paid, or open, by the money of all devices. */
const payTogether: Step = ({ get, set }, before) => {
  const jewellerySales = paidTogether(before, get());
  if (jewellerySales !== get().jewellerySales) set({ jewellerySales });
};

/** Wages that were handed over twice for the same days are an advance. */
const advanceSecondWages: Step = ({ get, set }, before) => {
  if (get().salaries === before.salaries) return;
  const twice = wagesPaidTwice(get());
  if (twice.length > 0) set(({ advances }) => ({ advances: [...advances, ...twice] }));
};

/**
 * What each device puts right by itself, in this order, when the work of another one has come. A new step is added here
 * alone; try it after live sync (mergedParties.test.ts) and after the cloud copy (cloud.test.ts). See "Worked out after
 * each merge" in docs/merging.md.
 */
const STEPS: Step[] = [countReceiptsOnce, handOnBills, bringBackBilled, payTogether, costSoldGoods, advanceSecondWages];

/**
 * Puts right what no device could know alone, after a merge into the books `before`. Several devices may take the same
 * step, so what it adds has an id that follows from its cause, such as `aud_rcpt_1`. The save is the caller's.
 */
export function afterMerge(slice: Slice, before: BusinessDocument): void {
  for (const step of STEPS) step(slice, before);
}
