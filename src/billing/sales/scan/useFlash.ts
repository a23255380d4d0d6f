import { useEffect, useState } from "react";

const SHOWN_MS = 1400;

export interface Flash {
  text: string;
  isBad?: boolean;
}

/** A word to the cashier that goes by itself. A new one takes the place of the last, so fast scans pile nothing up. */
export function useFlash() {
  const [flash, setFlash] = useState<Flash>();
  useEffect(() => {
    if (!flash) return;
    const timer = setTimeout(() => setFlash(undefined), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [flash]);
  return [flash, setFlash] as const;
}
