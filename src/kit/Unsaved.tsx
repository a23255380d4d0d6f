import { useEffect, useRef, useState } from "react";
import { stage } from "@/platform/stage";
import { platform } from "@/store/useBiz";
import { DiscardQuestion } from "./DiscardQuestion";
import { keepPresses } from "./keepPresses";
import { LEAVE } from "./useDialog";
import { type TypedForm, useIsTyped } from "./useIsTyped";

/**
 * Stands in every form. While something is typed there that is not saved yet, whoever closes its dialog or goes to
 * another page is asked `question` first; the browser asks before it reloads. Outside the dialog, closing that loses
 * nothing, and only leaving the page asks.
 */
export function Unsaved({ question, ...form }: TypedForm & { question: string }) {
  const isTyped = useIsTyped(form);
  const mark = useRef<HTMLSpanElement>(null);
  const [waiting, setWaiting] = useState<{ leave: () => void }>();

  useEffect(() => {
    if (!isTyped) return;
    const listening = new AbortController();
    const onLeave = (event: CustomEventInit<() => void> & Event) => {
      event.preventDefault();
      // One question is enough where several forms stand in a dialog.
      event.stopImmediatePropagation();
      setWaiting({ leave: event.detail! });
    };
    const dialog = mark.current?.closest("dialog");
    dialog?.addEventListener(LEAVE, onLeave, { signal: listening.signal });
    if (dialog) keepPresses(dialog, listening.signal);
    const stopAsking = platform.page.askBeforeLeaving();
    return () => {
      listening.abort();
      stopAsking();
    };
  }, [isTyped]);

  if (!isTyped) return null;
  return (
    <>
      <span ref={mark} hidden data-unsaved={question} />
      <DiscardQuestion
        open={waiting !== undefined}
        title={question}
        onKeep={() => setWaiting(undefined)}
        onDiscard={() => {
          setWaiting(undefined);
          waiting?.leave();
        }}
      />
    </>
  );
}

const markIn = (place: ParentNode | null) => place?.querySelector<HTMLElement>("[data-unsaved]");

/** The question about what is half typed in a part of the page, or on a page that waits out of sight. */
export const unsavedIn = (place: ParentNode | null = stage) => markIn(place)?.dataset.unsaved;

/** What the page asks before it is left, if anything. Behind the lock screen it waits unseen. */
export function unsavedPage(): { question: string; isShown: boolean } | undefined {
  const mark = markIn(stage);
  return mark
    ? { question: mark.dataset.unsaved ?? "", isShown: mark.parentElement?.checkVisibility() ?? false }
    : undefined;
}
