import { type BizStore, createBiz } from "@/store/createBiz";
import type { TestPlatform } from "./testPlatform";

/** With these, a PIN is quick to check. */
export const QUICK_ROUNDS = { rounds: 10, olderRounds: 5 };

/** Starts the program on a test device, up to its first or lock screen. */
export async function startDevice(platform: TestPlatform): Promise<BizStore> {
  const biz = createBiz(platform, { rounds: QUICK_ROUNDS });
  await biz.getState().checkVault();
  return biz;
}

/** Ciphering happens on other threads, which a busy machine lets wait for a long time. */
const ciphering = new Set<Promise<unknown>>();
for (const name of ["importKey", "deriveKey", "encrypt", "decrypt", "digest"] as const) {
  const original = crypto.subtle[name] as (...values: unknown[]) => Promise<unknown>;
  const counted = (...values: unknown[]) => {
    const work: Promise<unknown> = original.apply(crypto.subtle, values).finally(() => ciphering.delete(work));
    ciphering.add(work);
    return work;
  };
  Object.defineProperty(crypto.subtle, name, { value: counted, configurable: true });
}

export const isCiphering = () => ciphering.size > 0;

/** Waits for the ciphering that is under way, and leaves the processor to it. */
export const ciphered = () => Promise.allSettled(ciphering);

const CALM_TURNS = 20;

/** Waits until everything that was under way is written, or never will be. */
export async function settle(platform: TestPlatform): Promise<void> {
  let { writes } = platform.test;
  for (let calm = 0; calm < CALM_TURNS; calm++) {
    // One turn of the event loop, in which everything that is due goes on.
    await new Promise((resolve) => setTimeout(resolve, 1));
    if (isCiphering() || writes !== platform.test.writes) calm = 0;
    ({ writes } = platform.test);
  }
}
