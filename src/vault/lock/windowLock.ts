import { uid } from "@/base/ids";
import { createQueue } from "@/base/queue";
import { lockHolder } from "@/platform/lockHolder";
import type { Platform } from "@/platform/platform";
import { VaultKept } from "../shared/vaultKept";

const LOCK = "ravelkit.vault";
/** A window that wants the vault writes here; the one that has it hears of that. */
const ASK = "ravelkit.vaultWanted";

const QUESTION = "Another window has something half typed that is not saved yet. Discard it, and go on in this window?";

/** How long a window that is asked may take to save, in milliseconds, before the vault is taken from it. */
const PATIENCE = 15_000;
/** How often a waiting window looks whether the vault is free, and asks for it. */
const LOOK_AGAIN = 60;
const ASK_AGAIN = 600;

/** The window that has the vault. */
export const vaultHolder = () => lockHolder(LOCK);

export type WindowLock = ReturnType<typeof createWindowLock>;

/**
 * Only one window of a device has the vault, else two would write over each other. `giveUp` saves and locks this
 * window when another one asks; `onLost` locks it when the vault was taken away, after which it may write nothing.
 */
export function createWindowLock(
  { page, storage }: Pick<Platform, "page" | "storage">,
  giveUp: () => Promise<void>,
  onLost: () => void,
) {
  let release: (() => void) | null = null;
  let times = 0;
  /** Giving up and taking follow one another, else this window could lose a lock that it believes to have. */
  const queued = createQueue();

  const request = async (steal: boolean) => {
    release = await page.holdLock(LOCK, {
      steal,
      onLost() {
        release = null;
        onLost();
      },
    });
    if (release) times++;
    return release !== null;
  };

  page.onStorage((key, value) => {
    const asked = release;
    if (key !== ASK || value === null || !asked) return;
    void queued(async () => {
      // Asked more than once: it may have been given up already, and taken again.
      if (release !== asked) return;
      await giveUp().finally(() => {
        release?.();
        release = null;
      });
    });
  });

  return {
    isHeld: () => release !== null,
    /** How often this window has taken the vault; what it knows from an earlier time may be old. */
    times: () => times,

    /** Takes the vault when no other window has it. */
    tryToHold: () => queued(async () => release !== null || request(false)),

    /** Takes the vault, from another window if need be. Rejects with `VaultKept` when something is typed there that stays. */
    hold: () =>
      queued(async () => {
        if (release || (await request(false))) return;
        if ((await page.hasUnsavedWindow()) && !page.confirm(QUESTION)) throw new VaultKept();
        const from = performance.now();
        let nextAsk = from;
        while (!(await request(performance.now() - from > PATIENCE))) {
          // Again and again: a third window may have been quicker, and heard nothing of it.
          if (performance.now() >= nextAsk) {
            storage.set(ASK, uid("win"));
            nextAsk = performance.now() + ASK_AGAIN;
          }
          await new Promise((resolve) => setTimeout(resolve, LOOK_AGAIN));
        }
        storage.remove(ASK);
      }),
  };
}
