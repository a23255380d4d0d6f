import { expect, it } from "vitest";
import { pageAt, pageCount, paperName, paperPx, pinchedZoom, shownScale, steppedZoom } from "./paperView";

const A4 = paperPx(210, 297);

it.each([
  ["fit-page", 808, 608, 0.534],
  ["fit-width", 808, 608, 1.008],
  ["fit-page", 50, 50, 0.2],
  ["fit-width", 50, 50, 0.25],
  ["fit-width", 4000, 608, 2.5],
  [1.15, 50, 50, 1.15],
] as const)("shows A4 at %s in %i by %i pixels at %d", (zoom, width, height, scale) => {
  expect(shownScale(zoom, A4, { width, height })).toBe(scale);
});

it("names a paper on its side as it does upright", () => {
  const names = [paperName(210, 297), paperName(297, 210), paperName(210, 148), paperName(80, 220)];
  expect(names).toEqual(["A4", "A4", "A5", "Thermal"]);
});

it("steps from the shown scale, and pinches less far out than it steps", () => {
  expect([steppedZoom(0.534, 1), steppedZoom(0.3, -1), steppedZoom(2.4, 1)]).toEqual([0.68, 0.25, 2.5]);
  expect([pinchedZoom(0.534, 2), pinchedZoom(0.5, 0.1), pinchedZoom(2, 2)]).toEqual([1.07, 0.3, 2.5]);
});

it("makes no new page of 16 pixels too many", () => {
  expect([10, 1139, 1140].map((height) => pageCount(height, A4))).toEqual([1, 1, 2]);
});

it("turns the page 80 pixels before its top reaches the top of the view", () => {
  expect([0, 419, 420, 9000].map((offset) => pageAt(offset, 500, 3))).toEqual([1, 1, 2, 3]);
});
