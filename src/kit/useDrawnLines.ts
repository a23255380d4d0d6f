import type { VirtualItem, Virtualizer } from "@tanstack/react-virtual";
import { useEffect, useState } from "react";

/** Lines beyond the edge that are added for one picture. */
const AT_ONCE = 3;

/**
 * The lines of a long list that are drawn now. Those in view always are. While it scrolls, those beyond the edge follow a
 * few with each picture: all that one turn of the wheel brings would take longer than a picture lasts.
 */
export function useDrawnLines<Scroller extends Element | Window>(
  lines: Virtualizer<Scroller, HTMLLIElement>,
): VirtualItem[] {
  const [reach, setReach] = useState({ from: 0, to: 0 });
  let drawn = lines.getVirtualItems();
  if (lines.isScrolling && lines.range) {
    const { startIndex, endIndex } = lines.range;
    const hasJumped = reach.to < startIndex || reach.from > endIndex;
    const from = hasJumped ? startIndex : Math.min(startIndex, reach.from);
    const to = hasJumped ? endIndex : Math.max(endIndex, reach.to);
    drawn = drawn.filter(({ index }) => index >= from && index <= to);
  }

  const [first, last] = [drawn[0]?.index ?? 0, drawn.at(-1)?.index ?? 0];
  useEffect(() => {
    const frame = requestAnimationFrame(() => setReach({ from: first - AT_ONCE, to: last + AT_ONCE }));
    return () => cancelAnimationFrame(frame);
  }, [first, last]);
  return drawn;
}
