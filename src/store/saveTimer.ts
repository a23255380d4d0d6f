const BURST = 400;

interface SavingVault {
  saveNow(): Promise<boolean>;
  /** How long the next save may wait, in milliseconds. Undefined: it is due. */
  saveRests(): Promise<number> | undefined;
}

/**
 * The one save timer of a store: a burst of actions is saved once, 400 ms after the last of them, or when the vault has
 * rested from the last save.
 */
export function createSaveTimer(vault: SavingVault) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => {
    clearTimeout(timer);
    timer = undefined;
  };
  function save() {
    timer = undefined;
    void vault.saveNow();
  }
  async function wait(rests: Promise<number>) {
    const of = timer;
    const rest = await rests;
    // Something else may have changed or saved meanwhile.
    if (timer === of) timer = setTimeout(save, rest);
  }
  return {
    schedule() {
      cancel();
      timer = setTimeout(() => {
        const rests = vault.saveRests();
        if (rests) void wait(rests);
        else save();
      }, BURST);
    },
    cancel,
    /** Saves now what waits to be saved. */
    finish: async () => {
      if (timer === undefined) return;
      cancel();
      await vault.saveNow();
    },
  };
}
