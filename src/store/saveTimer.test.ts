/*
 * Checks on a fake clock when the save timer calls the vault: after a burst, after a rest, and at
 * once on request.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { createSaveTimer } from "./saveTimer";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it("saves a burst of changes once, 400 ms after the last of them", () => {
  const saveNow = vi.fn(async () => true);
  const timer = createSaveTimer({ saveNow, saveRests: () => undefined });
  // Each change comes 399 ms after the one before and restarts the 400 ms, so one more millisecond
  // after the loop brings the save.
  for (let n = 0; n < 10; n++) {
    timer.schedule();
    vi.advanceTimersByTime(399);
  }
  expect(saveNow).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(saveNow).toHaveBeenCalledOnce();

  timer.schedule();
  timer.cancel();
  vi.advanceTimersByTime(1000);
  expect(saveNow).toHaveBeenCalledOnce();
});

it("waits until the vault has rested, unless what waits is asked for", async () => {
  const saveNow = vi.fn(async () => true);
  const end = Date.now() + 95_000;
  const timer = createSaveTimer({ saveNow, saveRests: async () => end - Date.now() });
  // The last change comes at 80 s. The vault is asked at 80.4 s and answers 14.6 s, which ends at
  // 95 s.
  for (let bill = 0; bill < 9; bill++) {
    timer.schedule();
    await vi.advanceTimersByTimeAsync(10_000);
  }
  expect(saveNow).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(saveNow).toHaveBeenCalledOnce();

  timer.schedule();
  await timer.finish();
  // Nothing waits any more, so this second call adds no save.
  await timer.finish();
  expect(saveNow).toHaveBeenCalledTimes(2);
});
