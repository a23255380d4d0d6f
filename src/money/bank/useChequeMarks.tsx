import { useState } from "react";
import { todayISO } from "@/base/dates";
import { ConfirmDialog } from "@/kit/ConfirmDialog";
import { toast } from "@/kit/Toaster";
import { useBooking } from "@/kit/useBooking";
import { useBiz } from "@/store/useBiz";
import { bounceWarning, type ChequeEntry } from "./cheques";

/** Marks cheques as cleared or, once the `question` is answered, as bounced. */
export function useChequeMarks() {
  const [bouncing, setBouncing] = useState<ChequeEntry | null>(null);
  const { book, busy } = useBooking();

  function mark({ key, cheque }: ChequeEntry, status: "cleared" | "bounced") {
    book({
      write() {
        if (useBiz.getState().setChequeStatus(key, status, todayISO())) return true;
        setBouncing(null);
        toast("This cheque is gone or has bounced already.", "err");
        return false;
      },
      reset: () => status === "bounced" && setBouncing(null),
      stored: () => toast(`Cheque ${cheque.no} marked ${status}.`, status === "bounced" ? "err" : "ok"),
    });
  }

  const question = bouncing && (
    <ConfirmDialog
      open
      danger
      title={`Cheque ${bouncing.cheque.no} bounced?`}
      body={bounceWarning(bouncing)}
      confirmLabel="Mark bounced"
      busy={busy}
      onConfirm={() => mark(bouncing, "bounced")}
      onClose={() => setBouncing(null)}
    />
  );
  return { clear: (entry: ChequeEntry) => mark(entry, "cleared"), bounce: setBouncing, question };
}
