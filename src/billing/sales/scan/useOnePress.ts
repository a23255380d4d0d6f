import { useEffect, useEffectEvent, useRef } from "react";

/**
 * Drops the second half of a double press when the first has changed `layout`, and so put another button under the
 * finger: "Complete" after "Review & pay", "Cancel" after "Back to scan", the bin of the next line.
 */
export function useOnePress(layout: string): void {
  const pressedOn = useRef(layout);
  const onClick = useEffectEvent((click: MouseEvent) => {
    if (click.detail < 2) pressedOn.current = layout;
    else if (pressedOn.current !== layout) click.stopPropagation();
  });
  useEffect(() => {
    const listening = new AbortController();
    window.addEventListener("click", (click) => onClick(click), { capture: true, signal: listening.signal });
    return () => listening.abort();
  }, []);
}
