import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from "react";

/** A point that was tapped. */
export interface ChartSelection {
  index: number;
  label: string;
  value: number;
}

/** What `Area`, `Bars` and `Donut` all take. */
export interface ChartProps {
  /** The chart's title, in the tooltip and for screen readers. */
  name?: string;
  /** Writes every value that the chart shows or speaks. */
  format?: (value: number) => string;
  /** Hears of a touch, a pen and a click on the legend; never of the keyboard. */
  onSelect?: (selection: ChartSelection) => void;
}

export interface Place {
  x: number;
  y: number;
}

/** The points of a chart; one without a label is called by its number. */
export const pointsOf = (values: readonly number[], labels: readonly string[]): ChartSelection[] =>
  values.map((value, index) => ({ index, label: labels[index] ?? `#${index + 1}`, value }));

interface Chart extends Pick<ChartProps, "onSelect"> {
  points: readonly ChartSelection[];
  /** The size of the drawing, and where in it the tooltip of a point belongs. */
  viewBox: readonly [width: number, height: number];
  anchorOf: (index: number) => Place;
}

export type ChartFocus = ReturnType<typeof useChartFocus>[0];

/** Which point of a chart is being read, by pointer or by keyboard. The second answer is the drawing's `ref`. */
export function useChartFocus({ points, viewBox, anchorOf, onSelect }: Chart) {
  const drawing = useRef<SVGSVGElement>(null);
  const [held, setHeld] = useState<{ index: number; anchor: Place } | null>(null);
  const point: ChartSelection | undefined = held ? points[held.index] : undefined;
  const isFocused = point !== undefined;

  useEffect(() => {
    if (!isFocused) return;
    const done = new AbortController();
    const clearOn = (event: string) =>
      document.addEventListener(event, () => setHeld(null), { capture: true, signal: done.signal });
    clearOn("pointerdown");
    // The scrolling that brought the chart into view is reported only with the next frame.
    requestAnimationFrame(() => clearOn("scroll"));
    return () => done.abort();
  }, [isFocused]);

  const hide = () => setHeld(null);

  const focus = (index: number) => {
    const box = drawing.current?.getBoundingClientRect();
    if (!box) return;
    const { x, y } = anchorOf(index);
    setHeld({
      index,
      anchor: { x: box.left + (x / viewBox[0]) * box.width, y: box.top + (y / viewBox[1]) * box.height },
    });
  };

  const select = (index: number) => {
    focus(index);
    onSelect?.(points[index]);
  };

  const press = (index: number, { pointerType }: PointerEvent) => (pointerType === "mouse" ? focus : select)(index);

  /** A finger leaves as it lifts, and what it asked for is still to be read. */
  const leave = ({ pointerType }: PointerEvent) => {
    if (pointerType !== "touch") hide();
  };

  const onKeyDown = (event: KeyboardEvent) => {
    const last = points.length - 1;
    const next = point && point.index < last ? point.index + 1 : 0;
    const before = point && point.index > 0 ? point.index - 1 : last;
    const to = { ArrowRight: next, ArrowDown: next, ArrowLeft: before, ArrowUp: before, Home: 0, End: last }[event.key];
    if (to !== undefined) focus(to);
    else if (event.key === "Escape") hide();
    else return;
    event.preventDefault();
  };

  /** The handlers of whatever stands for one point. */
  const target = (index: number) => ({
    onPointerEnter: () => focus(index),
    onPointerLeave: leave,
    onPointerDown: (event: PointerEvent) => press(index, event),
  });

  const anchor = point && held?.anchor;
  return [{ point, anchor, focus, hide, select, press, leave, onKeyDown, target }, drawing] as const;
}
