import { useEffect, useEffectEvent } from "react";
import { comboOf } from "@/navigation/shortcuts";

/** Ctrl+Z and Ctrl+Y. A text field keeps them for its own text, and behind a dialog nothing changes. */
export function useUndoKeys(undo: () => void, redo: () => void) {
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    const act = { "Ctrl+Z": undo, "Ctrl+Y": redo }[comboOf(event)];
    if (!act || document.querySelector(':focus:read-write, [aria-modal="true"]')) return;
    event.preventDefault();
    act();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKey(event);
    window.addEventListener("keydown", listener);
    return () => window.removeEventListener("keydown", listener);
  }, []);
}
