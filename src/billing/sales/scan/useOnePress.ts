import { useRef } from "react";
import { useWindowEvent } from "@/kit/useWindowEvent";

/**
 * Drops the second half of a double press when the first has changed `layout`, and so put another button under the
 * finger: "Complete" after "Review & pay", "Cancel" after "Back to scan", the bin of the next line.
 */
export function useOnePress(layout: string): void {
  const pressedOn = useRef(layout);
  const onClick = (click: MouseEvent) => {
    if (click.detail < 2) pressedOn.current = layout;
    else if (pressedOn.current !== layout) click.stopPropagation();
  };
  useWindowEvent("click", onClick, true);
}
