import { toast } from "@/kit/Toaster";
import { platform, useBiz } from "@/store/useBiz";

const NOT_STORED =
  "Your last changes could not be stored on this device, so the app was not closed. Make room on it and try again.";

/** Before anything that ends the program. Rejects when the open business cannot be stored: then the program must go on. */
export async function storeBeforeEnd(): Promise<void> {
  const { locked, flushSave } = useBiz.getState();
  if (!locked && !(await flushSave())) throw new Error(NOT_STORED);
}

/** Starts the program again once everything is stored, else says why not. `change` is made in between. */
export async function restart(change?: () => void): Promise<void> {
  try {
    await storeBeforeEnd();
  } catch {
    return toast(NOT_STORED, "err");
  }
  change?.();
  platform.page.reload();
}

/** Ends the offline mode: the sync starts with the program. */
export const enableCloudSync = () => restart(() => useBiz.getState().setCloudOff(false));
