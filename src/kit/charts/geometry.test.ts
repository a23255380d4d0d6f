import { expect, it } from "vitest";
import { barBoxes, gridLevels, ringSegments, topOf, trendScale } from "./geometry";

it.each([
  [950, [0, 500]],
  [1000, [0, 500, 1000]],
  [600, [0, 200, 400, 600]],
  [topOf([0, 0]), [0, 0.5, 1]],
])("rules a chart up to %d at %j", (top, levels) => expect(gridLevels(top)).toEqual(levels));

it("spreads a trend over the width and finds the nearest point, the earlier on a tie", () => {
  const { x, y, nearest } = trendScale(2, 200, 118);
  expect([x(0), x(1), y(0), y(50), y(200)]).toEqual([6, 714, 100, 75, 0]);
  expect([-900, 360, 361, 2000].map(nearest)).toEqual([0, 0, 1, 1]);
});

it("marks all of the tallest bars, gives 0 a stub, and leaves room to each of many", () => {
  expect(barBoxes([0, 5, 5, 2], 120).map(Object.values)).toEqual([
    [0, 117, 74, 3, false],
    [82, 0, 74, 120, true],
    [164, 0, 74, 120, true],
    [246, 72, 74, 48, false],
  ]);
  const many = Array.from({ length: 62 }, () => 1);
  expect(barBoxes(many, 120)[0].width).toBeCloseTo(1.226);
});

it("lays segments clockwise from 12 o'clock, and draws a single one as a full ring", () => {
  const { total, segments } = ringSegments([50, 25, 25]);
  expect([total, ...segments.map(({ share }) => share)]).toEqual([100, 0.5, 0.25, 0.25]);
  expect(segments[0].anchor).toEqual({ x: 127, y: expect.closeTo(64) });
  expect(segments[1].path).toBe("M64.00 118.00A54 54 0 0 1 25.82 102.18A54 54 0 0 1 10.00 64.00");
  expect(ringSegments([7]).segments[0].path).toBe("M64.00 10.00A54 54 0 0 1 64.00 118.00A54 54 0 0 1 64.00 10.00");
});
