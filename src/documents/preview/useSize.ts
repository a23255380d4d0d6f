import { type RefObject, useLayoutEffect, useState } from "react";
import type { Size } from "./paperView";

/** The room inside an element, without its spacing and scroll bars, while it is `shown`. */
export function useSize(element: RefObject<HTMLElement | null>, shown = true): Size | undefined {
  const [size, setSize] = useState<Size>();
  useLayoutEffect(() => {
    if (!shown || !element.current) return;
    const observer = new ResizeObserver(([{ contentRect }]) => {
      // A hidden element keeps its last size.
      if (contentRect.width > 0) setSize({ width: contentRect.width, height: contentRect.height });
    });
    observer.observe(element.current);
    return () => observer.disconnect();
  }, [element, shown]);
  return size;
}
