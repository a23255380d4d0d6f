/** Waits until the screen shows what was last changed, before work that will hold the page up. */
export function afterPaint(): Promise<void> {
  // A frame's callback runs just before the frame is drawn, a timer set in it just after.
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
}
