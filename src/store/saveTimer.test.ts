import { expect, it, vi } from "vitest";
import { createSaveTimer } from "./saveTimer";

it("saves a burst of changes once, 400 ms after the last of them", () => {
  vi.useFakeTimers();
  const save = vi.fn(async () => true);
  const timer = createSaveTimer(save);
  for (let n = 0; n < 10; n++) {
    timer.schedule();
    vi.advanceTimersByTime(399);
  }
  expect(save).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(save).toHaveBeenCalledOnce();

  timer.schedule();
  timer.cancel();
  vi.advanceTimersByTime(1000);
  expect(save).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
