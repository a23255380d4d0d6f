import { useEffect } from "react";
import { useBlocker } from "react-router";
import { askToClose, isDialogOpen } from "@/kit/useDialog";

/** While a dialog is open, the back button of the browser closes it, as Escape does: a typed bill is not left behind. */
export function useBackButton(): void {
  const blocker = useBlocker(({ historyAction }) => historyAction === "POP" && isDialogOpen());
  useEffect(() => {
    if (blocker.state !== "blocked") return;
    blocker.reset();
    askToClose();
  }, [blocker]);
}
