import { useSyncExternalStore } from "react";
import { platform } from "@/store/useBiz";

function watch(listener: () => void) {
  const stop = new AbortController();
  for (const change of ["online", "offline"]) window.addEventListener(change, listener, { signal: stop.signal });
  return () => stop.abort();
}

/** False while the device knows that it has no connection. */
export const useOnline = (): boolean => useSyncExternalStore(watch, platform.network.online);
