import { useEffect, useState } from "react";
import { platform } from "@/store/useBiz";
import { ConfirmDialog } from "./ConfirmDialog";

/**
 * Keeps a typed form from being thrown away by a stray tap. While `isTyped`, `ask(leave)` puts the question first, and
 * the browser asks before the page is reloaded or left. Draw `question` anywhere in the form.
 */
export function useDiscardQuestion(isTyped: boolean, title: string) {
  const [waiting, setWaiting] = useState<{ leave: () => void } | null>(null);
  useEffect(() => (isTyped ? platform.page.askBeforeLeaving() : undefined), [isTyped]);

  const ask = (leave: () => void) => (isTyped ? setWaiting({ leave }) : leave());
  const question = (
    <ConfirmDialog
      open={waiting !== null}
      onClose={() => setWaiting(null)}
      onConfirm={() => {
        setWaiting(null);
        waiting?.leave();
      }}
      title={title}
      body="What you typed is not saved yet."
      confirmLabel="Discard"
      cancelLabel="Keep typing"
      danger
    />
  );
  return { ask, question };
}
