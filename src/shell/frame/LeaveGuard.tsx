import { useEffect, useState } from "react";
import { useBlocker } from "react-router";
import { askToClose, hasDialog } from "@/kit/useDialog";
import { DiscardQuestion } from "@/kit/DiscardQuestion";
import { unsavedPage } from "@/kit/Unsaved";
import { useBiz } from "@/store/useBiz";

/**
 * Keeps typed text from being left behind. While a dialog is open, the back button of the browser closes it, as Escape
 * does; a page with typed text on it asks before another one takes its place. Behind the lock screen both simply stay.
 * So this is for a part that the lock does not hide; hidden, a blocker would also leave its former self in the router.
 */
export function LeaveGuard() {
  const isLocked = useBiz(({ locked }) => locked);
  const [question, setQuestion] = useState("");
  const blocker = useBlocker(({ historyAction, currentLocation, nextLocation }) => {
    const isBack = historyAction === "POP";
    const closesDialog = isBack && hasDialog();
    const staysOnPage = currentLocation.pathname === nextLocation.pathname;
    const unsaved = closesDialog || staysOnPage ? undefined : unsavedPage();
    setQuestion(unsaved?.isShown ? unsaved.question : "");
    return closesDialog || (unsaved !== undefined && (isBack || unsaved.isShown));
  });

  useEffect(() => {
    if (blocker.state !== "blocked" || question) return;
    blocker.reset();
    askToClose();
  }, [blocker, question]);

  // Nobody discards another's text without the PIN.
  if (blocker.state !== "blocked" || !question || isLocked) return null;
  return <DiscardQuestion open title={question} onKeep={blocker.reset} onDiscard={blocker.proceed} />;
}
