import { useWindowEvent } from "@/kit/useWindowEvent";
import { comboOf } from "@/navigation/shortcuts";

/** Ctrl+Z and Ctrl+Y. A text field keeps them for its own text, and behind a dialog nothing changes. */
export function useUndoKeys(undo: () => void, redo: () => void) {
  useWindowEvent("keydown", (event) => {
    const act = { "Ctrl+Z": undo, "Ctrl+Y": redo }[comboOf(event)];
    if (!act || document.querySelector(':focus:read-write, [aria-modal="true"]')) return;
    event.preventDefault();
    act();
  });
}
