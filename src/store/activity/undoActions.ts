/*
 * Takes back what one entry of the activity log recorded. The session's right, the entry and
 * undoCheck are asked first, and each refusal returns before anything changes. Then the books are
 * reversed, a new entry tells of it, and the old one is marked and saved.
 */
import { changeWhere } from "@/base/lists";
import { paymentIn, receiptOf } from "../parties/receipts";
import type { Slice } from "../slice";
import { canUndoAs, reverse, undoCheck } from "./undo";

export interface UndoActions {
  /** Undoes what an entry of the log recorded. Null when done, else the dictionary key of why not. */
  undoActivity(entryId: string): string | null;
}

export const undoActions = ({ get, set, scheduleSave }: Slice): UndoActions => ({
  undoActivity(entryId) {
    if (!canUndoAs(get().session)) return "und_why_perm";
    const entry = get().auditLogs.find((candidate) => candidate.id === entryId);
    if (!entry) return "und_why_gone";
    const { ok, why } = undoCheck(entry, get());
    if (!ok) return why ?? "und_why_kind";

    const paymentId = paymentIn(entry);
    // receiptOf reads the books, so it is asked before reverse changes them. For an entry without
    // a payment the set stays empty.
    const receipt = new Set(paymentId && receiptOf(get(), paymentId).map(({ payment }) => payment.id));
    reverse(entry, get());
    const { module, entityType, entityId, summary } = entry;
    const undone = get().addAuditLog({
      action: "activity.undo",
      module,
      entityType,
      entityId,
      summary: `Undid: ${summary}`,
    });
    const mark = { undoneAt: new Date().toISOString(), undoneBy: undone.actorName };
    // Entries about any payment of the same receipt get the mark too, and all of them lose their
    // `undo` data.
    set(({ auditLogs }) => ({
      auditLogs: changeWhere(
        auditLogs,
        (each) => each.id === entryId || receipt.has(paymentIn(each) ?? ""),
        ({ undo: _, ...kept }) => ({ ...kept, ...mark }),
      ),
    }));
    scheduleSave();
    return null;
  },
});
