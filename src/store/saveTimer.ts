const BURST = 400;

/** The one save timer of a store: a burst of actions is saved once, 400 ms after the last of them. */
export function createSaveTimer(save: () => Promise<boolean>) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const cancel = () => clearTimeout(timer);
  return {
    schedule() {
      cancel();
      timer = setTimeout(() => void save(), BURST);
    },
    cancel,
  };
}
