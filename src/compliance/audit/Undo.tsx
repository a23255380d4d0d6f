/*
 * Offers the undo of a log entry and carries it out after a question. The box decides from the
 * session, the kind of action and undoCheck whether to show a button, a reason or nothing. The
 * question then explains what will follow, calls undoActivity in the store through useBooking, and
 * reports success only after the write is stored.
 */
import { Undo2 } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import type { TextKey } from "@/language/texts";
import { useT } from "@/language/useT";
import { formatAuditTimestamp } from "@/store/activity/timestamp";
import { canUndoAs, UNDOABLE, undoCheck } from "@/store/activity/undo";
import { wholeReceipt } from "@/store/parties/receipts";
import type { AuditEntry } from "@/store/records/activity";
import { useBiz } from "@/store/useBiz";
import { keptByUndo } from "../shared/keptByUndo";

/** Offers to undo an entry, or says why that cannot be done. Nothing for a kind that is never undone. */
export function UndoBox({ entry, onUndo }: { entry: AuditEntry; onUndo: (entry: AuditEntry) => void }) {
  const t = useT();
  const mayUndo = useBiz((state) => canUndoAs(state.session));
  // Read from the live store, so the box changes its text and loses its button as soon as the
  // entry can no longer be undone.
  const refusal = useBiz((state) => undoCheck(entry, state).why) as TextKey | undefined;
  // Stands after the hooks, which React needs to run in the same order on every render.
  if (!mayUndo || !UNDOABLE.includes(entry.action)) return null;

  return (
    <div className="flex flex-wrap items-center gap-2 rounded-md bg-soft px-3 py-2">
      <p className="flex-[1_1_14rem]">
        {entry.undoneAt
          ? `${t("und_undone")} · ${entry.undoneBy} · ${formatAuditTimestamp(entry.undoneAt).formatted}`
          : t(refusal ?? "und_body")}
      </p>
      {!refusal && (
        <Btn tone="ghost" onClick={() => onUndo(entry)}>
          <Undo2 />
          {t("und_btn")}
        </Btn>
      )}
    </div>
  );
}

/** Asks before an entry is undone, and says that it is only once that is on the disk. */
export function UndoQuestion({ entry, onClose }: { entry: AuditEntry; onClose: () => void }) {
  const t = useT();
  const { book, busy } = useBooking();
  // These three are worked out once, on opening. The undo changes the store while the dialog is
  // still waiting for the disk, and a fresh reading would then alter the text under the user's
  // eyes.
  const [warning] = useState(() => undoCheck(entry, useBiz.getState()).warn as TextKey | undefined);
  const [kept] = useState(() => keptByUndo(entry, useBiz.getState()));
  const [receipt] = useState(() => wholeReceipt(entry, useBiz.getState()));

  function undo(): boolean {
    // The store checks again at the moment of the press, and returns the key of a text when it
    // refuses, as for a record that is not on this device.
    const refusal = useBiz.getState().undoActivity(entry.id);
    if (!refusal) return true;
    toast(t(refusal as TextKey), "err");
    // A refusal closes the question here, and the false tells the booking that nothing was
    // written.
    onClose();
    return false;
  }

  // The parts of the body that do not apply are dropped before joining, so they leave no stray
  // spaces.
  return (
    <ConfirmDialog
      open
      danger
      busy={busy}
      title={t("und_title")}
      body={[entry.summary, t("und_body"), warning && t(warning), receipt, kept].filter(Boolean).join(" ")}
      confirmLabel={t("und_confirm")}
      onClose={onClose}
      onConfirm={() => book({ write: undo, close: onClose, stored: () => toast(t("und_done_toast"), "ok") })}
    />
  );
}
