import { useSyncExternalStore } from "react";

const WIDE = "(min-width: 1024px)";

/** Whether the window has room for the side menu; else there are a header, a drawer and a bar at the bottom. */
export function useIsWide(): boolean {
  return useSyncExternalStore(
    (onChange) => {
      const query = matchMedia(WIDE);
      query.addEventListener("change", onChange);
      return () => query.removeEventListener("change", onChange);
    },
    () => matchMedia(WIDE).matches,
  );
}
