/** What a press is meant for. A text field has what it needs with the first half of it. */
const PRESSED = "button, label, summary, a, [role=option]";

/**
 * Sees that a press in a form counts although its button moves: to leave a field that was typed in may add a line above,
 * and the browser gives no click to what is no longer under the pointer.
 */
export function keepPresses(form: HTMLElement, signal: AbortSignal): void {
  let press: { on?: HTMLElement | null; x: number; y: number } | undefined;
  form.addEventListener(
    "mousedown",
    ({ target, button, clientX: x, clientY: y }) => {
      const on = target instanceof Element && button === 0 ? target.closest<HTMLElement>(PRESSED) : undefined;
      press = { on, x, y };
    },
    { capture: true, signal },
  );
  form.addEventListener(
    "mouseup",
    (event) => {
      const { on, x, y } = press ?? {};
      press = undefined;
      const hasMoved = event.clientX !== x || event.clientY !== y;
      // Another form in the same dialog has seen to it.
      if (!on?.isConnected || hasMoved || on.contains(event.target as Node) || event.defaultPrevented) return;
      event.preventDefault();
      on.click();
    },
    { signal },
  );
}
