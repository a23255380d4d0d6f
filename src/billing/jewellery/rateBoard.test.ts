import { expect, it } from "vitest";
import { savedRates } from "./rateBoard";

it("changes only the rates that were typed, and leaves those that somebody else has set or removed meanwhile", () => {
  const rate = (metal: string, rupees: number) => ({ metal, rate: rupees });
  const opened = [rate("Gold", 6000), rate("Silver", 70), rate("Platinum", 3000), rate("Other", 1)];
  const [gold, silver, platinum] = opened;
  const now = [rate("Gold", 6200), silver, rate("Diamond", 9)];
  expect(savedRates([gold, { ...silver, rate: 80 }, platinum], opened, now)).toEqual([
    rate("Gold", 6200),
    rate("Silver", 80),
    rate("Diamond", 9),
  ]);
});
