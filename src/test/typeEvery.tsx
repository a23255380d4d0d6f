import { onTestFinished, vi } from "vitest";
import { userEvent } from "vitest/browser";

/** Lets so many milliseconds pass between two keys, however busy the machine is: scanners type fast. */
export function typeEvery(pause: number) {
  const keys = { pause, type, scan };
  let now = 0;
  const tick = () => (now += keys.pause);
  vi.spyOn(Event.prototype, "timeStamp", "get").mockImplementation(() => now);
  window.addEventListener("keydown", tick, true);
  onTestFinished(() => window.removeEventListener("keydown", tick, true));

  async function at(speed: number, text: string) {
    now += 1000;
    keys.pause = speed;
    await userEvent.keyboard(text);
  }
  /** Types as a quick hand does. */
  function type(text: string) {
    return at(100, text);
  }
  /** Reads barcodes, one after the other. */
  async function scan(...codes: string[]) {
    for (const code of codes) await at(10, `${code}{Enter}`);
  }
  return keys;
}
