import { useEffect, useState } from "react";
import { platform } from "@/store/useBiz";
import { ConfirmDialog } from "./ConfirmDialog";

interface DiscardQuestionProps {
  open: boolean;
  title: string;
  onKeep: () => void;
  onDiscard: () => void;
}

/** Asks before typed text is thrown away. */
export const DiscardQuestion = ({ open, title, onKeep, onDiscard }: DiscardQuestionProps) => (
  <ConfirmDialog
    open={open}
    onClose={onKeep}
    onConfirm={onDiscard}
    title={title}
    body="What you typed is not saved yet."
    confirmLabel="Discard"
    cancelLabel="Keep typing"
    danger
  />
);

/**
 * Keeps a typed form from being thrown away by a stray tap. While `isTyped`, `ask(leave)` puts the question first, and
 * the browser asks before the page is reloaded or left. Draw `question` anywhere in the form.
 */
export function useDiscardQuestion(isTyped: boolean, title: string) {
  const [waiting, setWaiting] = useState<{ leave: () => void } | null>(null);
  useEffect(() => (isTyped ? platform.page.askBeforeLeaving() : undefined), [isTyped]);

  const ask = (leave: () => void) => (isTyped ? setWaiting({ leave }) : leave());
  const question = (
    <>
      {isTyped && <span hidden data-typed={title} />}
      <DiscardQuestion
        open={waiting !== null}
        onKeep={() => setWaiting(null)}
        onDiscard={() => {
          setWaiting(null);
          waiting?.leave();
        }}
        title={title}
      />
    </>
  );
  return { ask, question };
}
