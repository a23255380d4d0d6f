import { useEffect } from "react";
import { useBlocker } from "react-router";
import { askToClose, hasDialog } from "@/kit/useDialog";

/**
 * While a dialog is open, the back button of the browser closes it, as Escape does: a typed bill is not left behind, nor
 * lost behind the lock screen. So this is for a part that the lock does not hide; hidden, a blocker would also leave its
 * former self in the router.
 */
export function useBackButton(): void {
  const blocker = useBlocker(({ historyAction }) => historyAction === "POP" && hasDialog());
  useEffect(() => {
    if (blocker.state !== "blocked") return;
    blocker.reset();
    askToClose();
  }, [blocker]);
}
