import type { TestInfo } from "@playwright/test";

const STEP_MS = 55_000;

/** How Playwright's own runner hears of each call. It has no public name. */
interface Watched {
  _instrumentation: Record<"addListener" | "removeListener", (listener: { onApiCallBegin(): void }) => void>;
}

/**
 * Ends a journey that has begun no new step for nearly a minute. Playwright limits clicks and waits, but neither
 * `evaluate` nor a key press on a frozen page. Returns the way to stop watching.
 */
export function limitSteps(playwright: object, journey: TestInfo): () => void {
  const start = Date.now();
  let whole = journey.timeout;
  let given = whole;
  const listener = {
    onApiCallBegin() {
      // The journey has asked for a time of its own.
      if (journey.timeout !== given) whole = journey.timeout;
      given = whole && Math.min(whole, Date.now() - start + STEP_MS);
      journey.setTimeout(given);
    },
  };
  const calls = (playwright as Watched)._instrumentation;
  calls.addListener(listener);
  return () => calls.removeListener(listener);
}
