import { useLayoutEffect, useRef } from "react";
import { prefersReducedMotion } from "./reducedMotion";

/** A tab nearer to the edge of its strip counts as cut off, in pixels. */
const EDGE = 8;

const chosenIn = (strip: HTMLElement) => strip.querySelector<HTMLElement>("[aria-selected=true]");

/** For a strip of tabs: the fill slides over to the chosen tab, and the strip scrolls so that this tab stays in view. */
export function useSlidingTab(value: unknown) {
  const ref = useRef<HTMLDivElement>(null);
  const chosen = useRef<HTMLElement>(null);

  useLayoutEffect(() => {
    const strip = ref.current!;
    const sizes = new ResizeObserver(() => keepInView(strip, "instant"));
    sizes.observe(strip);
    return () => sizes.disconnect();
  }, []);

  useLayoutEffect(() => {
    const strip = ref.current!;
    const [from, to] = [chosen.current, chosenIn(strip)];
    chosen.current = to;
    if (!from?.isConnected || !to || from === to) return;
    const isStill = prefersReducedMotion();
    keepInView(strip, isStill ? "instant" : "smooth");
    return isStill ? undefined : slide(from, to);
  }, [value]);

  return ref;
}

/** Answers how to end the slide early. */
function slide(from: HTMLElement, to: HTMLElement) {
  const start = `translateX(${from.offsetLeft - to.offsetLeft}px) scaleX(${from.offsetWidth / to.offsetWidth})`;
  const end = () => {
    delete to.dataset.slides;
    // A tab that has left the page would keep alive what its listener knows: on the lock screen, a PIN.
    to.onanimationend = null;
  };
  to.style.setProperty("--slide-from", start);
  to.dataset.slides = "true";
  to.onanimationend = end;
  return end;
}

function keepInView(strip: HTMLElement, behavior: ScrollBehavior) {
  const tab = chosenIn(strip)?.getBoundingClientRect();
  const seen = strip.getBoundingClientRect();
  if (!tab || (tab.left >= seen.left + EDGE && tab.right <= seen.right - EDGE)) return;
  strip.scrollBy({ left: tab.left - seen.left - (seen.width - tab.width) / 2, behavior });
}
