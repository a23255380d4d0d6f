import { Undo2 } from "lucide-react";
import { useState } from "react";
import { Btn } from "@/kit/Btn";
import { Card } from "@/kit/Card";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import type { TextKey } from "@/language/texts";
import { useT } from "@/language/useT";
import { canUndoAs } from "@/store/activity/undo";
import { useBiz } from "@/store/useBiz";
import { keptByUndo } from "../shared/keptByUndo";

/** Takes the last import back. */
export function UndoCard() {
  const t = useT();
  const last = useBiz((state) => state.auditLogs.find((entry) => entry.action === "data.import"));
  const mayUndo = useBiz((state) => canUndoAs(state.session));
  const undoActivity = useBiz((state) => state.undoActivity);
  const { book } = useBooking();
  // By its id: an import that arrives from another device meanwhile is not the one that was meant.
  const [asked, setAsked] = useState<{ id: string; kept: string }>();
  if (!last?.undo?.importData || last.undoneAt || !mayUndo) return null;

  function undo(id: string) {
    setAsked(undefined);
    const why = undoActivity(id);
    if (why) toast(t(why as TextKey), "err");
    return !why;
  }

  return (
    <Card className="flex items-center gap-3 py-3">
      <p className="min-w-0 grow">
        Last import: <b>{last.undo.importData.label}</b>. Wrong file? Undo removes what it added and puts changed
        records back.
      </p>
      <Btn
        tone="ghost"
        className="shrink-0"
        onClick={() => setAsked({ id: last.id, kept: keptByUndo(last, useBiz.getState()) })}
      >
        <Undo2 />
        {t("und_btn")}
      </Btn>
      <ConfirmDialog
        danger
        open={asked !== undefined}
        onClose={() => setAsked(undefined)}
        onConfirm={() => book({ write: () => undo(asked!.id), stored: () => toast(t("und_done_toast")) })}
        title="Undo the last import?"
        body={`Everything it added is removed and records it changed go back to how they were. Changes made to them since the import are lost too. ${asked?.kept ?? ""}`.trim()}
        confirmLabel="Undo import"
      />
    </Card>
  );
}
