/** Random numbers that come again with the same seed. */
export function dice(seed: number) {
  // Seeds that lie close together would begin with nearly the same numbers.
  let state = ((Math.imul(seed, 2_654_435_761) >>> 1) % 2_147_483_646) + 1;
  const below = (count: number) => Math.floor(((state = (state * 48_271) % 2_147_483_647) / 2_147_483_647) * count);
  return {
    /** A whole number from 0 to one less than `count`. */
    below,
    pick: <T>(from: readonly T[]) => from[below(from.length)],
    oneIn: (count: number) => below(count) === 0,
  };
}

export type Dice = ReturnType<typeof dice>;

/**
 * Where a test's random stories begin: the same in every run, so that a failure comes from the change that it is found with.
 * `SEED=…` plays others, and the one of a failure again.
 */
export const firstSeed = () => Number(process.env.SEED) || 1;
