import { expect, it } from "vitest";
import { guessUnit, suggestPrice } from "./guesses";

it.each([
  ["500 ml", "l", 3],
  ["500 Millilitre", "l", 3],
  ["2 litre", "l", 2],
  ["1 kg", "kg", 3],
  ["500 g", "kg", 3],
  ["pack of 6", "pcs", 0],
  ["10 pcs", "pcs", 0],
  ["1kg", undefined, undefined],
  ["", undefined, undefined],
])("a pack of %j is counted in %s", (size, unit, unitPrecision) => {
  expect(guessUnit(size)).toEqual(unit ? { unit, unitPrecision } : {});
});

const sold = (...pairs: [cost: number, price: number][]) => pairs.map(([cost, price]) => ({ cost, price }));

it.each([
  ["the middle cost and margin of an odd count", sold([40, 50], [60, 80], [100, 125]), 75],
  ["their mean for an even count, to the nearest 5 rupees", sold([100, 150], [300, 400]), 280],
  ["to the nearest 10 rupees above a thousand", sold([803, 1004], [803.2, 1004]), 1000],
  ["nothing from a single item", sold([40, 50], [60, 60]), undefined],
  ["nothing from margins of 2 %", sold([98, 100], [98, 100]), undefined],
])("a price is suggested from %s", (_, items, price) => {
  expect(suggestPrice(items)).toBe(price);
});
