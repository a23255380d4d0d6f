import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { platform } from "@/store/useBiz";
import { DiscardQuestion, NOT_SAVED } from "./DiscardQuestion";
import { keepPresses } from "./keepPresses";
import { LEAVE } from "./useDialog";
import { type TypedForm, useIsTyped } from "./useIsTyped";

interface UnsavedProps extends TypedForm {
  question: string;
  /** For a dialog that keeps its text while closed: whether it is open. Opened again with that, it asks, too. */
  open?: boolean;
  /** Empties such a form. */
  onDiscard?: () => void;
}

/**
 * Stands in every form. While something is typed there that is not saved yet, whoever closes its dialog or goes to
 * another page is asked `question` first; the browser asks before it reloads. Outside the dialog, closing that loses
 * nothing, and only leaving the page asks.
 */
export function Unsaved({ question, open, onDiscard, ...form }: UnsavedProps) {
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

  const wasOpen = useRef(open);
  // Not while drawing, or the dialog would open above its question.
  useLayoutEffect(() => {
    if (open && !wasOpen.current && isTyped && onDiscard) setWaiting({ leave: onDiscard });
    wasOpen.current = open;
  }, [open, isTyped, onDiscard]);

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

/** The question about what is half typed in a part of the page, or anywhere, also on a page that waits out of sight. */
export const unsavedIn = (place: ParentNode | null = document) => markIn(place)?.dataset.unsaved;

/** What the page asks before it is left, if anything. Behind the list of businesses it waits unseen. */
export function unsavedPage(): { question: string; isShown: boolean } | undefined {
  const mark = markIn(document);
  return mark
    ? { question: mark.dataset.unsaved ?? "", isShown: mark.parentElement?.checkVisibility() ?? false }
    : undefined;
}

/** The question about all that a lock would lose: what is half typed, and work that goes on beside the pages. */
export const unsavedWork = () =>
  platform.page.asksBeforeLeaving() ? (unsavedIn() ?? "Discard what is not saved yet?") : undefined;

/** Stands in a question whose yes also locks, and says what goes with that. */
export function UnsavedNote() {
  const [isLost] = useState(() => unsavedWork() !== undefined);
  return isLost && <b className="neg block">{NOT_SAVED}</b>;
}

/**
 * For a button without a question of its own that closes the page, or locks: `leave` goes on at once where nothing is lost
 * by that, else after a yes. The second one is the question, to be drawn beside the button.
 */
export function useLeave(onKeep?: () => void) {
  const [leaving, setLeaving] = useState<{ question: string; go: () => void } | null>(null);
  const leave = (go: () => void, question = unsavedIn()) => {
    if (question) setLeaving({ question, go });
    else go();
  };
  const asked = (
    <DiscardQuestion
      open={leaving !== null}
      title={leaving?.question ?? ""}
      onKeep={() => {
        setLeaving(null);
        onKeep?.();
      }}
      onDiscard={() => {
        setLeaving(null);
        leaving?.go();
      }}
    />
  );
  return [leave, asked] as const;
}
