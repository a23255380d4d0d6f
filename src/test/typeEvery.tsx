import { onTestFinished, vi } from "vitest";

/** Lets so many milliseconds pass between two keys, however busy the machine is: scanners type fast. */
export function typeEvery(pause: number) {
  const keys = { pause };
  let now = 0;
  const tick = () => (now += keys.pause);
  vi.spyOn(Event.prototype, "timeStamp", "get").mockImplementation(() => now);
  window.addEventListener("keydown", tick, true);
  onTestFinished(() => window.removeEventListener("keydown", tick, true));
  return keys;
}
