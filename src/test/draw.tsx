import type { ReactNode } from "react";
import { flushSync } from "react-dom";
import { createRoot, type Root } from "react-dom/client";
import { onTestFinished } from "vitest";

let drawn: { root: Root; place: HTMLElement } | undefined;

/** Puts a part on the page until the test ends, and gives its place. Drawn again, it takes new props and keeps its state. */
export function draw(part: ReactNode): HTMLElement {
  if (!drawn) {
    const place = document.body.appendChild(document.createElement("div"));
    drawn = { root: createRoot(place), place };
    onTestFinished(erase);
  }
  const { root, place } = drawn;
  flushSync(() => root.render(part));
  return place;
}

/** Takes what is drawn off the page before the test ends. */
export function erase(): void {
  drawn?.root.unmount();
  drawn?.place.remove();
  drawn = undefined;
}
