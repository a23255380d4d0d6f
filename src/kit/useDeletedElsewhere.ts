import { useEffect } from "react";
import { toast } from "./Toaster";
import { useSteady } from "./useSteady";

/** Closes a dialog whose record another device has taken away, and says why: what was typed there is not recorded. */
export function useDeletedElsewhere(isGone: boolean, said: string, close: () => void): void {
  const steady = useSteady({ close });
  useEffect(() => {
    if (!isGone) return;
    steady.close();
    toast(said, "err");
  }, [isGone, said, steady]);
}
