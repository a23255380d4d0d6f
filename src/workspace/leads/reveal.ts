/** A `ref` that scrolls to its element as it appears: on a phone, what a search says stands below the screen's edge. */
export function reveal(element: HTMLElement | null): void {
  element?.scrollIntoView({ block: "nearest" });
}
