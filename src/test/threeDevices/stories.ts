import { afterAll, afterEach, beforeEach, it, vi } from "vitest";
import { createTestCloud } from "../cloud/testCloud";
import { firstSeed } from "../dice";
import { playStory } from "./story";

/** Test files that share the stories, since files run side by side. */
const SHARES = 8;

/** Declares one file's share of the stories: 300 in all, or `STORIES=…`, or the one of `SEED=…`. */
export async function tellStories(share: number): Promise<void> {
  const all = Number(process.env.STORIES) || (process.env.SEED ? 1 : 300);
  const first = firstSeed();
  // Each file has its own first seed, close to the others'.
  const seeds = Array.from({ length: all }, (_, at) => first + at).filter((seed) => seed % SHARES === share);
  if (seeds.length === 0) return it.skip("has no story to tell");
  const cloud = await createTestCloud();

  beforeEach(async () => {
    await cloud.reset();
    const toFake = ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"] as const;
    vi.useFakeTimers({ now: new Date("2026-07-20T11:30"), toFake: [...toFake] });
  });
  afterEach(() => void vi.useRealTimers());
  afterAll(cloud.close);

  it.each(seeds)("three devices end with the same, right books (SEED=%i)", async (seed) => {
    const told: string[] = [];
    await playStory(cloud, seed, told).catch((failure: Error) => {
      failure.message += `\nSEED=${seed}, after:\n${told.join("\n").replaceAll("\n  ", ": ")}`;
      throw failure;
    });
  });
}
