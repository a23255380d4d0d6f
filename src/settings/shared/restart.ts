import { toast } from "@/kit/Toaster";
import { platform, storeBeforeEnd, useBiz } from "@/store/useBiz";

const NOT_STORED =
  "Your last changes could not be stored on this device, so the app was not closed. Make room on it and try again.";

/** Rejects when this device cannot store the open business: then nothing may be installed that closes the app. */
export async function storeBeforeInstall(): Promise<void> {
  if (!(await storeBeforeEnd())) throw new Error(NOT_STORED);
}

/** Starts the program again once everything is stored, else says why not. `change` is made in between. */
export async function restart(change?: () => void): Promise<void> {
  if (!(await storeBeforeEnd())) return toast(NOT_STORED, "err");
  change?.();
  platform.page.reload();
}

/** Ends the offline mode: the sync starts with the program. */
export const enableCloudSync = () => restart(() => useBiz.getState().setCloudOff(false));
