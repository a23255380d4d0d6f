import { useEffect, useEffectEvent } from "react";

type Handler = () => void;

const HAND_OVER_MS = 5000;

/** The keyboard of the window: who answers to each shortcut, and the one that waits for the page it has opened. */
const keyboard = { handlers: new Map<string, Handler[]>(), waiting: null as { id: string; since: number } | null };

/**
 * Lets the screen on view answer to a shortcut: `useShortcut("form.save", save)`. The screen that came last has it. A
 * shortcut that led to this screen from another one is answered as soon as the screen stands.
 */
export function useShortcut(id: string, handler: Handler, enabled = true): void {
  const answer = useEffectEvent(handler);
  useEffect(() => {
    if (!enabled) return;
    const own = () => answer();
    keyboard.handlers.set(id, [...(keyboard.handlers.get(id) ?? []), own]);
    const { waiting } = keyboard;
    if (waiting?.id === id && Date.now() - waiting.since < HAND_OVER_MS) {
      keyboard.waiting = null;
      setTimeout(() => handlerOf(id)?.());
    }
    return () => {
      keyboard.handlers.set(id, keyboard.handlers.get(id)!.filter((other) => other !== own)); // prettier-ignore
    };
  }, [id, enabled]);
}

/** What the screen on view does at a shortcut, if anything. */
export function handlerOf(id: string): Handler | undefined {
  return keyboard.handlers.get(id)?.at(-1);
}

/** Leaves a shortcut to the page that is being opened for it. */
export function handOver(id: string): void {
  keyboard.waiting = { id, since: Date.now() };
}
