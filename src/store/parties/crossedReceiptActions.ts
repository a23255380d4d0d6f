import { inr, roundPaise } from "@/base/money";
import { sumOf } from "@/base/lists";
import type { BusinessDocument } from "../records/document";
import type { Slice } from "../slice";
import { countedOnce, crossedReceipts } from "./crossedReceipts";

export interface CrossedReceiptActions {
  /** After a merge into the books `before`: money that two devices placed on different dues stays where one of them did. */
  countReceiptsOnce(before?: Pick<BusinessDocument, "contacts" | "sales">): void;
}

export const crossedReceiptActions = ({ get, set, scheduleSave }: Slice): CrossedReceiptActions => ({
  countReceiptsOnce(before) {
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
    scheduleSave();
  },
});
