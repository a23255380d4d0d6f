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

/** A new seed for each run, unless `SEED=…` asks for the run of a failure again. */
export const freshSeed = () => Number(process.env.SEED) || (Date.now() % 1_000_000_000) + 1;
