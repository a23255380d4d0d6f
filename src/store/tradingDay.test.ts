/*
 * Plays random trading days against the store and checks its rules after each step. A day is
 * opened from a seed, steps are drawn by weight, and the rules in CHECKS also get the state from
 * before the step. About one in four of the steps that can be taken back is, and stock and dues
 * must then stand as they did.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { firstSeed } from "@/test/dice";
import { CHECKS, standing } from "@/test/tradingDay/checks";
import { openDay } from "@/test/tradingDay/day";
import { STEPS } from "@/test/tradingDay/steps";

const STEPS_A_DAY = 120;
/**
 * DAYS goes first; a SEED without it plays one day; otherwise there are ten.
 */
const days = Number(process.env.DAYS) || (process.env.SEED ? 1 : 10);
const first = firstSeed();
const weighted = STEPS.flatMap(([what, often, step]) => Array.from({ length: often }, () => ({ what, step })));

// Batches expire by the calendar, and a day must come out the same whenever it is played again.
beforeEach(() => void vi.useFakeTimers({ now: new Date("2026-07-20T11:30") }));
afterEach(() => void vi.useRealTimers());

it.each(Array.from({ length: days }, (_, day) => first + day))("keeps the books right all day (%#)", (seed) => {
  const day = openDay(seed);
  const done: string[] = [];
  const check = (rule: string, run: () => void) => {
    try {
      run();
    } catch (failure) {
      // The message gets the seed and the steps so far, so that the same day can be played again.
      (failure as Error).message += `\nSEED=${seed} broke the rule: ${rule}.\nAfter: ${done.join(", ")}.`;
      throw failure;
    }
  };

  while (done.length < STEPS_A_DAY) {
    vi.setSystemTime(Date.now() + 60_000);
    const { what, step } = day.pick(weighted);
    const before = day.get();
    const stood = standing(day, before);
    const checkAll = (name: string) => {
      done.push(name);
      for (const [rule, run] of Object.entries(CHECKS)) check(rule, () => run(day, before, what));
    };

    const takeBack = step(day);
    checkAll(what);
    if (!takeBack || !day.oneIn(4)) continue;
    takeBack();
    checkAll("taken back");
    check("making and deleting a record leaves stock and dues as they were", () =>
      expect(standing(day, before)).toEqual(stood),
    );
  }
});
