import { vi } from "vitest";
import { ciphered, isCiphering } from "../startDevice";

/** One turn of the event loop. */
export const turn = () => new Promise((resolve) => setImmediate(resolve));

/** Waits until all devices wait for a timer, or for a reply that is held. */
export async function calm(): Promise<void> {
  await vi.dynamicImportSettled();
  await quietTurns();
}

async function quietTurns() {
  for (let quiet = 0; quiet < 8; quiet = isCiphering() ? 0 : quiet + 1) {
    if (isCiphering()) await ciphered();
    await turn();
  }
}

/** Lets time pass, one timer after another, so that a seed gives the same story again. */
export async function pass(ms: number): Promise<void> {
  let isOver = false;
  setTimeout(() => (isOver = true), ms);
  await calm();
  while (!isOver) {
    vi.advanceTimersToNextTimer();
    await quietTurns();
  }
}
