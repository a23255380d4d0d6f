import { useWindowEvent } from "@/kit/useWindowEvent";
import { isTyping } from "@/navigation/isTyping";
import type { Digit, PadKey } from "./pad";

const SIGNS: Record<string, PadKey> = {
  ".": ".",
  ",": ".",
  Backspace: "back",
  Escape: "clear",
  Delete: "clear",
  Enter: "action",
};

/** Lets the computer's keyboard press the keys of the pad, unless a field or a dialog is being used. */
export function useKeyboard(onKey: (key: PadKey) => void) {
  useWindowEvent("keydown", (event) => {
    const key = /^\d$/.test(event.key) ? (event.key as Digit) : SIGNS[event.key];
    if (!key || event.metaKey || event.ctrlKey || event.altKey || event.defaultPrevented) return;
    if (isTyping(document.activeElement) || document.querySelector('[aria-modal="true"]')) return;
    // Space presses a button, but only Enter follows a link: the keyboard must be able to leave the page.
    if (key === "action" && document.activeElement?.matches("a[href]:not([aria-current])")) return;
    if (key !== "clear") event.preventDefault();
    onKey(key);
  });
}
