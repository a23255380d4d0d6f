import { useEffect, useEffectEvent } from "react";

/**
 * Hears an event of the window as long as the part is drawn, after the page has heard it, or before with `capture`. Of
 * several parts, the one that came first hears it first.
 */
export function useWindowEvent<Name extends keyof WindowEventMap>(
  name: Name,
  hear: (event: WindowEventMap[Name]) => void,
  capture = false,
): void {
  const latest = useEffectEvent(hear);
  useEffect(() => {
    const listener = (event: WindowEventMap[Name]) => latest(event);
    window.addEventListener(name, listener, capture);
    return () => window.removeEventListener(name, listener, capture);
  }, [name, capture]);
}
