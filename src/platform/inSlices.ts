import { nextTurn } from "./nextTurn";

/** Milliseconds of work between two pauses. */
export const SLICE = 8;

/** Does long work step by step, and lets the page draw and answer in between. What nobody waits for pauses by `whenIdle`. */
export async function inSlices<T>(work: Generator<unknown, T>, pause: () => Promise<unknown> = nextTurn): Promise<T> {
  for (let since = performance.now(); ;) {
    const step = work.next();
    if (performance.now() - since >= SLICE) {
      await pause();
      since = performance.now();
    }
    if (step.done) return step.value;
  }
}

/** The same for work that awaits: a browser's cryptography may answer without letting the page go on. */
export function createPauses(): () => Promise<void> {
  let since = performance.now();
  return async () => {
    if (performance.now() - since < SLICE) return;
    await nextTurn();
    since = performance.now();
  };
}
