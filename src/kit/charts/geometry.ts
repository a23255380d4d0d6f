/** Where the parts of a chart stand, in the units of its drawing. */

export const AREA_WIDTH = 720;
export const BARS_WIDTH = 320;
export const RING = { box: 128, radius: 54, edge: 63 };

/** The largest value, which fills the chart; at least 1, so that a row of zeros has a scale too. */
export const topOf = (values: readonly number[]) => values.reduce((top, value) => (value > top ? value : top), 1);

/** The levels of the grid lines: from 0, in about three steps of 1, 2 or 5 times a power of ten. */
export function gridLevels(top: number): number[] {
  const power = 10 ** Math.floor(Math.log10(top / 3));
  const step = power * ([1, 2, 5].find((round) => top / 3 / power <= round) ?? 10);
  return Array.from({ length: Math.floor(top / step + 0.001) + 1 }, (_, at) => at * step);
}

/** The scales of a trend of two or more points. Below its baseline stand the labels. */
export function trendScale(count: number, top: number, height: number) {
  const baseline = height - 18;
  const margin = 6;
  const step = (AREA_WIDTH - 2 * margin) / (count - 1);
  return {
    baseline,
    x: (index: number) => margin + step * index,
    y: (value: number) => baseline - (value / top) * baseline,
    /** Of two points that are equally near, the earlier. */
    nearest: (x: number) => Math.min(count - 1, Math.max(0, Math.ceil((x - margin) / step - 0.5))),
  };
}

/** One bar for each value. What is 0 or less still shows as a stub. */
export function barBoxes(values: readonly number[], height: number) {
  const top = topOf(values);
  // From about forty bars on, full gaps would leave the bars no room.
  const gap = Math.min(8, 248 / values.length);
  const width = (BARS_WIDTH - gap * (values.length - 1)) / values.length;
  return values.map((value, index) => {
    const tall = Math.max(3, (value / top) * height);
    return { x: index * (width + gap), y: height - tall, width, height: tall, isTop: value === top };
  });
}

/** Under many bars only every so many labels find room. A character is about six units wide. */
export function labelStep(labels: readonly string[]): number {
  const longest = topOf(labels.map((label) => label.length));
  return Math.max(1, Math.ceil(((longest + 2) * 6 * labels.length) / BARS_WIDTH));
}

/** A place on the ring, `turn` of a full circle clockwise from 12 o'clock. */
function onRing(turn: number, radius: number) {
  const angle = turn * 2 * Math.PI;
  return { x: RING.box / 2 + radius * Math.sin(angle), y: RING.box / 2 - radius * Math.cos(angle) };
}

/** Each value's share of the ring: where it starts, its arc, and the middle of its outer edge. */
export function ringSegments(values: readonly number[]) {
  const total = values.reduce((sum, value) => sum + value, 0);
  const at = (turn: number) => {
    const { x, y } = onRing(turn, RING.radius);
    return `${x.toFixed(2)} ${y.toFixed(2)}`;
  };
  const arcTo = (turn: number) => `A${RING.radius} ${RING.radius} 0 0 1 ${at(turn)}`;
  let end = 0;
  const segments = values.map((value) => {
    const share = value / (total || 1);
    const start = end;
    end += share;
    const middle = start + share / 2;
    // In two halves: an arc that ends where it began is not drawn.
    return { start, share, path: `M${at(start)}${arcTo(middle)}${arcTo(end)}`, anchor: onRing(middle, RING.edge) };
  });
  return { total, segments };
}
